#include "screens/league/pinnacle/alliancePBLMainNode.h"

#include "base/constants/pyramidWarDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/league/leagueCountdown.h"
#include "screens/league/leagueEntry.h"
#include "screens/league/pinnacle/alliancePBLBigIconNode.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/activities/pyramidClientModule.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(alliancePBLMainNode)

using PBLState = alliancePBLMainNode::PBLState;
namespace own = gPinnacleSeasonAllianceState;
namespace season = gPinnacleSeasonState;

static pyramidWarCtrl& pinnacleLeague() { return VeskDGetCtrl<pyramidWarCtrl>(); }

alliancePBLMainNode::alliancePBLMainNode(engine::Body body)
    : leagueHubPanel(std::move(body), {.above = 190, .all = 160, .beforeEntry = 160}) {
    widget<alliancePBLBigIconNode>("CCS_alliancePBLBigIconNode_pbl");
    leagueEntry::showLink(pinnacle_, "pyramid_btn_05", pyramidClientModule::popPBLView);
    VeskDToCenter(child("Node_links"), 50, VeskDFIsRA());
    onPress(apply_, [this] { btnApplyClick(); });
    onPress(child<engine::Button>("Button_point"), [] { VeskDOpenPanel("alliancePBLPointInfoView"); });
    redraw();
}

void alliancePBLMainNode::btnApplyClick() {
    if (isRegular_) leagueEntry::chooseTime();
    else pyramidClientModule::popPBLView();
}

// --- Which step it is

void alliancePBLMainNode::redraw() {
    hideSteps();
    points_.setVisible(false);
    changeBg(false);
    readState(false);
    if (lacksLegion()) return showCreate();

    const int type = ownlegion_->battleSeasonType;
    const bool isAnnounced = seasonState_ == season::APPLY_ING_A || seasonState_ == season::WAIT_OPEN;
    const bool isOutside = type == gSeasonType::REGULAR_SEASON || (type == gSeasonType::NONE && !isAnnounced) ||
                           (seasonState_ == season::FINISH && legionState_ == own::FINISH);
    if (!isOutside) return showSeason();
    readState(true);
    showRegularStep();
}

PBLState alliancePBLMainNode::change2state(int legion, int season, int match, bool isOut) {
    const bool isFinals = match == gPinnacleMatchType::BREAKOUT_MATCH || match == gPinnacleMatchType::CHAMPION_MATCH;
    const bool isBeforeFinals = season == season::WAIT_LOT || season == season::SYSTEM_LOT;
    if (legion == own::FINISH && isFinals && (isBeforeFinals || season == season::CHAMPION_LOT))
        return isOut ? PBLState::WAIT_MATCH : PBLState::WAIT_DRAW;
    if (season == season::APPLY_ING_A) return PBLState::START_APPLY;
    if (season == season::GROUP_LIST_WILL_SHOW || season == season::GROUP_LIST_WAITING || legion == own::PINNACLE_SIGN_UP)
        return PBLState::WAIT_APPLY_END;
    if (legion == own::APPLY_ED || legion == own::COMPETITION_LOTED) return PBLState::WAIT_MATCH;
    if (legion == own::PINNACLE_GROUP_AREA_OK && season == season::WAIT_APPLY_NEXT) return PBLState::WAIT_MATCH;
    if (legion == own::PINNACLE_WAIT_GROUP_AREA || legion == own::PINNACLE_GROUP_AREA_OK || season == season::CHAMPION_LOT)
        return PBLState::START_DRAW;
    switch (legion) {
        case own::NOT_MATCH:
            return PBLState::EMPTY;
        case own::PREPARE:
            return PBLState::PREPARE;
        case own::RUNNING:
            return PBLState::ENTER;
        case own::FINISH:
            return isBeforeFinals ? PBLState::WAIT_DRAW : PBLState::WAIT_MATCH;
        default:
            return PBLState::READ_APPLY;
    }
}

void alliancePBLMainNode::showSeason() {
    constexpr int out = gPinnacleGroupDef::GROUP_C;
    const bool isOut = ownlegion_->pinnacleCompetitionGroup == out || ownlegion_->pinnacleBreakoutGroup == out;
    switch (change2state(legionState_, seasonState_, pinnacleLeague().curMatchType(), isOut)) {
        case PBLState::READ_APPLY:
        case PBLState::EMPTY:
            return initWaitApply();
        case PBLState::START_APPLY:
        case PBLState::WAIT_APPLY_END:
            return initStarApply();
        case PBLState::WAIT_MATCH:
            return initWaitMatch();
        case PBLState::WAIT_DRAW:
        case PBLState::START_DRAW:
            return initStarDraw();
        case PBLState::PREPARE:
        case PBLState::ENTER:
            return awaitOpponent();
    }
}

