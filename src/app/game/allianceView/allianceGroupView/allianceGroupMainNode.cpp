/*
 * Shows where the player's legion stands in the regular season and switches the display as
 * messages arrive. redraw() hides the parts, copies the state from the league controller and hands
 * over to one show method, which turns on what it needs. A legion that is preparing or fighting
 * takes one more step: awaitOpponent() sends a request, and showOpponent() fills the panel when
 * the answer comes. One timer, started by the first state that needs it, keeps the times current
 * through tick().
 */
#include "app/game/allianceView/allianceGroupView/allianceGroupMainNode.h"

#include "app/common/core/calendar.h"
#include "app/common/helpers/dialogs.h"
#include "app/common/helpers/loading.h"
#include "app/common/helpers/panels.h"
#include "app/common/helpers/press.h"
#include "app/common/helpers/sound.h"
#include "app/common/helpers/timers.h"
#include "app/common/nodes/arrange.h"
#include "app/common/nodes/mirroring.h"
#include "app/common/text/format.h"
#include "app/common/text/i18n.h"
#include "app/common/text/richText.h"
#include "app/constdef/lordDef.h"
#include "app/constdef/pyramidWarDef.h"
#include "app/game/allianceView/allianceFlag.h"
#include "app/game/allianceView/allianceGroupView/allianceGroupCreateView.h"
#include "app/game/allianceView/allianceManners.h"
#include "app/game/buildView/pyramidBattleView/leagueCountdown.h"
#include "app/game/buildView/pyramidBattleView/leagueEntry.h"
#include "app/game/viewClass.h"
#include "app/records/alliance.h"
#include "app/records/territory.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/league/rankingsCtrl.h"

REGISTER_VIEW(allianceGroupMainNode)

using namespace gRegularSeasonAllianceState;

static pyramidWarCtrl& regularLeague() { return VeskDGetCtrl<pyramidWarCtrl>(); }

allianceGroupMainNode::allianceGroupMainNode(engine::Body body) : baseView(std::move(body)) {
    node().setAnchor({0.5f, 0});
    leagueEntry::makeLink(child<engine::Text>("Text_opponents"), "pyramid_btn_04", [] { VeskDOpenPanel("allianceGroupMatchView"); });
    leagueEntry::makeLink(pinnacle_, "common_text_1720", leagueEntry::showRules);
    onPress(found_, [] {
        const auto box = engine::create<allianceGroupCreateView>();
        box->initCreate();
        box->show();
    });
    onPress(apply_, leagueEntry::chooseTime);
    onPress(fight_, [this] { leagueEntry::enter(*this); });
    redraw();
}

