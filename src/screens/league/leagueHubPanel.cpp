#include "screens/league/leagueHubPanel.h"

#include "base/calendar.h"
#include "base/constants/lordDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/records/alliance.h"
#include "base/records/territory.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/leagueCountdown.h"
#include "screens/league/leagueEntry.h"
#include "screens/league/legions/allianceGroupCreateView.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "state/league/pyramidWarltCtrl.h"
#include "state/league/rankingsCtrl.h"
#include "ui/panels/loading.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/widgets/controls/entryButton.h"

namespace own = gPinnacleSeasonAllianceState;
namespace ownRegular = gRegularSeasonAllianceState;

static pyramidWarCtrl& leagueOfPanel() { return VeskDGetCtrl<pyramidWarCtrl>(); }

static std::string memberText(size_t count, int most) { return i18n("common_text_3408", {{"cur", count}, {"max", most}}); }

leagueHubPanel::leagueHubPanel(engine::Body body, const BattleRoom& room)
    : baseView(std::move(body)), activity_time_(widget<leagueCountdown>("CCS_leagueCountdown_time")), room_(room) {
    node().setAnchor({0.5f, 0});
    empty_.setText(i18n("common_text_3320"));
    for (engine::Text* line : {&ownMembers_, &third_}) leagueEntry::healByTap(*line);
    leagueEntry::showLink(child<engine::Text>("Text_opponents"), "pyramid_btn_04", [] { VeskDOpenPanel("allianceGroupMatchView"); });
    onPress(found_, [] {
        const auto box = engine::create<allianceGroupCreateView>();
        box->initCreate();
        box->show();
    });
    onPress(fight_, [this] { leagueEntry::enter(*this); });
}

