/*
 * Decides which pop-ups the player is due and puts them in the queue. checkPopUpWindow walks the
 * candidates table from top to bottom and drops what was noted today, what has a type that cannot
 * be added now and what has no registered view; the rest are asked whether they are due. queue
 * then hands over each due one with its type, its question and a function that notes the showing.
 * The notes lie in one setting, a map from log name to server time, which links one pass to the
 * next.
 */
#include "app/game/cityBuild/loginPopups.h"

#include "app/common/phone/gameService.h"
#include "app/common/phone/paymentManager.h"
#include "app/common/phone/userSDKManager.h"
#include "app/common/autoPopups.h"
#include "app/common/byName.h"
#include "app/common/calendar.h"
#include "app/common/chance.h"
#include "app/common/dialogs.h"
#include "app/common/gamePopupWindowManager.h"
#include "app/common/i18n.h"
#include "app/common/mirroring.h"
#include "app/common/panelManager.h"
#include "app/common/playerFacts.h"
#include "app/common/settings.h"
#include "app/constdef/gameConstantVarDef.h"
#include "app/constdef/rechargeDef.h"
#include "app/game/cityBuild/kindHelpers.h"
#include "app/game/commonView/commonPromptBox.h"
#include "app/game/guide/mildGuideManager.h"
#include "app/game/viewClass.h"
#include "app/records/guide.h"
#include "state/activities/loginRewardCtrl.h"
#include "state/items/salesRoomAgCtrl.h"
#include "state/player/gametop.h"
#include "state/player/guideCtrl.h"
#include "state/player/lordInfoCtrl.h"
#include "state/purchases/privilegeGiftRead.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "state/wars/pyramidWarltCtrl.h"

using engine::Value;
using namespace uiDequeTypeTab;
using namespace gActivityTimeActivityID;

