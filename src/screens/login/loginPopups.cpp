#include "screens/login/loginPopups.h"

#include <fmt/format.h>

#include "base/calendar.h"
#include "base/chance.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/rechargeDef.h"
#include "base/constants/romeActivityDef.h"
#include "base/constants/SDKDef.h"
#include "base/records/guide.h"
#include "base/settings.h"
#include "base/text/i18n.h"
#include "engine/dev/log.h"
#include "engine/phone/phone.h"
#include "screens/city/buildings/cityBuildFunction.h"
#include "screens/city/buildings/kinds/kindHelpers.h"
#include "screens/login/commonAgreementBox.h"
#include "state/activities/activityAnswers.h"
#include "state/activities/romeActivityCtrl.h"
#include "state/guide/guideCtrl.h"
#include "state/heroes/heroCtrl.h"
#include "state/heroes/heroltCtrl.h"
#include "state/heroes/petCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/player/gametop.h"
#include "state/player/lordInfoCtrl.h"
#include "state/purchases/privilegeGiftRead.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "state/purchases/rechargeGiftDataModuleAPI.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "ui/activities/clientEventMgr.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/autoPopups.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/gamePopupWindowManager.h"
#include "ui/phone/gameService.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/phone/userSDKManager.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"

using engine::Value;
using namespace uiDequeTypeTab;
using namespace gActivityTimeActivityID;

static constexpr Setting<bool> cityBuildFunction_guideNewServerReturn{"Game:cityBuildFunction:guideNewServerReturn~bool"};
static constexpr Setting<bool> MainCityView_WIBKOChoice{"Game:MainCityView:WIBKOChoice~bool", engine::Scope::Player};
static constexpr Setting<bool> sinbadTreasurePopVew_first{"Game:sinbadTreasurePopVew:first~bool", engine::Scope::Player};
static constexpr Setting<int64_t> MainCityView_WIBKOChoiceInit{"Game:MainCityView:WIBKOChoiceInit~integer", engine::Scope::Player};
static constexpr Setting<engine::Value> MainCityView_popActivity{"Game:MainCityView:popActivity~table", engine::Scope::Player};