void allianceGroupMainNode::onMessageListener() {
    // Resetting asked_ before the redraw lets awaitOpponent() send requests again for the new
    // state.
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(this, [this](auto&) { asked_ = 0, redraw(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE>(this, [this](auto&) { asked_ = 0, redraw(); });
    VeskDAddMessage<MESSAGE_RANKINGS_SUCCESS>(this, [this](auto& news) {
        if (news.kind == lordRankingsDef::allianceLegionPower) showRank(news.rank);
    });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK>(this, [this](auto& answer) { showOpponent(answer); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLEFAIL>(this, [this](auto&) { VeskDCloseLoading(&node()); });
    // showCreate() works out anew whether the button can be used. The legions are still those
    // copied by the last redraw() or showOpponent(), while membership of an alliance is looked up
    // afresh.
    const auto check = [this] {
        if (hasNoLegion()) showCreate();
    };
    VeskDAddMessage<MESSAGE_ALLIACNE_CREATE_SUCCESS>(this, [check](auto&) { check(); });
    VeskDAddMessage<MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE>(this, [check](auto&) { check(); });
}

// This is about the whole list, not the player's own legion. With legions in the list but none of
// his own, it is false, own_ is empty and legionState_ is NOT_APPLY.
bool allianceGroupMainNode::hasNoLegion() const { return !VeskDGetCtrl<allianceMgr>().hasJoinAlliance() || legions_.empty(); }

void allianceGroupMainNode::redraw() {
    // Hiding comes first because the show methods don't clear what another one left on. note_,
    // apply_ and fight_ aren't in this list; the methods that use them set them either way.
    for (engine::Node* part : std::initializer_list<engine::Node*>{&panel_, &create_, &count_, &rank_, &enter_, &season_, &choice_,
                                                                   &battle_, &members_, &empty_, &pinnacle_})
        part->setVisible(false);
    seasonState_ = regularLeague().regularSeasonState();
    legions_ = regularLeague().getLegionInfoList();
    own_ = regularLeague().getOwnLegion();
    legionState_ = own_ ? own_->regularSeasonAllianceState : NOT_APPLY;

    if (hasNoLegion()) return showCreate();
    // A free legion follows the season: one in FINISH is led to sign up during APPLY_ING. The
    // other legion states decide by themselves. If the legion is free and the season is in neither
    // of the two states below, no branch applies and the parts stay hidden.
    const bool isFree = legionState_ == NOT_APPLY || legionState_ == gRegularSeasonAllianceState::FINISH;
    if (isFree && seasonState_ == gRegularSeasonState::WAIT_APPLY_NEXT) showWaiting();
    else if (isFree && seasonState_ == gRegularSeasonState::APPLY_ING) showSignUp();
    else if (legionState_ == APPLY_ED) showSignUp();
    else if (legionState_ == NOT_MATCH) showWaiting();
    else if (legionState_ == PREPARE || legionState_ == RUNNING) awaitOpponent();
}

void allianceGroupMainNode::showCreate() {
    create_.setVisible(true);
    // Someone without an alliance or below rank 2 still sees this part, but with the button off.
    // The remaining number of legions is checked last, once the other conditions hold.
    const bool mayFound = VeskDGetCtrl<allianceMgr>().hasJoinAlliance() && regularLeague().getGroupManagerRank() >= 2;
    allianceManners::setUsable(found_, mayFound && regularLeague().checkLeftLegionNum());
}

void allianceGroupMainNode::showMembers() {
    members_.setVisible(own_.has_value());
    if (own_) members_.setText(i18n("common_text_3408", {{"cur", own_->memberList.size()}, {"max", ALLIANCE_GROUP_MEMBER_MAX}}));
}

void allianceGroupMainNode::showWaiting() {
    constexpr int64_t announcedAhead = 604800;
    for (engine::Node* part : std::initializer_list<engine::Node*>{&panel_, &count_, &rank_, &season_}) part->setVisible(true);
    showMembers();
    note_.setVisible(false);
    apply_.setVisible(false);
    head_.setText(i18n("pyramid_text_103"));
    season_.setText(i18n("pyramid_text_11"));
    empty_.setVisible(legionState_ == NOT_MATCH);
    empty_.setText(i18n("common_text_3320"));
    // The result comes through MESSAGE_RANKINGS_SUCCESS, where showRank() writes the text.
    VeskDGetCtrl<rankingsCtrl>().getRankings(lordRankingsDef::allianceLegionPower);
    const int pinnacle = regularLeague().pinnacleSeasonState();
    const int64_t left = regularLeague().getLeftTime(pinnacle).value_or(0);
    // The bound equals seven days in seconds: with 604800 left the link appears, with 604801 it
    // doesn't. A missing time has become 0 and keeps it hidden.
    if (pinnacle == gPinnacleSeasonState::WAIT_OPEN && left > 0 && left <= announcedAhead) {
        season_.setText(i18n("pyramid_text_16", {{"num", regularLeague().peakSeasonNo()}}));
        pinnacle_.setVisible(true);
    }
    startTimer();
}

void allianceGroupMainNode::showSignUp() {
    for (engine::Node* part : std::initializer_list<engine::Node*>{&panel_, &count_, &choice_}) part->setVisible(true);
    showMembers();
    note_.setVisible(false);
    apply_.setVisible(true);
    head_.setText(i18n("pyramid_text_106"));
    choice_.setText(i18n("pyramid_text_14"));
    // own_ needs no check in this block, because without it legionState_ would be NOT_APPLY.
    if (legionState_ == APPLY_ED) {
        // The season has moved on to waiting while the legion is still signed up. The heading then
        // changes and the button goes; before that, the button is there for a group rank above 0.
        const bool isOver = seasonState_ == gRegularSeasonState::WAIT_APPLY_NEXT;
        note_.setVisible(true);
        note_.setText(i18n("pyramid_text_15") + " " + pyramidWarltCtrl::getWeedTimeStr(own_->number, !isOver));
        if (isOver) head_.setText(i18n("pyramid_text_105"));
        apply_.setVisible(!isOver && regularLeague().getGroupManagerRank() > 0);
    }
    startTimer();
}

/// Asked once for each change: an answer that lacks the own legion isn't asked for again and again.
void allianceGroupMainNode::awaitOpponent() {
    constexpr int most = 2;
    raise();
    // After a change, calls that find 0 or 1 send a request and a call that finds 2 doesn't. This
    // ends the circle in which an answer without the own legion goes through redraw() and back
    // here.
    if (asked_++ < most) regularLeague().regularSeasonGetMatchAllianceInfoReq();
    startTimer();
}

/// Whoever asked.
void allianceGroupMainNode::showOpponent(const MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK& answer) {
    raise();
    // The state may have moved on since the request, so all four copies are renewed before the
    // answer is judged by them.
    own_ = regularLeague().getOwnLegion();
    legions_ = regularLeague().getLegionInfoList();
    seasonState_ = regularLeague().regularSeasonState();
    legionState_ = own_ ? own_->regularSeasonAllianceState : NOT_APPLY;
    const bool fights = legionState_ == PREPARE || legionState_ == RUNNING;
    // The answer is keyed by the id of the own legion and holds its opponent. Without an own
    // legion the end iterator takes the place of a search, so the check below covers both cases.
    const auto foe = own_ ? answer.info.find(own_->legionId) : answer.info.end();
    if (!fights || foe == answer.info.end()) return redraw();

    for (engine::Node* part : std::initializer_list<engine::Node*>{&panel_, &enter_, &battle_}) part->setVisible(true);
    showMembers();
    fight_.setVisible(legionState_ == RUNNING);
    const LegionOpponent& legion = foe->second;
    child<engine::Text>("Text_foe").setText(leagueEntry::nameOfLegion(legion.abbr, legion.legionName, legion.kid));
    child<engine::Text>("Text_foeMember").setText(i18n("common_text_3408", {{"cur", legion.curmem}, {"max", legion.totalmem}}));
    allianceDesRead::getFlagWithParticle(legion.flag, child("Node_flag"));
    startTimer();
}

void allianceGroupMainNode::showRank(const LegionRanking& ranking) {
    auto& text = child<engine::Text>("Text_rank");
    // A league of 3 is shown as that number; 0 or less puts a text in the number's place.
    if (!own_) text.setText(i18n("pyramid_text_12"));
    else if (ranking.league > 0) text.setText(i18n("pyramid_text_13", {{"num", ranking.league}}));
    else text.setText(i18n("pyramid_text_13", {{"num", i18n("rides_btn_01")}}));
    // Centring follows the text, whose width has just changed.
    VeskDToCenter(rank_, 10, VeskDFIsRA());
}

/// Makes room for the opponent; it stays so.
void allianceGroupMainNode::raise() {
    constexpr float higher = 190;
    // The exchange yields the former value, so the shift is added once: a panel at y 100 goes to
    // 290 and stays there on later calls.
    if (std::exchange(isRaised_, true)) return;
    panel_.setPosition({panel_.position().x, panel_.position().y + higher});
    ground_.setSize({ground_.size().w, ground_.size().h + higher});
}

// --- Time

void allianceGroupMainNode::startTimer() {
    // Later calls find ticks_ set and add no second timer. The direct tick() below shows the right
    // time at once instead of after the first interval.
    if (!std::exchange(ticks_, true)) VeskdCreateTimer(id(), [this](float) { tick(); });
    tick();
}

// Callers must make sure that own_ is set. A start of 1000 and a length of 600 leave 100 at time
// 1500, and the result turns negative after 1600. A state without a queue entry gives 0.
int64_t allianceGroupMainNode::secondsLeftOf(int state) const {
    const auto entry = own_->queue.find(state);
    return entry == own_->queue.end() ? 0 : entry->second.starttime + entry->second.totaltime - serviceFunctions::systemTime();
}

void allianceGroupMainNode::tick() {
    // The clock may be set twice in one tick, and the later value stands: the season's time goes
    // in first, then the pinnacle link's or the legion's own sign-up time replaces it. A visible
    // pinnacle link goes before the other two cases.
    if (count_.visible())
        if (const auto left = regularLeague().getLeftTime(seasonState_)) clock_.setTime(*left);
    if (pinnacle_.visible()) {
        clock_.setTime(regularLeague().getLeftTime(gPinnacleSeasonState::WAIT_OPEN).value_or(-1));
    } else if (battle_.visible() && own_) {
        const std::string time = VeskDConvertSecondToString(double(secondsLeftOf(legionState_)));
        battle_.setText(i18n(legionState_ == PREPARE ? "common_text_3308" : "common_text_3309", {{"time", time}}));
    } else if (own_ && legionState_ == APPLY_ED && seasonState_ == gRegularSeasonState::WAIT_APPLY_NEXT && own_->queue.contains(APPLY_ED)) {
        clock_.setTime(secondsLeftOf(APPLY_ED));
    }
}
