/*
 * Leads a tap on an activity's card to its screen, or to a tip that tells why not.
 * singleClickEvent logs the tap, has route() find the way and then has the new mark cleared.
 * route() tries the migration lock, then a case in code, then a row of the click table. The checks
 * named passes... speak for themselves, so their order in a condition decides which single reason
 * the player hears. isWithinReach weighs castle and alliance without a word, for the marks on the
 * cards.
 */
#include "base/constants/SDKDef.h"
#include "base/dailyRemindManager.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/activities/activityAnswers.h"
#include "state/activities/activityCenterUICtrl.h"
#include "state/alliance/allianceMgr.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/city/buildFacts.h"
#include "state/city/buildLogic.h"
#include "state/commonCheck.h"
#include "state/player/gametop.h"
#include "state/trade/salesRoomAgCtrl.h"
#include "state/wars/nebulaActivityCtrl.h"
#include "state/worldMap/kingdomCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/activities/activityScreens.h"
#include "ui/activities/cardMakers.h"
#include "ui/activities/pyramidClientModule.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/uiManager.h"
#include "ui/phone/userSDKManager.h"
#include "ui/playerFacts.h"
#include "ui/viewClass.h"

namespace clientEventMgr {
namespace {
constexpr const char *notYetOpen = "common_text_608", *notOpenNow = "common_text_2486";

void tell(std::string_view key, const std::vector<TextParameter>& parameters = {}) { VeskDShowMsgTip(i18n(key, parameters)); }

// --- Checks, each with its tip

bool passesOpenCheck(int64_t eid) { return judgeIsOpen(eid, true); }

// A level with a war level to show is written by getBuildLvStr, any other as its bare number, such
// as "12".
std::string castleNeeded(int level) {
    return VeskDGetBuildWarLv(level).isShowWarLv ? buildLogic::getBuildLvStr(level) : std::to_string(level);
}

bool passesLevel(int64_t level, std::string_view icon = {}) {
    // Having just that level is enough, and a needed level of 0 stops nobody.
    if (VeskDGetCastleLv() >= level) return true;
    const std::string tip = i18n("common_text_1795", {{"num", castleNeeded(int(level))}});
    if (icon.empty()) VeskDShowMsgTip(tip);
    else VeskDShowMsgTip(tip, icon);
    return false;
}
bool passesCastle(int64_t eid) {
    const ClickRow* row = getSingleClickEventConfig(eid);
    // The level comes from castleNeededFor and not straight from the row, so that the exceptions
    // made there hold for taps too. The row only lends its icon.
    return passesLevel(castleNeededFor(eid), row ? row->showTipIcon : "");
}

bool passesAlliance() {
    const bool isMember = VeskDGetCtrl<allianceMgr>().hasJoinAlliance(true);
    if (!isMember) tell("notice_0066");
    return isMember;
}

bool isLockedByMigration(int64_t eid) {
    constexpr int64_t locked[] = {ids::PYRAMID_BATTLE, ids::PYRAMID_BATTLE_PBL, ids::STRONGEST_LORD, ids::ROME_ACTIVITY,
                                  ids::KINGDOM_BATTLE, ids::SALESROOM_ACTIVITY, ids::HERO_TRIAL};
    // Locked only if all three hold: a listed activity, the switch for moving, and a player who
    // can move out of his kingdom. Other activities end at the first test.
    return std::ranges::count(locked, eid) &&
           activityAnswers::holds("commonCheck.MOVE_CITY_ACTIVIYT", commonCheck::isOn("MOVE_CITY_ACTIVIYT")) &&
           activityAnswers::holds("kingdomCtrl.getCanMoveOut", VeskDGetCtrl<kingdomCtrl>().getCanMoveOut(gametop::getKingdomID()));
}

/// A screen of the newer user-interface system.
void showScreenOf(int64_t eid, std::string_view screen, const engine::Value& record = {}) {
    // A screen known here as a view goes to uiManager together with its record. Otherwise
    // openScreenOf gets the activity's id and the screen's name, without the record.
    if (findView(uiManager::ourNameOf(screen))) uiManager::show(screen, record);
    else openScreenOf(eid, screen);
}

// --- The cases

void tapStrongestLord(int64_t eid) {
    // The state is the activity's own answer and not the timetable's. One that neither branch
    // names, such as CALCULATE, opens nothing.
    const int64_t state = activityAnswers::number("activityCtrl.activityState");
    if (state == gActivityState::OPEN) openScreenOf(eid, "kingsOrderView");
    else if (state == gActivityState::CLOSE || state == gActivityState::PREPARE) openScreenOf(eid, "kingsOrderReady");
}

void tapTurntable(int64_t eid) {
    if (!passesOpenCheck(eid)) return;
    // Being open on the timetable is not enough. Without a turn id the player is told that it has
    // not begun.
    if (activityAnswers::of("luckyTreasureCtrl.getTurnId")) openScreenOf(eid, "luckyTreasureView");
    else tell(notYetOpen);
}

void tapCrazyDrop(int64_t eid) { shown().isCrazyDropOpenOrPrepare() ? openScreenOf(eid, "eventCrazyDropView") : tell(notYetOpen); }

void tapSurprisedDrop(int64_t eid) {
    // Unlike the crazy drop above, this one stays silent when it is neither open nor in
    // preparation.
    if (shown().isSurprisedDropOpenOrPrepare()) openScreenOf(eid, "eventSurpriseHarvest");
}

void tapKingdomExperience(int64_t eid) {
    if (!passesOpenCheck(eid)) return;
    // The activity can run while the player has not unlocked the feature, which has a tip of its
    // own.
    if (activityAnswers::holds("kingdomLevelDataModuleAPI.isUnlock")) openScreenOf(eid, "worldKingdomLvView");
    else tell("common_text_3968");
}

void tapDevilValley(int64_t eid) {
    // Preparation is enough to enter, which is why this does not go through passesOpenCheck. In
    // other states the tap ends without a tip.
    if (isOpenOrPrepare(stateOf(eid)) && passesCastle(eid)) openScreenOf(eid, "newTrialMainView");
}

void tapAuction(int64_t eid) {
    // isWithinReach asks checkOpenCond() as well. Change both together, or the card may carry
    // marks while its tap leads nowhere.
    if (passesOpenCheck(eid) && passesCastle(eid) && VeskDGetCtrl<salesRoomAgCtrl>().checkOpenCond())
        openScreenOf(eid, "newTradeBoardView");
}

// Goes from the phase of the event to the standing of the player: a countdown before it begins,
// the results while it is being counted, and otherwise the screen or the reason he is kept out.
void tapMobilization(int64_t eid) {
    using namespace gMobilizationAliStatus;
    const auto& mobilization = VeskDGetCtrl<playerMobilizationCtrl>();
    const MobilizationPhase phase = mobilization.getActivityStatus();
    if (phase.status == gMobilizationActivityStatus::ACTIVITY_PREPAREING) {
        // The clock may already have passed preparetime, and the floor of 0 keeps the tip from
        // showing a negative time. With preparetime 1000 and a clock at 940 it shows 60 seconds.
        const int64_t left = std::max<int64_t>(0, phase.preparetime - serverTime());
        return tell("common_text_606", {{"time", VeskDConvertSecondToString(double(left))}});
    }
    const bool isCounted = phase.status == gMobilizationActivityStatus::ACTIVITY_CALCULATE;
    if (!isCounted && phase.status != gMobilizationActivityStatus::ACTIVITY_OPEN) return;
    const int standing = mobilization.getUserMobiAliStatus();
    constexpr int readers[] = {STATUS_NORMAL, STATUS_NOT_CASTLE_NOTENOUGH, STATUS_NOT_ORIGIN_ALLIANCE};
    // Has to come before the castle check, which would keep a player with a small castle from the
    // results. Standings not listed here go on to the reasons below.
    if (isCounted && std::ranges::count(readers, standing)) return openScreenOf(eid, "allianceTaskResult");
    const bool isTooSmall = VeskDGetCastleLv() < castleNeededFor(eid);  // which its card says, whatever his alliance
    // A small castle takes the place of his standing, so both ways to find it too small end in one
    // case. A standing without a case ends the tap in silence.
    switch (isTooSmall ? STATUS_NOT_CASTLE_NOTENOUGH : standing) {
        case STATUS_ALLIANCE_UNORGANIZED:
            return tell("common_text_3558", {{"num", MOBILIZATION_MEMBER_NEED}});
        case STATUS_NOT_ORIGIN_ALLIANCE:
        case STATUS_NOT_ORIGIN_ALLIANCE_AND_NO_ALI:
            return tell("common_text_3559", {{"abbr", mobilization.getFirstAlliance()}});
        case STATUS_NOT_CASTLE_NOTENOUGH:
            return tell("common_text_3587", {{"level", castleNeededFor(eid)}});
        case STATUS_NOT_JOIN_WHEN_START:
            return tell("common_text_3557");
        case STATUS_NORMAL:
            return openScreenOf(eid, "allianceMobView");
    }
}

/// One screen while it prepares, and one for each stage.
void openByStage(int64_t eid, const char* preparing, const std::array<const char*, 3>& stages) {
    // doStage counts from 0 and must not be negative. Stage 2 opens the third screen, stage 3
    // opens none, and neither does a state other than preparation or open.
    const Activity data = shown().getActivityData(eid);
    if (data.state == gActivityState::PREPARE) openScreenOf(eid, preparing);
    else if (data.state == gActivityState::OPEN && data.doStage < std::ssize(stages)) openScreenOf(eid, stages[size_t(data.doStage)]);
}

void tapCeremony(int64_t eid) {
    // openByStage is silent about a closed activity, so the tip has to be given first.
    if (stateOf(eid) == gActivityState::CLOSE) return tell(notOpenNow);
    openByStage(eid, "ramadanCeremonyView", {"ramadanCeremony1", "ramadanCeremony2", "ramadanCeremony2"});
}

void tapSinbad(int64_t eid) {
    openByStage(eid, "sinbadTreasurePrepareView", {"sinbadTreasureView", "sinbadTreasureStageTwoView", "sinbadTreasureStageThreeView"});
}

void tapNebulaPrivilege(int64_t eid) {
    // In preparation the activity's page opens, and once it is open that of the officers.
    if (isOpenOrPrepare(stateOf(eid))) showScreenOf(eid, judgeIsOpen(eid) ? "NebulaOfflcer" : "NebulaActivity");
}

void openLegendWar(int64_t eid, const char* war, const char* results) {
    // Two states work together here. While the activity is open, curState tells the fight from the
    // settling: ACTIVE leads to the war's screen, as preparation does, and SETTLE to the results.
    // Another curState opens nothing.
    const Activity data = shown().getParamByID(eid);
    const bool isOpen = data.state == gActivityState::OPEN;
    if (data.state == gActivityState::PREPARE || (isOpen && data.curState == ACTIVITY_STATE::ACTIVE)) showScreenOf(eid, war);
    else if (isOpen && data.curState == ACTIVITY_STATE::SETTLE) openScreenOf(eid, results, {{"viewType", 1}});
}
void tapLegendLord(int64_t eid) { openLegendWar(eid, "legendaryKingActivity", "legendaryKingView"); }
void tapKingStar(int64_t eid) { openLegendWar(eid, "KingStarActivity", "kingStarView"); }

void tapHegemon(int64_t eid) {
    // Follows the status of the war's own controller, not the timetable. A status beyond these
    // three does nothing.
    const int64_t state = activityAnswers::number("hegemonCtrl.status");
    if (state == gActivityState::CLOSE) tell(notOpenNow);
    else if (state == gActivityState::PREPARE) openScreenOf(eid, "hegemonPrepare");
    else if (state == gActivityState::OPEN) openScreenOf(eid, "hegemonActivity");
}

// The tapped id is not asked about itself; one open challenge among the eight is enough.
void tapGreatChallenge(int64_t eid) { isGreatChallengeOpen() ? openScreenOf(eid, "wonderfulChallengeView") : tell(notOpenNow); }

void tapUncharted(int64_t eid) {
    if (!passesOpenCheck(eid)) return;
    // From the very second of endTime on only the store opens, and it does so without the castle
    // check that the adventure needs.
    if (activityAnswers::number("unchartedCtrl.endTime") <= serverTime()) openScreenOf(eid, "unchartedStoreView");
    else if (passesCastle(eid)) openScreenOf(eid, "unchartedView");
}

void tapCrossMission(int64_t eid) {
    if (passesOpenCheck(eid) && passesCastle(eid)) openScreenOf(eid, "decryptionViewNew", {{"id", eid}}, true);
}

void tapCrossDecryption(int64_t eid) {
    if (passesOpenCheck(eid) && passesCastle(eid)) showScreenOf(eid, "DecryptionNewView");
}

void tapCommonEvent(int64_t eid) { openScreenOf(eid, "commonEventView", {{"id", eid}}); }

void tapCampfire(int64_t eid) {
    if (!passesOpenCheck(eid)) return;
    // Asked before castle and alliance, so a player at war hears of the war and not of a lack he
    // could mend.
    if (worldMapDefine::isInWar() || worldMapDefine::isInKingdomBattle()) return tell("anniversary_fire_text_04");
    // The second check runs only if the first has passed, so at most one tip appears.
    if (!passesCastle(eid) || !passesAlliance()) return;
    openScreenOf(eid,
                 activityAnswers::holds("anniversaryFlameCtrl.isCampCreated") ? "anniversaryFlameMainView" : "anniversaryFlamePopCreate");
}

void tapPrinceGift(int64_t eid) {
    if (passesOpenCheck(eid)) openScreenOf(eid, shown().getParamByID(eid).phase == 1 ? "princeGiftView" : "princeGiftTaskView");
}

void tapWinterCalendar(int64_t eid) {
    if (!passesOpenCheck(eid)) return;
    // A skin other than 1 or 2 opens nothing; a further skin needs its own branch.
    const int64_t skin = activityAnswers::number("winterCalendarCtrl.getCalendarSkin");
    if (skin == 1) openScreenOf(eid, "winterCalendarView");
    else if (skin == 2) openScreenOf(eid, "winterCalendarView_2", {}, true);
}

void tapSeaMonster(int64_t eid) {
    if (passesOpenCheck(eid))
        openScreenOf(eid, shown().getParamByID(eid).classtype == 2 ? "seaMonsterInvadeView_new" : "seaMonsterInvadeView");
}

void tapMigration(int64_t eid) {
    // The preview is settled before the open check and asks for neither castle nor peace.
    if (stateOf(eid) == gActivityState::PREPARE) return openScreenOf(eid, "yulMigratePreView");
    if (!passesOpenCheck(eid)) return;
    if (worldMapDefine::inInCrossWar()) return tell("common_text_3302");
    // The needed level drops to 0 while the privilege button is shown, as castleNeededFor has it.
    if (passesCastle(eid)) openScreenOf(eid, "yulMigrateView");
}

void tapExchangeMall(int64_t eid) {
    if (passesOpenCheck(eid)) showScreenOf(eid, "ExchangeEventPage", {{"id", eid}});
}

/// The new start's own card, and the activities that are pages of its screen.
void tapNewStart(int64_t eid) {
    if (passesOpenCheck(eid)) showScreenOf(eid, "NewStart", {{"id", eid}});
}

void tapSnowman(int64_t eid) {
    if (!passesOpenCheck(eid) || !passesCastle(eid)) return;
    // Two activities come here, and the skin decides on the screen, not the tapped id.
    showScreenOf(eid, activityAnswers::number("snowmanCelebrationCtrl.getSkin") == 1 ? "SnowmanCelebrationMain" : "RamadanStarLightsMain");
}

/// Once in each opening an introduction comes first, which leads on to the screen that `handler` names.
void tapNebulaWar(int64_t eid) {
    if (!VeskDGetCtrl<nebulaActivityCtrl>().isNebulaActivityOpen()) return tell(notYetOpen);
    const int openCount = shown().getOpenCount(eid);
    // The reminder is tied to the count of openings. A tap in the same opening finds it noted and
    // goes straight to the war, while the next opening has a new count and brings the introduction
    // again.
    if (!dailyRemindManager::checkNeedRemindOnce(REMIND_TYPE::nebulaWarEnterAction, openCount))
        return showScreenOf(eid, "NebulaWarActivity");
    // Noted before the introduction is shown, so it counts as seen even if the player leaves it
    // early.
    dailyRemindManager::addRemindToManager(REMIND_TYPE::nebulaWarEnterAction, openCount);
    showScreenOf(eid, "NebulaWarEnterAction", {{"handler", "NebulaWarActivity"}});
}

void tapNebulaKing(int64_t eid) {
    // Comes before the state, so a castle too small hears of its level even while the activity is
    // closed.
    if (!passesCastle(eid)) return;
    const int64_t state = activityAnswers::number("nebulaKingCtrl.state");
    if (state == gActivityState::OPEN || state == gActivityState::CALCULATE) showScreenOf(eid, "NebulaKingMain");
    else if (state == gActivityState::PREPARE) showScreenOf(eid, "NebulaKingPreview");
    else tell(notOpenNow);
}

using TapCase = void (*)(int64_t eid);
// One entry for each activity whose tap needs more than a row of the click table can say. The
// search takes the first match, so a second entry for an id would never be reached.
constexpr std::pair<int64_t, TapCase> tapCases[] = {
    {ids::STRONGEST_LORD, tapStrongestLord},
    {ids::TURNTABLE_ACTIVITY, tapTurntable},
    {ids::CRAZY_DROP, tapCrazyDrop},
    {ids::SURPRISED_DROP, tapSurprisedDrop},
    {ids::SERVER_EXP_DOUBLE_ACTIVITY, tapKingdomExperience},
    {ids::DEVIL_VALLEY_ACTIVITY, tapDevilValley},
    {ids::NEW_SALESROOM_ACTIVITY, tapAuction},
    {ids::ALLIANCE_MOBILIZATION_ACTIVITY, tapMobilization},
    {ids::PALATIAL_CEREMONY, tapCeremony},
    {ids::SINBAD_TREASURE, tapSinbad},
    {ids::NEBULA_PRIVILEGE, tapNebulaPrivilege},
    {ids::LEGEND_LORD, tapLegendLord},
    {ids::KING_STAR_BATTLE, tapKingStar},
    {ids::LEGEND_HEGEMON, tapHegemon},
    {ids::GREAT_CHALLENGE, tapGreatChallenge},
    {ids::UNCHARTED_ADVENTURE, tapUncharted},
    {ids::NEW_CROSS_MISSION, tapCrossMission},
    {ids::ANNIVERSARY_CROSSDECRYPTION, tapCrossDecryption},
    {ids::PYRAMID_BATTLE, [](int64_t) { pyramidClientModule::popSelectMenu(); }},
    {ids::PYRAMID_BATTLE_PBL, [](int64_t) { pyramidClientModule::popPBLView(); }},
    {ids::ANNIVERSARY_CAMPFIRE_ACTIVITY, tapCampfire},
    {ids::ORIENT_PRINCE_GIFT, tapPrinceGift},
    {ids::CALENDAR_WINTER_ACTIVITY, tapWinterCalendar},
    {ids::SEA_MONSTER_INVADE_ACTIVITY, tapSeaMonster},
    {ids::YUL_MIGRATE, tapMigration},
    {ids::NEW_START_NEWMAIN_ACTIVITY, tapNewStart},
    {ids::SNOWMAN_CELEBRATION_ACTIVITY, tapSnowman},
    {ids::RAMADAN_STARLIGHT_ACTIVITY, tapSnowman},
    {ids::NEBULA_REGION_ACTIVITY, tapNebulaWar},
    {ids::NEBULA_KING_ACTIVITY, tapNebulaKing},
};

// An id in the table keeps its own case even if it also belongs to one of the groups asked after
// it. The groups cover activities that come and go without an entry here. Null sends route() on to
// the click table.
TapCase caseOf(int64_t eid) {
    for (const auto& [id, tap] : tapCases)
        if (id == eid) return tap;
    if (isFestival(eid)) return tapCommonEvent;
    if (exchangeMallActivityID(eid)) return tapExchangeMall;
    if (shown().getActivityGroup(ids::NEWSERVERBACK_ACTIVITY).contains(eid)) return tapNewStart;
    return nullptr;
}

Clicked followRow(const ClickRow& row) {
    // Stops at the first check that fails, so the player hears one reason. The castle check needs
    // no switch in the row, since a level of 0 lets everyone through.
    const bool passes =
        (!row.checkIsOpen || passesOpenCheck(row.id)) && passesCastle(row.id) && (!row.checkHasJoinAlliance || passesAlliance());
    // A refused tap counts as handled too, and carries the row's limit back to the caller.
    if (!passes) return {true, row.limit};
    if (row.isFgui) showScreenOf(row.id, row.viewName, row.param);
    else openScreenOf(row.id, row.viewName, row.param, row.needFileName);
    return {true};
}

// An activity with a case in code does not follow its row, though passesCastle still reads the
// level and the icon from it. An id with neither case nor row gives back an empty Clicked, which
// tells the caller that nothing was done.
Clicked route(int64_t eid) {
    if (isLockedByMigration(eid)) tell("migrate_notice_05");
    else if (const TapCase tap = caseOf(eid)) tap(eid);
    else if (const ClickRow* row = getSingleClickEventConfig(eid)) return followRow(*row);
    else return {};
    return {true};
}
}  // namespace

// The one source for the needed level, shared by the taps and the marks. Two activities have rules
// apart from the click table, and one without a row needs level 0.
int castleNeededFor(int64_t eid) {
    if (eid == ids::ALLIANCE_MOBILIZATION_ACTIVITY) return MOBILIZATION_CASTLE_NEED;
    if (eid == ids::YUL_MIGRATE && activityAnswers::holds("yulMigrateCtrl.isShowPrivilegeBtn")) return 0;
    const ClickRow* row = getSingleClickEventConfig(eid);
    return row ? row->checkCastleLv : 0;
}

// Tells whether castle, alliance and the like would let the player in, and gives no tip. It does
// not ask whether the activity is open. getActivityInfo empties the mark where this says no.
bool isWithinReach(int64_t eid) {
    if (VeskDGetCastleLv() < castleNeededFor(eid)) return false;
    if (eid == ids::NEW_SALESROOM_ACTIVITY) return VeskDGetCtrl<salesRoomAgCtrl>().checkOpenCond();
    if (eid == ids::ALLIANCE_MOBILIZATION_ACTIVITY)
        return VeskDGetCtrl<playerMobilizationCtrl>().getUserMobiAliStatus() == gMobilizationAliStatus::STATUS_NORMAL;
    const ClickRow* row = getSingleClickEventConfig(eid);
    // An activity without a row, or whose row asks for no alliance, is within reach once the
    // castle is large enough.
    return !row || !row->checkHasJoinAlliance || VeskDGetCtrl<allianceMgr>().hasJoinAlliance(true);
}

Clicked singleClickEvent(int64_t eid, std::optional<int> entrance) {
    engine::Value tap{{"eventid", eid}, {"label", shown().getActivityClassifyByID(eid)}};
    // Logged only when the caller names the entrance, so a missing position in the log differs
    // from position 0.
    if (entrance) tap.set("position", *entrance);
    userSDKManager::logEvent(gSDKDef::TDonEvent::events_title, tap);
    Clicked clicked = route(eid);
    // Sent whatever route() gave back, so a tap that only earned a tip asks for the new mark to be
    // cleared as well.
    VeskDGetCtrl<activityCenterUICtrl>().sendClearNewMsg(eid);
    return clicked;
}
}  // namespace clientEventMgr