namespace {
/// Something that may wait to be shown. It is queued while no other of its type is.
struct PopupCandidate {
    int pType;
    std::string_view logName;  // of what is shown daily
    std::string_view screen;
    bool (*callFunc)();                             // whether it is due; asked again when its turn comes
    Value (*record)() = nullptr;                    // what the screen gets
    void (*open)(const PopupCandidate&) = nullptr;  // another way than a screen; ends its entry itself
};

Value shownToday() { return VeskDConfigGet(Config::MainCityView_popData).value_or(Value{}); }
void remember(std::string_view logName) {
    if (logName.empty()) return;
    Value map = shownToday();
    map.set(std::string(logName), serviceFunctions::systemTime());
    VeskDConfigSet(Config::MainCityView_popData, map);
}

// --- What is due

bool castleHas(int level) { return VeskDGetCastleLv() >= level; }
template <int64_t activity>
bool runs() {
    return isActivityOpen(activity);
}

bool checkUserAgreement() { return VeskDGetCtrl<lordInfoCtrl>().getUserAgreementPop(); }
bool checkWIBKOChoice() {
    if (!userSDKManager::isKO()) return false;
    if (VeskDConfigGet(MainCityView_WIBKOChoiceInit)) return !VeskDConfigGet(MainCityView_WIBKOChoice).value_or(false);
    VeskDGetCtrl<lordInfoCtrl>().getWIBKOChoiceState();
    return false;
}
bool checkYULMigrate() { return VeskDConfigGet(Config::YULMigrate_PopSuccess).value_or(false); }
bool checkPayBack() { return activityAnswers::number("payBackCtrl.getPrice") > 0; }

bool checkNewServerReturn() { return runs<NEW_START_OLDMAIN_ACTIVITY>(); }
bool checkNewStartMain() {
    return !runs<NEW_START_OLDMAIN_ACTIVITY>() && runs<NEW_START_NEWMAIN_ACTIVITY>() && castleHas(CASTLE_LV6_LIMITED) &&
           activityAnswers::holds("newStartMainCtrl.checkIsInherit");
}
bool checkNewWeekcard() { return !IsArClient() && VeskDGetCtrl<rechargeActivityCtrl>().checkCanbuyNewWeekcard(); }
bool checkLordLevelUp() { return VeskDGetCtrl<lordInfoCtrl>().getLordUpgradePopStatus(); }

/// The level that was reached and has a gift. One whose gift nobody knows any more is forgotten.
std::optional<int64_t> giftLevel(const Setting<Value>& setting) {
    const auto reached = VeskDConfigGet(setting);
    if (!reached || (*reached)["rid"].isNothing()) return {};
    if (!privilegeGiftRead::getRechargeGiftByID(reached->value("rid", int64_t{0}))) {
        VeskDConfigSet(setting, Value{});
        return std::nullopt;
    }
    return (*reached)["lv"].whole();
}
bool checkGiftCastle() {
    const auto lv = giftLevel(Config::CastleLvUpView_castleLvList);
    return lv && (*lv > CASTLE_LV30_LIMITED || *lv % 5 == 0);
}
bool checkGiftWall() { return giftLevel(Config::WallLvUpView_wallLvList).has_value(); }
bool checkRamadanLetter() {
    return castleHas(CASTLE_LV6_LIMITED) && runs<RAMADAN_LETTER_ACTIVITY>() && activityAnswers::holds("ramadanLetterCtrl.getIsNeedDialog");
}

bool checkKingsOrder() { return isPeace() && activityAnswers::number("activityCtrl.activityState") == gActivityState::OPEN; }
bool checkRechargeMonthly() { return cityBuildFunction::getMonthlyCard().hasGift; }
bool checkHeroTrial() { return castleHas(CASTLE_LV9_LIMITED) && isPeace(); }
/// Whoever has just founded his city is led by the guide, and not interrupted by what comes every day.
bool hasSettledIn() { return castleHas(CASTLE_LV2_LIMITED); }
bool checkDailyAward() { return hasSettledIn(); }
bool checkCrazyTrio() {
    const auto activity = activityAnswers::of("cumuActiveCtrl.getActivityID");
    if (!activity || !castleHas(CASTLE_LV2_LIMITED) || !isActivityOpen(*activity)) return false;
    return activityAnswers::number("cumuActiveCtrl.received") != activityAnswers::number("rechargeltCtrl.getRechargeTotalConfigNum");
}
bool checkHonorBackGift() { return castleHas(CASTLE_LV22_LIMITED) && activityAnswers::holds("honorBackCtrl.checkHonorBackGift"); }
bool checkBubbleActivity() {
    return castleHas(CASTLE_LV6_LIMITED) && runs<BUBBLE_REWARD_ACTIVITY>() && activityAnswers::holds("bubbleActivityCtrl.isCanReceive");
}
bool checkGrowupFund() {
    return runs<VALUE_REBATE_ACTIVITY>() && activityAnswers::holds("growupFundCtrl.getNeedPopWindow") &&
           activityAnswers::holds("ladderGiftCtrl.getGrowUpHasEnter");
}
std::optional<int64_t> heroGift() { return activityAnswers::of("heroGiftCtrl.getPopGiftIDAndRecord"); }
bool checkHeroGiftPop() { return heroGift().has_value(); }
bool checkPopUpDailyReward() { return hasSettledIn() && cityBuildFunction::getHasWuzi() && pyramidWarltCtrl::checkPwXianXiaSai(true); }
bool checkMerchantOfSerica() { return castleHas(CASTLE_LV6_LIMITED) && runs<MERCHANT_OF_SERICA>(); }
bool checkRamadanCalendar() { return castleHas(CASTLE_LV6_LIMITED) && runs<RAMADAN_CALENDAR_ACTIVITY>(); }

/// At most three a day.
bool checkHomePopupShow() {
    Value shown = VeskDConfigGet(MainCityView_popActivity).value_or(Value{});
    if (std::ranges::any_of(shown.fields(),
                            [](const auto& entry) { return !serviceFunctions::isSameDay(entry.second.whole().value_or(0)); }))
        VeskDConfigSet(MainCityView_popActivity, shown = Value{});
    return shown.fields().size() < 3 && activityAnswers::holds("HomePopup.checkShowView");
}

std::map<int64_t, Offer> allOffers() { return VeskDGetCtrl<rechargeActivityCtrl>().getNormalAndAllianceRechargeActivityList(); }
/// What this device may buy: the recommended ones, if there are any.
std::vector<int64_t> offersToPickFrom() {
    std::vector<int64_t> others, recommended;
    for (const auto& [gift, offer] : allOffers())
        if (paymentManager::judgeGiftExclusive(gift)) (offer.recommend ? recommended : others).push_back(gift);
    return recommended.empty() ? others : recommended;
}
bool checkRechargePop() { return !offersToPickFrom().empty(); }
Value offerOfTheDay() {
    const auto offers = offersToPickFrom();
    return {{"id", offers[std::uniform_int_distribution<size_t>(0, offers.size() - 1)(randomSource())]},
            {"from", std::string(gRechargeActiveFromEnum::ROAD01)}};
}

constexpr int princeGiftGuide = 69003, heroGuide = 60004, petGuide = 60003;
bool checkPopUnlockPrinceGift() {
    return !VeskDGetCtrl<guideCtrl>().getCurForceGuideStep() &&
           activityAnswers::number("princeGiftCtrl.getBuffEndTime") > serviceFunctions::systemTime() &&
           !activityAnswers::holds("princeGiftCtrl.isGuideFinish");
}
/// The first hero whose pieces suffice, unless his time is still to come.
bool checkPopUnlockHero() {
    if (!castleHas(CASTLE_LV7_LIMITED)) return false;
    for (const int64_t hero : VeskDGetCtrl<heroCtrl>().getNoHaveHerosListByRule())
        if (const auto pieces = heroltCtrl::judgeUpgradeItem(hero); pieces && pieces->needed <= pieces->owned)
            return heroltCtrl::getUpgradeActiveTime(hero).value_or(0) <= serviceFunctions::systemTime();
    return false;
}
bool checkPopUnlockPet() { return VeskDGetCtrl<petCtrl>().getHasCanUnlockPet(); }

bool checkPopUpRamadanceremony() { return activityAnswers::holds("ramadanCeremonyCtrl.getIsPopRamadanCeremonView"); }
bool checkPopUpSinbadTreasure() {
    return VeskDConfigGet(sinbadTreasurePopVew_first).value_or(false) &&
           activityAnswers::holds("sinbadTreasureCtrl.getIsPopSinbadTreasureView");
}
bool checkLuckyTreasure() {
    return runs<TURNTABLE_ACTIVITY>() && activityAnswers::holds("luckyTreasureCtrl.checkShowActivity") &&
           activityAnswers::of("luckyTreasureCtrl.getTurnId");
}
bool checkNewStartAskReward() { return activityAnswers::holds("newStartMainCtrl.checkPopAskRewardView"); }
bool checkNewBoard1() {
    return castleHas(CASTLE_LV6_LIMITED) && runs<SALESROOM_ACTIVITY>() && VeskDGetCtrl<salesRoomAgCtrl>().checkOpenCond();
}
bool checkNewBoard2() {
    return castleHas(CASTLE_LV6_LIMITED) && runs<NEW_SALESROOM_ACTIVITY>() && VeskDGetCtrl<salesRoomAgCtrl>().checkOpenCond();
}

/// Only who bids is called to an auction, when he was outbid or it is over; all others find it at the market.
bool wasOutbid() { return VeskDGetCtrl<salesRoomAgCtrl>().getNotReceiveGold() > 0 && checkNewBoard1(); }
bool hasAuctionNews() { return VeskDGetCtrl<salesRoomAgCtrl>().getHint() && checkNewBoard2(); }

/// The gift of the highest level reached, or of one below, that can still be bought.
Value sevenDaysGift() {
    struct Gift {
        int castleLv;
        int64_t rid;
    };
    static constexpr Gift gifts[] = {{CASTLE_LV10_LIMITED, 323}, {CASTLE_LV6_LIMITED, 322}, {CASTLE_LV3_LIMITED, 321}};
    const auto& weekly = VeskDGetCtrl<rechargeGiftDataModuleAPI>();
    const auto listed = weekly.getGiftListOf7d();
    for (const auto& [castleLv, rid] : gifts)
        if (castleHas(castleLv) && !weekly.get7DGiftAlreadyBuy(rid) && weekly.get7DGiftCanBuy(rid))
            return std::ranges::count(listed, rid) ? Value{{"id", rid}, {"from", std::string(gRechargeActiveFromEnum::ROAD01)}} : Value{};
    return {};
}
bool checkSevenDaysGift() { return VeskDGetCtrl<rechargeGiftDataModuleAPI>().isSevenDaysOpen() && !sevenDaysGift().isNothing(); }

/// An offer for one country, on some days of one year, by the time that it is there.
constexpr int64_t countryGift = 30200088;
std::optional<int64_t> countryTime() {
    if (engine::platform() != engine::Platform::Ios) return {};
    std::string country = multiClientInitialize::client_country();
    for (char& letter : country) letter = char(std::tolower(uint8_t(letter)));
    constexpr int64_t hour = 3600;
    if (country == "ae") return serviceFunctions::systemTime() - 4 * hour;
    return country == "cn" && userSDKManager::isBeta() ? std::optional(serviceFunctions::systemTime() - 8 * hour) : std::nullopt;
}
bool iosAELoginGiftPopEvent() {
    const auto now = countryTime();
    if (!now || !VeskDGetCtrl<rechargeActivityCtrl>().isAdvertised(countryGift)) return false;
    static constexpr std::pair<int, int> days[] = {{11, 23}, {11, 30}, {12, 5}, {12, 11}, {12, 17}, {12, 23}};
    const LocalDate date = VeskDTimeToDate(*now);
    return date.year == 2018 && std::ranges::count(days, std::pair(date.month, date.day)) &&
           !serviceFunctions::isSameDay(VeskDConfigGet(Config::MainCityView_saveTime).value_or(0), *now);
}

// --- Other ways to show something

void announceMigration(const PopupCandidate&) {
    VeskDConfigSet(Config::YULMigrate_PopSuccess, false);
    commonPromptBox& box = VeskDShowMsgBoxNew(
        i18n("across_move_success_desc", {{"var1", std::to_string(gametop::getMapID())}}), i18n("common_text_204"), {}, {},
        {.canNotBtnClose = true, .title = i18n("across_move_success_title"), .align = VeskDFLabelR(), .valign = engine::VAlign::Top});
    box.isAddToPopManager = true;
}

/// The first time the guide says what it is about.
void openNewStart(const PopupCandidate& candidate) {
    const auto open = [screen = candidate.screen] {
        userSDKManager::logEvent(gSDKDef::TDonEvent::click_newserverback_enter);
        VeskDDeleteTopWindow();
        VeskDQueuePanel({}, screen);
    };
    if (VeskDConfigGet(cityBuildFunction_guideNewServerReturn).value_or(false)) return open();
    VeskDConfigSet(cityBuildFunction_guideNewServerReturn, true);
    mildGuideManager::createNoticeLine({i18n("newstart_text_20"), i18n("newstart_text_21")}, open);
}

void readLetter(const PopupCandidate& candidate) {
    const int64_t chapter = activityAnswers::number("ramadanLetterCtrl.getCurChapter");
    std::vector<std::string> lines;
    const auto key = [chapter](int line) { return fmt::format("ramadan_letter_{}_{}", chapter, line); };
    for (int line = 1; hasText(key(line)); ++line) lines.push_back(i18n(key(line)));
    mildGuideManager::createNoticeLine(std::move(lines), [chapter, screen = candidate.screen] {
        VeskDDeleteTopWindow();
        VeskDQueuePanel({}, screen, {{"showAction", true}, {"chapter", chapter}});
    });
}

/// Once on each of its days.
void openGiftOfTheCountry(const PopupCandidate& candidate) {
    VeskDConfigSet(Config::MainCityView_saveTime, countryTime().value_or(0));
    VeskDDeleteTopWindow();
    VeskDQueuePanel({}, candidate.screen, {{"id", countryGift}, {"from", std::string(gRechargeActiveFromEnum::ROAD26)}});
}

template <int64_t activity>
void openActivity(const PopupCandidate&) {
    VeskDDeleteTopWindow();
    if (clientEventMgr::hasOwnScreen(activity)) clientEventMgr::singleClickEvent(activity);
}
void openCrazyTrio(const PopupCandidate&) {
    const int64_t activity = activityAnswers::number("cumuActiveCtrl.getActivityID");
    userSDKManager::logEvent(gSDKDef::TDonEvent::click_crazy_trio, {{"eventid", activity}, {"position", 1}});
    VeskDDeleteTopWindow();
    if (clientEventMgr::hasOwnScreen(activity)) clientEventMgr::singleClickEvent(activity, clientEventMgr::Entrance::popup);
}
template <int step>
void startGuide(const PopupCandidate&) {
    VeskDDeleteTopWindow();
    VeskDSendMessage(MESSAGE_SERVER_GUIDE_START_BY_STEP{step});
}

// --- The pass

constexpr int behindAll = 0;  // of no type: any number may wait
const PopupCandidate candidates[] = {
    // in the order of their keys
    {AGREEMENT, "", "", checkUserAgreement, nullptr, [](const PopupCandidate&) { VeskDAgreementBox(); }},
    {WIBKOCHOICE, "koUserNotifyView", "koUserNotifyView", checkWIBKOChoice},
    {uiDequeTypeTab::YUL_MIGRATE, "", "", checkYULMigrate, nullptr, announceMigration},
    {PAYBACKPOP, "", "BackMoneyPopView", checkPayBack},
    {NEWSERVERRETURN, "NewStart", "NewStart", checkNewServerReturn, nullptr, openNewStart},
    {NEWSERVERRETURN, "", "NewServerReturn", checkNewStartMain},
    {OPENCHAPTER, "", "", [] { return VeskDNewChapterOpen(true), false; }},  // queues it itself
    {NEWWEEKCARD, "eventNewWeekcard", "newWeekcardPopView", checkNewWeekcard},
    {LORDLVUP, "", "lordLevelUpView", checkLordLevelUp},
    {CASTLELVUP, "", "castleLevelUpView", checkGiftCastle},
    {WALLLVUP, "", "wallLevelUpView", checkGiftWall},
    {RAMADANLETTER, "RamadanLetter", "RamadanLetterAward", checkRamadanLetter, nullptr, readLetter},
    {KINGSORDER, "kingsOrderView", "kingsOrderView", checkKingsOrder},
    {RECHARGEMONTHLY, "rechargeMonthlyFrame", "rechargeMonthlyFrame", checkRechargeMonthly},
    {HEROTRIAL, "heroTrialView", "heroTrialView", checkHeroTrial},
    {DAILYAWARD, "dailyAward", "questView", checkDailyAward,
     [] {
         return Value{{"tab", 2}};
     }},
    {TOVRELSWELBACK, "tovrelsBackWelBackView", "tovrelsBackWelBackView", runs<TOVREL_BACK_WELCOME_ACTIVITY>},
    {CRAZYTRIO, "eventCrazyTrio", "", checkCrazyTrio, nullptr, openCrazyTrio},
    {HONORBACKGIFT, "honorBackView", "friendsCallbackMail", checkHonorBackGift},
    {BUBBLEACTIVITY, "bubblePopView", "bubblePopView", checkBubbleActivity},
    {uiDequeTypeTab::GROWUPFUND, "eventGrowupFund", "eventRebateView", checkGrowupFund},
    {KINGRISE, "newKingRiseView", "newKingRiseView", runs<NEW_KING_RISES_ACTIVITY>},
    {CELEBRATE, "celebratePopWindow", "celebratePopWindow", cityBuildFunction::getHasCelebrationGift},
    {HEROGIFT, "heroGiftView", "heroGiftRechargeView", checkHeroGiftPop,
     [] {
         return Value{{"giftID", heroGift().value_or(0)}};
     }},
    {DAILYGOOD, "dailyLoginView", "dailyLoginView", checkPopUpDailyReward},
    {RECHARGE27, "merchantOfSericaView", "merchantOfSericaView", checkMerchantOfSerica},
    {RAMADANCALENDAR, "RamadanCalendar", "", checkRamadanCalendar, nullptr, openActivity<RAMADAN_CALENDAR_ACTIVITY>},
    {ACTIVITYPOP, "", "HomePopup", checkHomePopupShow},
    {RECHARGEPOP, "rechargePopFrame", "rechargePopFrame", checkRechargePop, offerOfTheDay},
    {PRINCEGIFT, "princeGiftView", "", checkPopUnlockPrinceGift, nullptr, startGuide<princeGiftGuide>},
    {HERO, "unlockHeroView", "", checkPopUnlockHero, nullptr, startGuide<heroGuide>},
    {PET, "unlockPetView", "", checkPopUnlockPet, nullptr, startGuide<petGuide>},
};
const PopupCandidate occasions[] = {
    // asked after them
    {NEWSTART_ASKREWARD, "", "", checkNewStartAskReward, nullptr,
     [](const PopupCandidate&) { VeskDDeleteTopWindow(); }},  // nothing shows it yet
    {RAMADANCEREMONY, "", "ramadanCeremonyPopVew", checkPopUpRamadanceremony},
    {SINBADTREASURE, "", "sinbadTreasurePopVew", checkPopUpSinbadTreasure},
    {behindAll, "sevenDaysGift", "rechargePopView", checkSevenDaysGift, sevenDaysGift},
    {behindAll, "luckyTreasureView", "luckyTreasureView", checkLuckyTreasure},
    {behindAll, "tradeBoardView", "tradeBoardView", wasOutbid},
    {behindAll, "newTradeBoardView", "newTradeBoardView", hasAuctionNews},
    {behindAll, "", "rechargePopFrame", iosAELoginGiftPopEvent, nullptr, openGiftOfTheCountry},
};

bool wasSeenToday(std::string_view logName) {
    const Value last = shownToday()[logName];
    return !logName.empty() && !last.isNothing() && serviceFunctions::isSameDay(last.whole().value_or(0));
}

/// Who leaves a panel open for days has it queued once for each of them, and sees it once.
void queue(const PopupCandidate& candidate) {
    const auto isDue = [&candidate] { return candidate.callFunc() && !wasSeenToday(candidate.logName); };
    const std::optional<int> key = candidate.pType == behindAll ? std::nullopt : std::optional(candidate.pType);
    const auto seen = [name = candidate.logName] { remember(name); };
    if (!candidate.open) return VeskDQueuePanel(key, candidate.screen, candidate.record ? candidate.record() : Value{}, isDue, seen);
    VeskDAddPopupWindow(
        [&candidate, seen, isDue](int) {
            if (!isDue()) return VeskDDeleteTopWindow();
            seen();
            candidate.open(candidate);
        },
        key);
}
}  // namespace

