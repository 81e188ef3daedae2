/*
 * Shows the step of the league at which the player's legion stands. initView hides the parts of
 * the earlier step, copies the states of season and legion into members, and picks the pinnacle or
 * the regular season; showSeason or initRegularView then chooses one step method, which turns its
 * parts on. groupType_ and seasonState_ hold values of whichever season isRegular_ names, so they
 * are compared through isLegionState or after that choice. The battle step needs an answer from
 * the server, which initOpponent draws. One timer keeps the countdowns running, and messages about
 * changes start again from initView.
 */
#include "app/game/buildView/pyramidBattleView/alliancePBLView/alliancePBLMainNode.h"

#include "app/common/core/calendar.h"
#include "app/common/helpers/activities/pyramidClientModule.h"
#include "app/common/helpers/loading.h"
#include "app/common/helpers/panels.h"
#include "app/common/helpers/press.h"
#include "app/common/helpers/timers.h"
#include "app/common/nodes/arrange.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/constdef/lordDef.h"
#include "app/constdef/pyramidWarDef.h"
#include "app/game/allianceView/allianceFlag.h"
#include "app/game/allianceView/allianceGroupView/allianceGroupCreateView.h"
#include "app/game/allianceView/allianceManners.h"
#include "app/game/buildView/pyramidBattleView/alliancePBLView/alliancePBLBigIconNode.h"
#include "app/game/buildView/pyramidBattleView/leagueCountdown.h"
#include "app/game/buildView/pyramidBattleView/leagueEntry.h"
#include "app/game/viewClass.h"
#include "app/records/alliance.h"
#include "app/records/territory.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/league/rankingsCtrl.h"

REGISTER_VIEW(alliancePBLMainNode)

using PBLState = alliancePBLMainNode::PBLState;
namespace own = gPinnacleSeasonAllianceState;
namespace ownRegular = gRegularSeasonAllianceState;
namespace season = gPinnacleSeasonState;

static pyramidWarCtrl& pinnacleLeague() { return VeskDGetCtrl<pyramidWarCtrl>(); }

alliancePBLMainNode::alliancePBLMainNode(engine::Body body)
    : baseView(std::move(body)), activity_time_(widget<leagueCountdown>("CCS_leagueCountdown_time")) {
    node().setAnchor({0.5f, 0});
    widget<alliancePBLBigIconNode>("CCS_alliancePBLBigIconNode_pbl");
    leagueEntry::makeLink(child<engine::Text>("Text_opponents"), "pyramid_btn_04", [] { VeskDOpenPanel("allianceGroupMatchView"); });
    leagueEntry::makeLink(pinnacle_, "pyramid_btn_05", pyramidClientModule::popPBLView);
    onPress(found_, [] {
        const auto box = engine::create<allianceGroupCreateView>();
        box->initCreate();
        box->show();
    });
    onPress(apply_, [this] { btnApplyClick(); });
    onPress(fight_, [this] { leagueEntry::enter(*this); });
    onPress(explain_, [] { VeskDOpenPanel("alliancePBLPointInfoView"); });
    // Comes last, when the handlers are in place. If the legion is already fighting, this first
    // drawing also sends the request for its opponent.
    initView();
}