namespace {
/// Something that may wait to be shown. It is queued while no other of its type is.
struct Candidate {
    // Doubles as the key in the queue, so rows that share a type compete for one place.
    int pType;
    // Key of the day's note; when empty, nothing is noted and the candidate may come up again at
    // the next pass.
    std::string_view logName;              // of what is shown daily
    // Left empty where `open` shows something by other means; the check for a registered view is
    // then skipped.
    std::string_view screen;
    bool (*callFunc)();                    // whether it is due; asked again when its turn comes
    Value (*record)() = nullptr;           // what the screen gets
    void (*open)(const Candidate&) = nullptr;  // another way than a screen; ends its entry itself
};

Value shownToday() { return VeskDConfigGet(Config::MainCityView_popData).value_or(Value{}); }
void remember(std::string_view logName) {
    if (logName.empty()) return;
    // The whole map is read, changed in one entry and written back, so the notes of other
    // candidates survive.
    Value map = shownToday();
    map.set(std::string(logName), serviceFunctions::systemTime());
    VeskDConfigSet(Config::MainCityView_popData, map);
}

// --- What is due

bool ask(std::string_view module, std::string_view question) { return VeskDAsk(module, question, false); }
bool castleHas(int level) { return VeskDGetCastleLv() >= level; }
template <int64_t activity>
bool runs() { return isActivityOpen(activity); }

bool checkUserAgreement() { return VeskDGetCtrl<lordInfoCtrl>().getUserAgreementPop(); }
bool checkWIBKOChoice() {
    if (!userSDKManager::isKO()) return false;
    // Here it matters only whether the Init setting exists, not what it holds. As long as it is
    // missing, the state is requested below and the answer is no, so the choice can come up at a
    // later pass at the earliest.
    if (VeskDConfigGet(Config::MainCityView_WIBKOChoiceInit)) return !VeskDConfigGet(Config::MainCityView_WIBKOChoice).value_or(false);
    VeskDGetCtrl<lordInfoCtrl>().getWIBKOChoiceState();
    return false;
}
// announceMigration clears this flag, so one migration is announced once.
bool checkYULMigrate() { return VeskDConfigGet(Config::YULMigrate_PopSuccess).value_or(false); }
bool checkPayBack() { return VeskDAsk("payBackCtrl", "getPrice", 0.0) > 0; }

bool checkNewServerReturn() { return runs<NEW_START_OLDMAIN_ACTIVITY>(); }
// Excludes checkNewServerReturn through the first condition, so the two rows of type
// NEWSERVERRETURN are not both due.
bool checkNewStartMain() { return !runs<NEW_START_OLDMAIN_ACTIVITY>() && runs<NEW_START_NEWMAIN_ACTIVITY>() && castleHas(CASTLE_LV6_LIMITED) && ask("newStartMainCtrl", "checkIsInherit"); }
bool checkNewWeekcard() { return !IsArClient() && ask("rechargeActivityCtrl", "checkCanbuyNewWeekcard"); }
bool checkLordLevelUp() { return VeskDGetCtrl<lordInfoCtrl>().getLordUpgradePopStatus(); }

/// The level that was reached and has a gift. One whose gift nobody knows any more is forgotten.
std::optional<int64_t> giftLevel(const Setting<Value>& setting) {
    const auto reached = VeskDConfigGet(setting);
    // Also catches a setting that was emptied below, as that has no "rid" left.
    if (!reached || (*reached)["rid"].isNothing()) return {};
    // The comma empties the setting first and then returns nothing, so the same stale gift is not
    // looked up again at the next pass.
    if (!privilegeGiftRead::getRechargeGiftByID(reached->value("rid", int64_t{0}))) return VeskDConfigSet(setting, Value{}), std::nullopt;
    return (*reached)["lv"].whole();
}
bool checkGiftCastle() {
    const auto lv = giftLevel(Config::CastleLvUpView_castleLvList);
    // Up to level 30 only every fifth level counts, above it each one: 25 is due, 26 is not, 31
    // is.
    return lv && (*lv > CASTLE_LV30_LIMITED || *lv % 5 == 0);
}
// Unlike the castle, any wall level with a known gift will do.
bool checkGiftWall() { return giftLevel(Config::WallLvUpView_wallLvList).has_value(); }
bool checkRamadanLetter() { return castleHas(CASTLE_LV6_LIMITED) && runs<RAMADAN_LETTER_ACTIVITY>() && ask("ramadanLetterCtrl", "getIsNeedDialog"); }

bool checkKingsOrder() { return isPeace() && VeskDAsk("activityCtrl", "activityState", 0) == gActivityState::OPEN; }
bool checkRechargeMonthly() { return VeskDGetCtrl<rechargeActivityCtrl>().hasMonthActivity(); }
bool checkHeroTrial() { return castleHas(CASTLE_LV9_LIMITED) && isPeace(); }
// Due whenever it is asked; the day's note is what limits it to once a day.
bool checkDailyAward() { return true; }
bool checkCrazyTrio() {
    const auto activity = engine::ask("cumuActiveCtrl", "getActivityID");
    if (!activity || !castleHas(CASTLE_LV2_LIMITED) || !isActivityOpen(activity->whole().value_or(0))) return false;
    const auto data = engine::ask("cumuActiveCtrl", "getCrazyTrioData").value_or(Value{});
    // Due until as many rewards were received as are configured: 2 of 3 is due, 3 of 3 is not. If
    // neither side answers, 0 equals 0 and it is not due.
    return int64_t(data["receive"].items().size()) != VeskDAsk("rechargeltCtrl", "getRechargeTotalConfigNum", int64_t{0});
}
bool checkHonorBackGift() { return castleHas(CASTLE_LV22_LIMITED) && ask("honorBackCtrl", "checkHonorBackGift"); }
bool checkBubbleActivity() { return castleHas(CASTLE_LV6_LIMITED) && runs<BUBBLE_REWARD_ACTIVITY>() && ask("bubbleActivityCtrl", "isCanReceive"); }
bool checkGrowupFund() { return runs<VALUE_REBATE_ACTIVITY>() && ask("growupFundCtrl", "getNeedPopWindow") && ask("ladderGiftCtrl", "getGrowUpHasEnter"); }
bool checkCelebratePopWindow() { return ask("ramadanRewardCtrl", "getIsOpen") && !ask("ramadanRewardCtrl", "getIsReceive"); }
// Serves as the question and as the record, so the controller is asked anew for each of them.
Value heroGift() { return {{"giftID", engine::ask("heroGiftCtrl", "getPopGiftIDAndRecord").value_or(Value{})}}; }
bool checkHeroGiftPop() { return !heroGift()["giftID"].isNothing(); }
bool checkPopUpDailyReward() { return VeskDGetCtrl<loginRewardCtrl>().getCanReceive() && pyramidWarltCtrl::checkPwXianXiaSai(true); }
bool checkMerchantOfSerica() { return castleHas(CASTLE_LV6_LIMITED) && runs<MERCHANT_OF_SERICA>(); }
bool checkRamadanCalendar() { return castleHas(CASTLE_LV6_LIMITED) && runs<RAMADAN_CALENDAR_ACTIVITY>(); }

/// At most three a day.
bool checkHomePopupShow() {
    Value shown = VeskDConfigGet(Config::MainCityView_popActivity).value_or(Value{});
    // A single entry from another day empties the whole list, which starts the count afresh. An
    // entry without a whole number counts as time 0 and so does the same.
    if (std::ranges::any_of(shown.fields(), [](const auto& entry) { return !serviceFunctions::isSameDay(entry.second.whole().value_or(0)); }))
        VeskDConfigSet(Config::MainCityView_popActivity, shown = Value{});
    // Two entries from today leave room for one more; with three, HomePopup is no longer asked.
    // The entries are only counted here, not added.
    return shown.fields().size() < 3 && VeskDAsk("HomePopup", "checkShowView", false, shown);
}

/// An offer that this device may buy: a recommended one if there is any.
Value offerOfTheDay() {
    std::vector<std::string> ids, recommended;
    const auto offers = engine::ask("rechargeActivityCtrl", "getNormalAndAllianceRechargeActivityList").value_or(Value{});
    // The id is the key of the entry, a text, and becomes a number only for the check of what this
    // device may buy.
    for (const auto& [id, offer] : offers.fields())
        if (paymentManager::judgeGiftExclusive(std::strtoll(id.c_str(), nullptr, 10))) (offer.value("recommend", false) ? recommended : ids).push_back(id);
    // Recommended offers are not mixed with the others: a single one is enough to leave the rest
    // out of the draw.
    const auto& from = recommended.empty() ? ids : recommended;
    // Must come before the draw, because size() - 1 of an empty list would wrap round to a huge
    // upper bound. Both bounds belong to the range, hence the - 1.
    if (from.empty()) return {};
    return {{"id", from[std::uniform_int_distribution<size_t>(0, from.size() - 1)(randomSource())]}, {"from", std::string(gRechargeActiveFromEnum::ROAD01)}};
}
bool checkRechargePop() { return !engine::ask("rechargeActivityCtrl", "getNormalAndAllianceRechargeActivityList").value_or(Value{}).fields().empty(); }

// Constants at compile time, as startGuide takes its step as a template argument.
constexpr int princeGiftGuide = 69003, heroGuide = 60004, petGuide = 60003;
bool checkPopUnlockPrinceGift() {
    // Held back while a forced guide step is current. A missing end time counts as 0, which lies
    // in the past, so it is not due.
    return !VeskDGetCtrl<guideCtrl>().getCurForceGuideStep() && VeskDAsk("princeGiftCtrl", "getBuffEndTime", int64_t{0}) > serviceFunctions::systemTime() &&
           !ask("princeGiftCtrl", "isGuideFinish");
}
bool checkPopUnlockHero() { return castleHas(CASTLE_LV7_LIMITED) && ask("heroCtrl", "hasHeroToUnlock"); }
bool checkPopUnlockPet() { return ask("petCtrl", "getHasCanUnlockPet"); }

bool checkPopUpRamadanceremony() { return ask("ramadanCeremonyCtrl", "getIsPopRamadanCeremonView"); }
bool checkPopUpSinbadTreasure() { return VeskDConfigGet(Config::sinbadTreasurePopVew_first).value_or(false) && ask("sinbadTreasureCtrl", "getIsPopSinbadTreasureView"); }
bool checkLuckyTreasure() { return runs<TURNTABLE_ACTIVITY>() && ask("luckyTreasureCtrl", "checkShowActivity"); }
bool checkNewBoard1() { return castleHas(CASTLE_LV6_LIMITED) && runs<SALESROOM_ACTIVITY>() && VeskDGetCtrl<salesRoomAgCtrl>().checkOpenCond(true); }
bool checkNewBoard2() { return castleHas(CASTLE_LV6_LIMITED) && runs<NEW_SALESROOM_ACTIVITY>() && VeskDGetCtrl<salesRoomAgCtrl>().checkOpenCond(true); }

/// The gift of the highest level reached, or of one below, that can still be bought.
Value sevenDaysGift() {
    struct Gift { int castleLv; int64_t rid; };
    // Highest level first, since the first gift that fits is taken. A castle at level 7 skips 323,
    // tries 322 and goes on to 321 only if 322 is bought or cannot be bought.
    static constexpr Gift gifts[] = {{CASTLE_LV10_LIMITED, 323}, {CASTLE_LV6_LIMITED, 322}, {CASTLE_LV3_LIMITED, 321}};
    for (const auto& [castleLv, rid] : gifts) {
        const auto is = [&](const char* question) { return VeskDAsk("rechargeGiftDataModuleAPI", question, false, {{"rid", rid}}); };
        if (!castleHas(castleLv) || is("get7DGiftAlreadyBuy") || !is("get7DGiftCanBuy")) continue;
        const auto listed = engine::ask("rechargeGiftDataModuleAPI", "getGiftListOf7d").value_or(Value{});
        for (const Value& gift : listed.items())
            if (gift.value("rid", int64_t{0}) == rid) return {{"id", rid}, {"from", std::string(gRechargeActiveFromEnum::ROAD01)}, {"info", gift}};
        // The gift that fitted is not listed, and then there is no offer at all; lower gifts are
        // not tried.
        return {};
    }
    return {};
}
// Asks for the same record that is shown later, so the offer is queued only when there is
// something to put in it.
bool checkSevenDaysGift() { return ask("rechargeGiftDataModuleAPI", "isSevenDaysOpen") && !sevenDaysGift().isNothing(); }

// --- Other ways to show something

void announceMigration(const Candidate&) {
    // Cleared before the box appears. The question was already asked again by then, so this does
    // not stop the present announcement, only the next.
    VeskDConfigSet(Config::YULMigrate_PopSuccess, false);
    const auto box = VeskDShowMsgBoxNew(i18n("across_move_success_desc", {{"var1", gametop::getMapID()}}), i18n("common_text_204"), {}, {},
                                        {.canNotBtnClose = true, .title = i18n("across_move_success_title"), .align = VeskDFLabelR(), .valign = engine::VAlign::Top});
    // The other functions of this kind end their entry with VeskDDeleteTopWindow; this one marks
    // its box for the pop-up manager instead.
    box->isAddToPopManager = true;
}

/// The first time the guide says what it is about.
void openNewStart(const Candidate& candidate) {
    // The screen's name is copied because this may run only after the guide's lines, when
    // openNewStart has long returned. The present entry is ended first, and the panel is then
    // queued without a type.
    const auto open = [screen = candidate.screen] {
        VeskDDeleteTopWindow();
        VeskDQueuePanel({}, screen);
    };
    if (VeskDConfigGet(Config::cityBuildFunction_guideNewServerReturn).value_or(false)) return open();
    // Noted before the lines are shown, so a player who leaves halfway goes straight to the screen
    // next time.
    VeskDConfigSet(Config::cityBuildFunction_guideNewServerReturn, true);
    mildGuideManager::createNoticeLine({{.str = i18n("newstart_text_20")}, {.str = i18n("newstart_text_21")}}, open);
}

void readLetter(const Candidate& candidate) {
    // Marked as shown before the first line, not after the last.
    engine::ask("ramadanLetterCtrl", "setIsDialogShow", {{"shown", true}});
    // Fetched once and kept, so that the lines and the screen after them belong to the same
    // chapter.
    const Value chapter = engine::ask("ramadanLetterCtrl", "getCurChapter").value_or(Value{});
    std::vector<mildGuideManager::NoticeLine> lines;
    for (const Value& line : engine::ask("ramadanLetterRead", "getDialogues", {{"chapter", chapter}}).value_or(Value{}).items())
        lines.push_back({line.value("img", "girl"), line.value("str", "")});
    // The entry stays in the queue while the lines are read; only their end removes it and queues
    // the screen.
    mildGuideManager::createNoticeLine(lines, [chapter, screen = candidate.screen] {
        VeskDDeleteTopWindow();
        VeskDQueuePanel({}, screen, {{"showAction", true}, {"chapter", chapter}});
    });
}

// The activity is a template argument because the table holds plain function pointers, which
// cannot carry an id of their own.
template <int64_t activity>
void openActivity(const Candidate&) {
    VeskDDeleteTopWindow();
    engine::ask("clientEventMgr", "singleClickEvent", {{"id", activity}});
}
void openCrazyTrio(const Candidate&) {
    VeskDDeleteTopWindow();
    // The id is asked for again here, as it comes from the controller and may differ from the one
    // at the time of queuing.
    engine::ask("clientEventMgr", "singleClickEvent", {{"id", engine::ask("cumuActiveCtrl", "getActivityID").value_or(Value{})}, {"from", 3}});
}
// One function for each step, for the same reason as openActivity. The entry ends before the guide
// starts, so the guide does not run with it still on top.
template <int step>
void startGuide(const Candidate&) {
    VeskDDeleteTopWindow();
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{step});
}