static void check(const PopupCandidate& candidate) {
    if (wasSeenToday(candidate.logName)) return;
    if (candidate.pType != behindAll && !VeskDCheckIsCanAdd(candidate.pType)) return;
    if (!candidate.callFunc()) return;
    if (candidate.screen.empty() || findView(candidate.screen)) return queue(candidate);
    // Nobody is interrupted by a screen that is still to come; others of its type may have their turn.
    engine::log(engine::LogLevel::Info, "popups", std::string(candidate.screen) + " would open now");
    remember(candidate.logName);
}

void cityBuildFunction::checkPopUpWindow(bool isLogin) {
    for (const PopupCandidate& candidate : candidates)
        if (isLogin || candidate.pType != LORDLVUP) check(candidate);  // he has seen his level rise
    for (const PopupCandidate& candidate : occasions) check(candidate);
    deepLinking::req4Link(true);
}

bool cityBuildFunction::checkRechargeActivity(const ActivityOffer& offer) {
    const bool due = !isActivityOpen(offer.activityID)           ? false
                     : offer.activityID == VALUE_REBATE_ACTIVITY ? activityAnswers::holds("ladderGiftCtrl.getGrowUpHasEnter")
                     : offer.activityID == MANUAL_GIFT_ACTIVITY  ? activityAnswers::holds("manualGiftCtrl.getPackageIDList")
                                                                 : castleHas(offer.checkCastleLv);
    if (due) VeskDQueuePanel(offer.pType, offer.logName, offer.args);
    return due;
}

cityBuildFunction::AfterLogin cityBuildFunction::checkActivityAndRecharge() {
    const bool strongestLord = activityAnswers::number("activityCtrl.activityState") == gActivityState::OPEN;
    const bool events = strongestLord || VeskDGetCtrl<romeActivityCtrl>().getActivityState() == gRomeActivityState::OPEN,
               offers = !allOffers().empty();
    const bool atFirstLogin = activityAnswers::holds("loginRewardCtrl.getLoginRewardData");
    if (events && offers && atFirstLogin) return {.bShow = true, .popName = "eventCenterLoginPopView"};
    if ((!events && !offers) || engine::scene().name != "MainScene") return {};
    AfterLogin shown{.bShow = true, .isNoGift = !offers};
    auto luck = randomSource();  // a copy: a question leaves the client's chance alone
    if (offers && std::uniform_int_distribution(1, 200)(luck) <= 100) return shown;
    if (strongestLord && isPeace()) shown.eventTab.push_back("kingsOrderView");
    if (getMonthlyCard().hasGift) shown.eventTab.push_back("rechargeMonthlyFrame");
    if (checkHeroTrial()) shown.eventTab.push_back("heroTrialView");
    shown.eventTab.push_back("dailyAward");
    return shown;
}