void alliancePBLMainNode::onMessageListener() {
    const auto redraw = [this] {
        // A real change allows new requests for the opponent. initView leaves the count alone,
        // because initOpponent also calls it to try again.
        asked_ = 0;
        initView();
    };
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(this, [redraw](auto&) { redraw(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE>(this, [redraw](auto&) { redraw(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLEFAIL>(this, [this](auto&) { VeskDCloseLoading(&node()); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK>(this, [this](auto& answer) {
        // Zero means that nothing was requested since the last change, so a late answer can't draw
        // a battle over another step.
        if (asked_) initOpponent(answer);
    });
    VeskDAddMessage<MESSAGE_ALLIACNE_CREATE_SUCCESS>(this, [this](auto&) { initGroupCreate(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE>(this, [this](auto&) { initGroupCreate(); });
}

// --- Which step it is

void alliancePBLMainNode::initView() {
    hiddleAll();
    // Puts the layout back before a step is chosen; the battle step raises it again.
    changeBg(false);
    seasonState_ = pinnacleLeague().pinnacleSeasonState();
    legionList_ = pinnacleLeague().getLegionInfoList();
    ownlegion_ = pinnacleLeague().getOwnLegion();
    groupType_ = ownlegion_ ? ownlegion_->pinnacleSeasonAllianceState : own::NOT_APPLY;
    // The steps further on read ownlegion_ without testing it, so a player without an alliance or
    // a legion has to leave here.
    if (!VeskDGetCtrl<allianceMgr>().hasJoinAlliance() || legionList_.empty() || !ownlegion_) return initGroupCreate();

    const int type = ownlegion_->battleSeasonType;
    const bool isAnnounced = seasonState_ == season::APPLY_ING_A || seasonState_ == season::WAIT_OPEN;
    // Regular steps are shown in three cases: the legion plays the regular season, it is in no
    // season and the pinnacle season isn't announced, or the pinnacle season is over for both. A
    // legion of type NONE during APPLY_ING_A meets none of them and sees the pinnacle sign-up.
    isRegular_ = type == gSeasonType::REGULAR_SEASON || (type == gSeasonType::NONE && !isAnnounced) ||
                 (seasonState_ == season::FINISH && groupType_ == own::FINISH);
    if (isRegular_) initRegularView();
    else showSeason();
}

void alliancePBLMainNode::hiddleAll() {
    for (engine::Node* part : std::initializer_list<engine::Node*>{&create_, &panel_, &count_, &enter_, &points_, &second_, &third_,
                                                                   &battle_, &members_, &empty_, &signUp_, &apply_})
        part->setVisible(false);
    // Steps that want the legion's own countdown set this again, before the time is drawn.
    countsForLegion_ = false;
}

/// Also when one was founded meanwhile, or the science for another place is there.
void alliancePBLMainNode::initGroupCreate() {
    const bool isMember = VeskDGetCtrl<allianceMgr>().hasJoinAlliance();
    // Messages call this at any step, and without the check the founding panel would appear over
    // that of an existing legion. It judges by the copies that the last initView took.
    if (isMember && !legionList_.empty() && ownlegion_) return;
    create_.setVisible(true);
    panel_.setVisible(true);
    // Founding takes membership, a rank of at least 2 and a place left for another legion; with
    // rank 1 the button isn't usable.
    allianceManners::setUsable(found_, isMember && pinnacleLeague().getGroupManagerRank() >= 2 && pinnacleLeague().checkLeftLegionNum());
}

PBLState alliancePBLMainNode::change2state(int legion, int season, int match, bool isOut) {
    // The rules below are tried from the top and the first match wins, so their order is part of
    // the result.
    const bool isFinals = match == gPinnacleMatchType::BREAKOUT_MATCH || match == gPinnacleMatchType::CHAMPION_MATCH;
    // The parameter named season doesn't hide the namespace: before "::" the language looks up
    // only namespaces, types and templates whose specializations are types.
    const bool isBeforeFinals = season == season::WAIT_LOT || season == season::SYSTEM_LOT;
    // Has to come first. A finished legion in a breakout match during WAIT_LOT gets WAIT_DRAW, or
    // WAIT_MATCH when it is out; further down isOut is no longer looked at, and CHAMPION_LOT would
    // give START_DRAW.
    if (legion == own::FINISH && isFinals && (isBeforeFinals || season == season::CHAMPION_LOT))
        return isOut ? PBLState::WAIT_MATCH : PBLState::WAIT_DRAW;
    // Overrides the legion's own state, so one that has signed up lands here too; initStarApply
    // tells the two apart.
    if (season == season::APPLY_ING_A) return PBLState::START_APPLY;
    if (season == season::GROUP_LIST_WILL_SHOW || season == season::GROUP_LIST_WAITING || legion == own::PINNACLE_SIGN_UP)
        return PBLState::WAIT_APPLY_END;
    if (legion == own::APPLY_ED || legion == own::COMPETITION_LOTED) return PBLState::WAIT_MATCH;
    // Must precede the next rule, which sends PINNACLE_GROUP_AREA_OK to the draw in the other
    // seasons that get this far.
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
            // CHAMPION_LOT has been dealt with above, so what is left is a lot before the finals
            // or a plain wait.
            return isBeforeFinals ? PBLState::WAIT_DRAW : PBLState::WAIT_MATCH;
        default:
            return PBLState::READ_APPLY;
    }
}

void alliancePBLMainNode::showSeason() {
    constexpr int out = gPinnacleGroupDef::GROUP_C;
    // Group C in either round is enough to be out.
    const bool isOut = ownlegion_->pinnacleCompetitionGroup == out || ownlegion_->pinnacleBreakoutGroup == out;
    // Nine states share five steps; the step methods look at groupType_ and seasonState_ again for
    // the finer differences.
    switch (change2state(groupType_, seasonState_, pinnacleLeague().curMatchType(), isOut)) {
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
            return initInWar();
    }
}

void alliancePBLMainNode::initRegularView() {
    // Replaces the pinnacle values that initView stored. isRegular_ is already true, so the
    // helpers below compare these with the regular constants.
    seasonState_ = pinnacleLeague().regularSeasonState();
    groupType_ = ownlegion_->regularSeasonAllianceState;
    const bool isFree = groupType_ == ownRegular::NOT_APPLY || groupType_ == ownRegular::FINISH;
    // If no branch fits, the parts that hiddleAll hid stay hidden.
    if (isFighting()) initInWar();
    else if (groupType_ == ownRegular::APPLY_ED || (isFree && seasonState_ == gRegularSeasonState::APPLY_ING)) initStarApply();
    else if (groupType_ == ownRegular::NOT_MATCH || (isFree && waitsForNextRound())) initWaitApply();
}

bool alliancePBLMainNode::isFighting() const {
    // Both seasons count preparation as fighting, so the opponent can be shown before the battle
    // can be entered.
    return isLegionState(own::PREPARE, ownRegular::PREPARE) || isLegionState(own::RUNNING, ownRegular::RUNNING);
}
bool alliancePBLMainNode::waitsForNextRound() const {
    return seasonState_ == (isRegular_ ? gRegularSeasonState::WAIT_APPLY_NEXT : season::WAIT_APPLY_NEXT);
}

// --- The steps

void alliancePBLMainNode::showState(std::string_view head) {
    panel_.setVisible(true);
    // Must be visible before startTimer, because openTimeUp skips the season's countdown while it
    // is hidden. For the same reason a step sets countsForLegion_ before it calls showState.
    count_.setVisible(true);
    head_.setText(i18n(head));
    showMembers();
    startTimer();
    updatePoint();
}

void alliancePBLMainNode::initWaitApply() {
    const bool hasNoFoe = isLegionState(own::NOT_MATCH, ownRegular::NOT_MATCH);
    // seasonState_ holds the regular season's state here, so the pinnacle's is asked for
    // separately.
    const bool isNext = isRegular_ && pinnacleLeague().pinnacleSeasonState() == season::WAIT_OPEN;
    empty_.setVisible(hasNoFoe);
    // A pinnacle legion without an opponent sees just empty_; in the regular season both texts can
    // stand together.
    second_.setVisible(isRegular_ || !hasNoFoe);
    second_.setText(isNext ? i18n("pyramid_text_16", {{"num", pinnacleLeague().peakSeasonNo()}}) : i18n("pyramid_text_11"));
    if (isRegular_) VeskDGetCtrl<rankingsCtrl>().getRankings(lordRankingsDef::allianceLegionPower);
    showState("pyramid_text_103");
}

void alliancePBLMainNode::initStarApply() {
    const bool hasSignedUp = isLegionState(own::APPLY_ED, ownRegular::APPLY_ED);
    // Applies to the pinnacle season alone: sign-up is closed and the lists are awaited, so the
    // hint and the button go.
    const bool awaitsLists = !isRegular_ && (seasonState_ == season::GROUP_LIST_WILL_SHOW || seasonState_ == season::GROUP_LIST_WAITING ||
                                             seasonState_ == season::WAIT_AREA_SELECT || waitsForNextRound());
    const bool isOver = hasSignedUp && waitsForNextRound();
    third_.setVisible(!awaitsLists);
    third_.setText(i18n("pyramid_text_14"));
    // A legion that hasn't signed up gets the button whatever the player's rank. Once it has, rank
    // 0 loses the button and rank 1 keeps it, until the round is over.
    apply_.setVisible(!awaitsLists && !isOver && (!hasSignedUp || pinnacleLeague().getGroupManagerRank() > 0));
    if (hasSignedUp) showBattleTime();
    // isOver is asked first because a signed-up pinnacle legion in WAIT_APPLY_NEXT meets both
    // conditions.
    showState(isOver ? "pyramid_text_105" : awaitsLists ? "pyramid_text_50" : "pyramid_text_106");
}

void alliancePBLMainNode::initWaitMatch() {
    if (ownlegion_->number > 0) showBattleTime();
    // Set here as well, since showBattleTime is skipped when the legion's number is 0.
    countsForLegion_ = true;
    showState("pyramid_text_105");
}

void alliancePBLMainNode::initStarDraw() {
    third_.setVisible(true);
    third_.setText(i18n("pyramid_text_20"));
    // This step is reached from showSeason alone, so a press opens the pinnacle view and not the
    // choice of a time.
    apply_.setVisible(true);
    showState(groupType_ == own::FINISH ? "pyramid_text_116" : "pyramid_text_118");
}

/// When the legion fights.
void alliancePBLMainNode::showBattleTime() {
    const std::string time = isRegular_ ? pyramidWarltCtrl::getWeedTimeStr(ownlegion_->number, !waitsForNextRound())
                                        : pyramidWarltCtrl::getWeedTimeStrByData(*ownlegion_);
    signUp_.setVisible(true);
    // Without a known time the label is emptied, so that its heading doesn't stand alone.
    signUp_.setText(time.empty() ? "" : i18n("pyramid_text_15") + " " + time);
    // In the regular season the season's countdown stays until the wait for the next round; in the
    // pinnacle season a signed-up legion's own replaces it.
    countsForLegion_ = !isRegular_;
}

void alliancePBLMainNode::showMembers() {
    members_.setVisible(ownlegion_.has_value());
    if (ownlegion_)
        members_.setText(i18n("common_text_3408", {{"cur", ownlegion_->memberList.size()}, {"max", ALLIANCE_GROUP_MEMBER_MAX}}));
}

void alliancePBLMainNode::updatePoint() {
    points_.setVisible(true);
    child<engine::Text>("Text_points").setText(i18n("pyramid_text_115") + ": " + formatnumberthousands(pinnacleLeague().pblPoint()));
    // Centred after the text is set, because the number changes its width.
    VeskDToCenter(points_, 50);
}

// --- The battle

/// Asks for the opponent, and once more when the answer lacks it.
void alliancePBLMainNode::initInWar() {
    constexpr int most = 2;
    changeBg(true);
    // asked_ goes 0, 1, 2: the first two calls send a request and the third doesn't. An answer
    // without the opponent leads through initView back here, so without the limit the requests
    // would go round endlessly.
    if (asked_++ < most) pinnacleLeague().regularSeasonGetMatchAllianceInfoReq();
    startTimer();
}

void alliancePBLMainNode::initOpponent(const MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK& answer) {
    const auto foe = ownlegion_ ? answer.info.find(ownlegion_->legionId) : answer.info.end();
    // The order matters: foe is compared with end() before it is read. If the battle is over, the
    // legion is missing or a pinnacle legion got another season's opponent, the view is drawn
    // anew, which may ask once more.
    if (!isFighting() || foe == answer.info.end() || (!isRegular_ && foe->second.style != gSeasonType::PINNACLE_SEASON)) return initView();
    for (engine::Node* part : std::initializer_list<engine::Node*>{&panel_, &enter_, &battle_}) part->setVisible(true);
    showMembers();
    countsForLegion_ = true;
    // During preparation the opponent is visible but the button to enter isn't.
    fight_.setVisible(isLegionState(own::RUNNING, ownRegular::RUNNING));
    const LegionOpponent& legion = foe->second;
    child<engine::Text>("Text_foe").setText(leagueEntry::nameOfLegion(legion.abbr, legion.legionName, legion.kid));
    child<engine::Text>("Text_foeMember").setText(i18n("common_text_3408", {{"cur", legion.curmem}, {"max", legion.totalmem}}));
    allianceDesRead::getFlagWithParticle(legion.flag, child("Node_flag"));
    // battle_ is visible now, so this fills in its time at once.
    startTimer();
}

/// Makes room for the opponent, or takes it back.
void alliancePBLMainNode::changeBg(bool isEnter) {
    // Positions are shifted relative to where they are, so a repeated call would add another 190.
    // exchange stores the new state and returns the old one; if they are equal, nothing moves.
    if (std::exchange(isRaised_, isEnter) == isEnter) return;
    const float higher = isEnter ? 190 : -190;
    const auto move = [](engine::Node& part, float by) { part.setPosition({part.position().x, part.position().y + by}); };
    for (engine::Node* part : std::initializer_list<engine::Node*>{&panel_, &points_, &explain_, &pinnacle_}) move(*part, higher);
    // The shades go the opposite way by the same amount: when the panel's y goes from 300 to 490,
    // theirs drops by 190, and leaving the battle reverses both.
    for (const char* shade : {"Image_shade_1", "Image_shade_2"}) move(child(shade), -higher);
    child("Image_shade_1").setVisible(!isEnter);  // what stood on it has moved
    engine::Node& dark = child("Image_dark");
    dark.setSize({dark.size().w, dark.size().h + higher});
}

// --- Time

void alliancePBLMainNode::startTimer() {
    // Each step calls this, but ticks_ is never cleared, so the node creates a single timer. The
    // direct call below spares the wait for its first tick.
    if (!std::exchange(ticks_, true)) VeskdCreateTimer(id(), [this](float) { openTimeUp(); });
    openTimeUp();
}

/// Of the state in which the legion is.
std::optional<int64_t> alliancePBLMainNode::legionSecondsLeft() const {
    if (!ownlegion_) return {};
    // The queue is keyed by the legion's state, and a state without an entry has no countdown.
    const auto span = ownlegion_->queue.find(groupType_);
    if (span == ownlegion_->queue.end()) return {};
    // Started at 1000 for 600 seconds, at 1300 there are 300 left. The result is negative once the
    // time has passed.
    return span->second.starttime + span->second.totaltime - serviceFunctions::systemTime();
}

void alliancePBLMainNode::openTimeUp() {
    // The season's time is set first, and the legion's may replace it below. -1 stands for a
    // season without a known time.
    if (count_.visible()) activity_time_.setTime(pinnacleLeague().getLeftTime(seasonState_).value_or(-1));
    const auto left = legionSecondsLeft();
    const bool hasSignedUp = isLegionState(own::APPLY_ED, ownRegular::APPLY_ED);
    if (battle_.visible()) {
        const char* words = isLegionState(own::PREPARE, ownRegular::PREPARE) ? "common_text_3308" : "common_text_3309";
        battle_.setText(i18n(words, {{"time", VeskDConvertSecondToString(double(left.value_or(0)))}}));
    } else if (hasSignedUp && (countsForLegion_ || (left && waitsForNextRound()))) {
        // A legion signed up for the regular season keeps the season's time during APPLY_ING; in
        // WAIT_APPLY_NEXT its own takes over, provided it has one.
        activity_time_.setTime(left.value_or(0));
    }
}

void alliancePBLMainNode::btnApplyClick() {
    // A regular sign-up means choosing a battle time; for the pinnacle season the press opens that
    // league's view.
    if (isRegular_) leagueEntry::chooseTime();
    else pyramidClientModule::popPBLView();
}