void leagueHubPanel::onMessageListener() {
    const auto changed = [this] {
        asked_ = 0;
        redraw();
    };
    const auto checkCreate = [this] {
        if (lacksLegion()) showCreate();
    };
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE, MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE>(
        this, [changed](auto&) { changed(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK>(this, [this](auto& answer) { showOpponent(answer); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_ENTERBATTLEFAIL>(this, [this](auto&) { VeskDCloseLoading(&node()); });
    VeskDAddMessage<MESSAGE_ALLIACNE_CREATE_SUCCESS, MESSAGE_ALLIANCE_SCIENCE_POINT_UPDATE>(this, [checkCreate](auto&) { checkCreate(); });
}

void leagueHubPanel::hideSteps() {
    for (engine::Node* part : std::initializer_list<engine::Node*>{&create_, &panel_, &count_, &enter_, &second_, &third_, &signUp_,
                                                                   &battle_, &members_, &empty_, &apply_})
        part->setVisible(false);
    tellsOfSignUp_ = false;
    dark_.setSize({dark_.size().w, darkHeight_});
}

void leagueHubPanel::readState(bool isRegular) {
    const auto& league = leagueOfPanel();
    isRegular_ = isRegular;
    legionList_ = league.getLegionInfoList();
    ownlegion_ = league.getOwnLegion();
    seasonState_ = isRegular ? league.regularSeasonState() : league.pinnacleSeasonState();
    if (!ownlegion_) legionState_ = isRegular ? ownRegular::NOT_APPLY : own::NOT_APPLY;
    else legionState_ = isRegular ? ownlegion_->regularSeasonAllianceState : ownlegion_->pinnacleSeasonAllianceState;
}

bool leagueHubPanel::isFighting() const {
    return isLegionState(own::PREPARE, ownRegular::PREPARE) || isLegionState(own::RUNNING, ownRegular::RUNNING);
}
bool leagueHubPanel::waitsForNextRound() const {
    return seasonState_ == (isRegular_ ? gRegularSeasonState::WAIT_APPLY_NEXT : gPinnacleSeasonState::WAIT_APPLY_NEXT);
}

// --- The steps

bool leagueHubPanel::lacksLegion() const { return !VeskDGetCtrl<allianceMgr>().hasJoinAlliance() || legionList_.empty(); }

void leagueHubPanel::showCreate() {
    const bool mayFound = VeskDGetCtrl<allianceMgr>().hasJoinAlliance() && leagueOfPanel().getGroupManagerRank() == gLegionRights::LEADER;
    create_.setVisible(true);
    setUsable(found_, mayFound && leagueOfPanel().checkLeftLegionNum());
}

void leagueHubPanel::showRegularStep() {
    const bool isFree = legionState_ == ownRegular::NOT_APPLY || legionState_ == ownRegular::FINISH;
    if (isFighting()) awaitOpponent();
    else if (legionState_ == ownRegular::APPLY_ED || (isFree && seasonState_ == gRegularSeasonState::APPLY_ING)) showSignUp();
    else if (legionState_ == ownRegular::NOT_MATCH || (isFree && waitsForNextRound())) showWaiting();
    else if (leagueOfPanel().pinnacleSeasonState() == gPinnacleSeasonState::WAIT_OPEN) showWaiting();  // it comes next
    else showOver();
}

void leagueHubPanel::showOver() {
    panel_.setVisible(true);
    second_.setVisible(true);
    second_.setText(i18n("common_text_3310"));
}

void leagueHubPanel::showStep(std::string_view head) {
    panel_.setVisible(true);
    count_.setVisible(true);
    head_.setText(i18n(head));
    members_.setVisible(ownlegion_.has_value());
    if (ownlegion_) members_.setText(memberText(ownlegion_->memberList.size(), ALLIANCE_GROUP_MEMBER_MAX));
    startTimer();
}

void leagueHubPanel::showWaiting() {
    empty_.setVisible(isLegionState(own::NOT_MATCH, ownRegular::NOT_MATCH));
    second_.setVisible(true);
    second_.setText(i18n("pyramid_text_11"));
    VeskDGetCtrl<rankingsCtrl>().getRankings(lordRankingsDef::allianceLegionPower);
    showStep(leagueOfPanel().isLastRound(seasonState_) ? "pyramid_text_nextStage" : "pyramid_text_103");
}

/// Who signs legions up; once none is left that he may sign up, that his own one is.
std::string leagueHubPanel::signUpText() const {
    const bool isOver =
        isLegionState(own::APPLY_ED, ownRegular::APPLY_ED) && (waitsForNextRound() || !leagueEntry::hasLegionLeft(isRegular_));
    return isOver || legionState_ == own::PINNACLE_SIGN_UP ? i18n("pyramid_text_signedUp", {{"name", ownlegion_->legionName}})
                                                           : i18n("pyramid_text_14");
}

void leagueHubPanel::showSignUp() {
    const bool hasSignedUp = isLegionState(own::APPLY_ED, ownRegular::APPLY_ED), isOver = hasSignedUp && waitsForNextRound();
    tellsOfSignUp_ = true;
    third_.setVisible(true);
    third_.setText(signUpText());
    third_.setColour(colours::cream);  // it may have warned of wounded
    apply_.setVisible(!isOver && leagueEntry::hasLegionLeft(isRegular_));
    if (hasSignedUp) showBattleTime();
    showStep(isOver ? "pyramid_text_105" : "pyramid_text_106");
}

/// When the legion fights.
void leagueHubPanel::showBattleTime() {
    const std::string time = isRegular_ ? pyramidWarltCtrl::getWeedTimeStr(ownlegion_->number, !waitsForNextRound())
                                        : pyramidWarltCtrl::getWeedTimeStrByData(*ownlegion_);
    signUp_.setVisible(true);
    signUp_.setText(time.empty() ? "" : i18n("pyramid_text_15") + " " + time);
}

// --- The battle

/// The way into the battle doesn't wait for the opponent's name. That is asked for, and once more when the answer lacks it.
void leagueHubPanel::awaitOpponent() {
    constexpr int most = 2;
    changeBg(true);
    showBattle();
    if (asked_++ < most) VeskDAskForPage(child("Node_foe"), [] { leagueOfPanel().regularSeasonGetMatchAllianceInfoReq(); });
}

void leagueHubPanel::showBattle() {
    for (engine::Node* part : std::initializer_list<engine::Node*>{&panel_, &enter_, &battle_}) part->setVisible(true);
    fight_.setVisible(isLegionState(own::RUNNING, ownRegular::RUNNING));
    dark_.setSize({dark_.size().w, darkHeight_ + (fight_.visible() ? room_.all : room_.beforeEntry)});
    showEntry(fight_, "common_text_3318", leagueOfPanel().getReturnTime());
    startTimer();
}

void leagueHubPanel::showOpponent(const MESSAGE_SERVER_PYRAMIDBATTLE_OPPOINFOBACK& answer) {
    readState(isRegular_);
    const auto foe = ownlegion_ ? answer.info.find(ownlegion_->legionId) : answer.info.end();
    if (!isFighting() || foe == answer.info.end() || (!isRegular_ && foe->second.style != gSeasonType::PINNACLE_SEASON)) return redraw();
    const LegionOpponent& legion = foe->second;
    child<engine::Text>("Text_foe").setText(leagueEntry::nameOfLegion(legion.abbr, legion.legionName, legion.kid));
    child<engine::Text>("Text_foeMember").setText(memberText(size_t(legion.curmem), legion.totalmem));
    allianceDesRead::getFlagWithParticle(legion.flag, child("Node_flag"));
    showBattle();
}

void leagueHubPanel::changeBg(bool isEnter) {
    if (std::exchange(isRaised_, isEnter) == isEnter) return;
    engine::Node& raised = child("Node_raised");
    raised.setPosition({raised.position().x, raised.position().y + (isEnter ? room_.above : -room_.above)});
}

// --- Time

void leagueHubPanel::startTimer() {
    if (!std::exchange(ticks_, true)) VeskdCreateTimer(id(), [this](float) { tick(); });
    tick();
}

/// The seconds left of the state in which the legion is.
std::optional<int64_t> leagueHubPanel::legionSecondsLeft() const {
    if (!ownlegion_) return {};
    const auto span = ownlegion_->queue.find(legionState_);
    if (span == ownlegion_->queue.end()) return {};
    return span->second.ends() - serviceFunctions::systemTime();
}

/// Once his legion is signed up, in place of what matters less then.
void leagueHubPanel::warnOfWounded() {
    const bool isBarred = leagueEntry::hasWounded();
    const auto say = [=](engine::Text& line, const std::string& otherwise) {
        line.setMarkup(isBarred ? leagueEntry::woundedWarning() : engine::Markup(otherwise));
        line.setColour(isBarred ? colours::missing : colours::cream);
    };
    if (isFighting()) {
        say(ownMembers_, memberText(ownlegion_->memberList.size(), ALLIANCE_GROUP_MEMBER_MAX));
    } else if (isLegionState(own::APPLY_ED, ownRegular::APPLY_ED)) {
        say(third_, signUpText());
        third_.setVisible(isBarred || tellsOfSignUp_);
    }
}

void leagueHubPanel::tick() {
    const auto left = legionSecondsLeft();
    warnOfWounded();
    if (battle_.visible()) {
        const char* words = isLegionState(own::PREPARE, ownRegular::PREPARE) ? "common_text_3308" : "common_text_3309";
        battle_.setText(i18n(words, {{"time", VeskDConvertSecondToString(double(left.value_or(0)))}}));
    } else if (isLegionState(own::APPLY_ED, ownRegular::APPLY_ED) && (!isRegular_ || (left && waitsForNextRound()))) {
        activity_time_.setTime(left ? *left + PYRAMIDWAR_ALLIANCE_BATTLE_READY_TIME : 0);  // until the battle itself
    }
}