// --- The pass

constexpr int behindAll = 0;  // of no type: any number may wait
// The order of the rows is the order in which they are asked and queued. A row needs a screen or
// an `open` of its own, and a record only if the screen wants one. OPENCHAPTER has neither: its
// question does the work and then answers no, so queue is not reached. Log names may differ from
// screens, and changing one loses today's note.
const Candidate candidates[] = {
    {AGREEMENT, "", "commonAgreementBox", checkUserAgreement},
    {WIBKOCHOICE, "koUserNotifyView", "koUserNotifyView", checkWIBKOChoice},
    {uiDequeTypeTab::YUL_MIGRATE, "", "", checkYULMigrate, nullptr, announceMigration},
    {PAYBACKPOP, "", "BackMoneyPopView", checkPayBack},
    {NEWSERVERRETURN, "NewStart", "NewStart", checkNewServerReturn, nullptr, openNewStart},
    {NEWSERVERRETURN, "", "NewServerReturn", checkNewStartMain},
    {OPENCHAPTER, "", "", [] { return VeskDNewChapterOpen(true) && false; }},  // queues it itself
    {NEWWEEKCARD, "eventNewWeekcard", "newWeekcardPopView", checkNewWeekcard},
    {LORDLVUP, "", "lordLevelUpView", checkLordLevelUp},
    {CASTLELVUP, "", "castleLevelUpView", checkGiftCastle},
    {WALLLVUP, "", "wallLevelUpView", checkGiftWall},
    {RAMADANLETTER, "RamadanLetter", "RamadanLetterAward", checkRamadanLetter, nullptr, readLetter},
    {KINGSORDER, "kingsOrderView", "kingsOrderView", checkKingsOrder},
    {RECHARGEMONTHLY, "rechargeMonthlyFrame", "rechargeMonthlyFrame", checkRechargeMonthly},
    {HEROTRIAL, "heroTrialView", "heroTrialView", checkHeroTrial},
    {DAILYAWARD, "dailyAward", "questView", checkDailyAward, [] { return Value{{"tab", 2}}; }},
    {TOVRELSWELBACK, "tovrelsBackWelBackView", "tovrelsBackWelBackView", runs<TOVREL_BACK_WELCOME_ACTIVITY>},
    {CRAZYTRIO, "eventCrazyTrio", "", checkCrazyTrio, nullptr, openCrazyTrio},
    {HONORBACKGIFT, "honorBackView", "friendsCallbackMail", checkHonorBackGift},
    {BUBBLEACTIVITY, "bubblePopView", "bubblePopView", checkBubbleActivity},
    {uiDequeTypeTab::GROWUPFUND, "eventGrowupFund", "eventRebateView", checkGrowupFund},
    {KINGRISE, "newKingRiseView", "newKingRiseView", runs<NEW_KING_RISES_ACTIVITY>},
    {CELEBRATE, "celebratePopWindow", "celebratePopWindow", checkCelebratePopWindow},
    {HEROGIFT, "heroGiftView", "heroGiftRechargeView", checkHeroGiftPop, heroGift},
    {DAILYGOOD, "dailyLoginView", "dailyLoginView", checkPopUpDailyReward},
    {RECHARGE27, "merchantOfSericaView", "merchantOfSericaView", checkMerchantOfSerica},
    {RAMADANCALENDAR, "RamadanCalendar", "", checkRamadanCalendar, nullptr, openActivity<RAMADAN_CALENDAR_ACTIVITY>},
    {ACTIVITYPOP, "", "HomePopup", checkHomePopupShow},
    {RECHARGEPOP, "rechargePopFrame", "rechargePopFrame", checkRechargePop, offerOfTheDay},
    {PRINCEGIFT, "princeGiftView", "", checkPopUnlockPrinceGift, nullptr, startGuide<princeGiftGuide>},
    {HERO, "unlockHeroView", "", checkPopUnlockHero, nullptr, startGuide<heroGuide>},
    {PET, "unlockPetView", "", checkPopUnlockPet, nullptr, startGuide<petGuide>},
    {RAMADANCEREMONY, "", "ramadanCeremonyPopVew", checkPopUpRamadanceremony},
    {SINBADTREASURE, "", "sinbadTreasurePopVew", checkPopUpSinbadTreasure},
    {behindAll, "sevenDaysGift", "rechargePopView", checkSevenDaysGift, sevenDaysGift},
    {behindAll, "luckyTreasureView", "luckyTreasureView", checkLuckyTreasure},
    {behindAll, "tradeBoardView", "tradeBoardView", checkNewBoard1},
    {behindAll, "newTradeBoardView", "newTradeBoardView", checkNewBoard2},
};