// --- The steps

/// Also who is in none of his alliance's legions.
bool alliancePBLMainNode::lacksLegion() const { return leagueHubPanel::lacksLegion() || !ownlegion_; }

void alliancePBLMainNode::showCreate() {
    leagueHubPanel::showCreate();
    panel_.setVisible(true);
}

void alliancePBLMainNode::showStep(std::string_view head) {
    leagueHubPanel::showStep(head);
    updatePoint();
}

void alliancePBLMainNode::updatePoint() {
    points_.setVisible(true);
    child<engine::Text>("Text_points").setText(i18n("pyramid_text_115") + ": " + formatnumberthousands(pinnacleLeague().pblPoint()));
    VeskDToCenter(points_, 50, VeskDFIsRA());
}

/// For the next round of the regular season.
void alliancePBLMainNode::showWaiting() {
    leagueHubPanel::showWaiting();
    if (pinnacleLeague().pinnacleSeasonState() == season::WAIT_OPEN)
        second_.setText(i18n("pyramid_text_16", {{"num", pinnacleLeague().peakSeasonNo()}}));
}

void alliancePBLMainNode::initWaitApply() {
    const bool hasNoFoe = legionState_ == own::NOT_MATCH;
    empty_.setVisible(hasNoFoe);
    second_.setVisible(!hasNoFoe);
    second_.setText(i18n("pyramid_text_11"));
    showStep(hasNoFoe ? "pyramid_text_nextStage" : "pyramid_text_103");
}

void alliancePBLMainNode::initStarApply() {
    const bool awaitsLists = seasonState_ == season::GROUP_LIST_WILL_SHOW || seasonState_ == season::GROUP_LIST_WAITING ||
                             seasonState_ == season::WAIT_AREA_SELECT || waitsForNextRound();
    if (!awaitsLists) return showSignUp();
    const bool hasSignedUp = legionState_ == own::APPLY_ED;
    if (hasSignedUp) showBattleTime();
    showStep(hasSignedUp && waitsForNextRound() ? "pyramid_text_105" : "pyramid_text_50");
}

/// Until the next draw of opponents nobody knows when it fights again.
void alliancePBLMainNode::initWaitMatch() {
    const bool hasBattle = ownlegion_->number > 0;
    if (hasBattle) showBattleTime();
    showStep(hasBattle ? "pyramid_text_105" : "pyramid_text_nextStage");
}

void alliancePBLMainNode::initStarDraw() {
    third_.setVisible(true);
    third_.setText(i18n("pyramid_text_20"));
    apply_.setVisible(true);
    showStep(legionState_ == own::FINISH ? "pyramid_text_116" : "pyramid_text_118");
}

void alliancePBLMainNode::changeBg(bool isEnter) {
    leagueHubPanel::changeBg(isEnter);
    child("Image_shade").setVisible(!isEnter);  // what stood on it has moved
    fitToScreen();
}

/// On low screens the emblem stands on the board, and a battle's higher one, which has no emblem, keeps below the buttons beside it.
void alliancePBLMainNode::fitToScreen() {
    constexpr float above = 940, onTheBoard = 702, raised = 190, lower = 100;
    const bool isHigh = isHighScreen(), isBattle = !child("Image_shade").visible();
    const auto place = [this](const char* part, float y) { child(part).setPosition({child(part).position().x, y}); };
    place("CCS_alliancePBLBigIconNode_pbl", isHigh ? above : onTheBoard);
    child("CCS_alliancePBLBigIconNode_pbl").setVisible(isHigh || !isBattle);
    const float lowered = isHigh || !isBattle ? 0 : lower;
    place("Node_raised", (isBattle ? raised : 0) - lowered);
    place("Node_enter", -lowered);
}

void alliancePBLMainNode::tick() {
    if (count_.visible()) activity_time_.setTime(pinnacleLeague().getLeftTime(seasonState_).value_or(-1));
    leagueHubPanel::tick();
}
