#include "screens/league/legions/allianceGroupMainNode.h"

#include "base/constants/lordDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "screens/league/leagueCountdown.h"
#include "screens/league/leagueEntry.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceGroupMainNode)

static const pyramidWarCtrl& regularLeague() { return VeskDGetCtrl<pyramidWarCtrl>(); }

allianceGroupMainNode::allianceGroupMainNode(engine::Body body)
    : leagueHubPanel(std::move(body), {.above = -100, .all = 20, .beforeEntry = -74}) {
    leagueEntry::showLink(pinnacle_, "common_text_1720", leagueEntry::showRules);
    onPress(apply_, leagueEntry::chooseTime);
    redraw();
}

void allianceGroupMainNode::onMessageListener() {
    leagueHubPanel::onMessageListener();
    VeskDAddMessage<MESSAGE_RANKINGS_SUCCESS>(this, [this](auto& news) {
        if (news.kind == lordRankingsDef::allianceLegionPower) showRank(news.rank);
    });
}

void allianceGroupMainNode::redraw() {
    hideSteps();
    changeBg(false);
    rank_.setVisible(false);
    pinnacle_.setVisible(false);
    panel_.setPosition({panel_.position().x, 0});
    readState(true);
    if (lacksLegion()) showCreate();
    else if (regularLeague().isFightingInPlayoffs()) showMatch();
    else showRegularStep();
    constexpr float betweenLinks = 50;
    VeskDToCenter(child("Node_links"), betweenLinks, VeskDFIsRA());
    apply_.setBright(leagueEntry::canChooseTime());  // a tap says what is missing
}

/// Until it ends, the legion is away from the round.
void allianceGroupMainNode::showMatch() {
    panel_.setVisible(true);
    second_.setVisible(true);
    second_.setText(i18n("pyramid_text_match"));
}

/// With nothing below its ground, which is as high as what it says, the panel stands lower and shows the pyramid above it.
void allianceGroupMainNode::showStep(std::string_view head) {
    constexpr float button = 100, line = 36;
    leagueHubPanel::showStep(head);
    const float more = empty_.visible() ? line : 0;
    dark_.setSize({dark_.size().w, darkHeight_ + more});
    if (!apply_.visible()) panel_.setPosition({panel_.position().x, more - button});
}

void allianceGroupMainNode::showWaiting() {
    const bool isNear = regularLeague().isPinnacleNear();
    rank_.setVisible(true);
    pinnacle_.setVisible(isNear);
    leagueHubPanel::showWaiting();
    if (!isNear) return;
    head_.setText(i18n("pyramid_text_103"));
    second_.setText(i18n("pyramid_text_16", {{"num", regularLeague().peakSeasonNo()}}));
}

void allianceGroupMainNode::showRank(const LegionRanking& ranking) {
    auto& text = child<engine::Text>("Text_rank");
    if (!ownlegion_) text.setText(i18n("pyramid_text_12"));
    else if (ranking.league > 0) text.setText(i18n("pyramid_text_13", {{"num", ranking.league}}));
    else text.setText(i18n("pyramid_text_13", {{"num", i18n("rides_btn_01")}}));
    VeskDToCenter(rank_, 10, VeskDFIsRA());
}

void allianceGroupMainNode::tick() {
    if (count_.visible())
        if (const auto left = regularLeague().getLeftTime(seasonState_)) activity_time_.setTime(*left);
    if (pinnacle_.visible()) activity_time_.setTime(regularLeague().getLeftTime(gPinnacleSeasonState::WAIT_OPEN).value_or(-1));
    else leagueHubPanel::tick();
}