void queue(const Candidate& candidate) {
    // No key for rows of no type, so they do not block one another.
    const std::optional<int> key = candidate.pType == behindAll ? std::nullopt : std::optional(candidate.pType);
    const auto seen = [name = candidate.logName] { remember(name); };
    // The record is built now, while the question is asked again later, so the screen gets the
    // values from the time of queuing.
    if (!candidate.open) return VeskDQueuePanel(key, candidate.screen, candidate.record ? candidate.record() : Value{}, candidate.callFunc, seen);
    // The reference stays valid because the rows live in a constant table for the whole run; a
    // temporary Candidate must not be passed here.
    VeskDAddPopupWindow([&candidate, seen](int) {
        // No longer due when its turn comes: the entry is ended without a note, so it can still
        // come up later the same day.
        if (!candidate.callFunc()) return VeskDDeleteTopWindow();
        // Noted at the showing and not at the queuing, so an entry that never gets its turn does
        // not count as shown. It comes before `open`, which may end the entry.
        seen();
        candidate.open(candidate);
    }, key);
}

// Exists for its initialiser, which offers the pass by name at program start, so that other
// modules can ask for it without this header.
const bool provided = [] {
    engine::provide("cityBuildFunction", [](std::string_view operation, const Value&) -> std::optional<Value> {
        // Other operations get no answer; this one answers true whether or not anything was
        // queued.
        if (operation != "checkPopUpWindow") return {};
        cityBuildFunction::checkPopUpWindow();
        return true;
    });
    return true;
}();
}  // namespace

void cityBuildFunction::checkPopUpWindow() {
    for (const Candidate& candidate : candidates) {
        // Read anew for each row, since a question asked earlier in the pass may have changed
        // settings.
        const Value last = shownToday()[candidate.logName];
        if (!candidate.logName.empty() && !last.isNothing() && serviceFunctions::isSameDay(last.whole().value_or(0))) continue;
        // Rows of no type skip this check, as any number of them may wait.
        if (candidate.pType != behindAll && !VeskDCheckIsCanAdd(candidate.pType)) continue;
        if (!candidate.screen.empty() && !findView(candidate.screen)) continue;  // still to come
        // Asked last because some questions do more than answer: checkWIBKOChoice requests a
        // state, giftLevel empties a setting, checkHomePopupShow clears an old list and the
        // OPENCHAPTER row queues its own window. Moving this up would set these off for rows that
        // are dropped above.
        if (candidate.callFunc()) queue(candidate);
    }
    // Comes after the whole table, whether or not anything was queued.
    deepLinking::req4Link(true);
}
