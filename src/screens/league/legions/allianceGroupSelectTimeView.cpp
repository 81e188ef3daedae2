#include "screens/league/legions/allianceGroupSelectTimeView.h"

#include <algorithm>

#include "base/constants/pyramidWarDef.h"
#include "base/lists.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "base/text/richText.h"
#include "engine/action/action.h"
#include "engine/layout/styles.h"
#include "engine/scene/part.h"
#include "screens/alliance/allianceFlag.h"
#include "screens/league/leagueEntry.h"
#include "screens/league/legions/legionTabs.h"
#include "state/descriptions/msgNotice.h"
#include "state/league/leagueErrors.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/nodes/copies.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/commonAutoScrollList.h"

REGISTER_VIEW(allianceGroupSelectTimeView)

using engine::part, engine::Text;

static pyramidWarCtrl& leagueOfTimes() { return VeskDGetCtrl<pyramidWarCtrl>(); }

allianceGroupSelectTimeView::allianceGroupSelectTimeView()
    : basePanel("allianceGroupSelectTimeView"), list_(child("Size_ScrollView_time").attach<commonAutoScrollList>()) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_title").setTitle(i18n("common_text_2517"));
    child<Text>("Text_des").setText(i18n("common_text_3324"));
    child<Text>("Text_bottom").setMarkup(leagueEntry::hasWounded() ? leagueEntry::woundedWarning() : i18n_html("common_text_3325"));
    leagueEntry::healByTap(child<Text>("Text_bottom"));
    template_.setVisible(false);
    legions_ = leagueOfTimes().getLegionInfoList();
    times_ = pyramidWarltCtrl::getMatchtimeList();
    if (const auto own = leagueOfTimes().getOwnLegion()) tab_ = own->legionIndex;
    if (leagueOfTimes().getGroupManagerRank() == gLegionRights::LEADER)
        if (const auto open = std::ranges::find(legions_, 0, &Legion::number); open != legions_.end()) tab_ = open->legionIndex;

    showLegionTabs(tabs_, legions_, tab_, [this](int place) {
        tab_ = place;
        showLegion();
    });
    VeskdCreateTimer(id(), [this](float) { tick(); });
}

void allianceGroupSelectTimeView::fitToScreen() {
    constexpr float around = 440;
    list_.list().setSize({640, engine::screenSize().h - around});
}

/// Only now it can be closed.
void allianceGroupSelectTimeView::endShow() {
    basePanel::endShow();
    tick();
}

void allianceGroupSelectTimeView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE, MESSAGE_SERVER_PYRAMIDBATTLE_APPLY_BACK>(this,
                                                                                                        [this](auto&) { showLegion(); });
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_APPLYTIMEBACK>(this, [this](auto& answer) {
        for (MatchTime& time : times_)
            if (const auto count = answer.info.retdata.find(time.number); count != answer.info.retdata.end()) time.member = count->second;
        most_ = leagueOfTimes().getRegularSeasonApplyMaxAllianceNum();
        showTimes();
    });
}

void allianceGroupSelectTimeView::showLegion() {
    legions_ = leagueOfTimes().getLegionInfoList();
    if (legions_.empty()) return;
    tab_ = std::min(tab_, int(legions_.size()));
    legion_ = legions_[size_t(tab_) - 1];
    child<Text>("Text_name").setText(legion_.legionName);
    child<Text>("Text_member").setText(i18n("common_text_3408", {{"cur", legion_.memberList.size()}, {"max", ALLIANCE_GROUP_MEMBER_MAX}}));
    child<Text>("Text_power").setText(i18n("pyramid_text_25", {{"num", legion_.battleFighting}}));
    allianceDesRead::getFlagWithParticle(legion_.flag, child("Node_flag"));
    const bool isKnown = most_ > 0;
    if (isKnown) showTimes();  // of this legion, whatever the answer will be
    VeskDAskForPage(
        node(), [] { leagueOfTimes().regularSeasonGetApplyInfoReq(); }, !isKnown);
    markTabs();
}

void allianceGroupSelectTimeView::markTabs() {
    const bool isLeader = leagueOfTimes().getGroupManagerRank() == gLegionRights::LEADER;
    for (const Legion& legion : legions_)
        tabs_.setRedPointState(legion.legionIndex, isLeader && legion.number == 0 && leagueOfTimes().isCanApplyByAid(legion.legionId));
}

void allianceGroupSelectTimeView::showTimes() {
    const bool shows = leagueOfTimes().isCanApplyByAid(legion_.legionId);
    child("Text_des").setVisible(shows && legion_.number == 0);
    engine::setEmptyNotice(list_.list(), leagueEntry::whyNoTime({legion_}));
    if (!shows) return list_.recyclingAll();
    list_.setSingleCreate([this] { return shownCopy(template_); });
    list_.updateScrollView({213.3f, 206}, times_, [this](engine::Node& cell, const MatchTime& time) { fillTime(cell, time); },
                           {.widthNum = 3});
}

void allianceGroupSelectTimeView::fillTime(engine::Node& cell, const MatchTime& time) {
    const bool isFull = time.member >= most_, isOwn = legion_.number == time.number;
    auto& button = part<engine::Button>(cell, "Button_select");
    button.setTitle(i18n("common_text_3315"));
    button.setVisible(!isFull && legion_.number == 0);
    button.setEnabled(leagueOfTimes().getGroupManagerRank() != gLegionRights::NONE);
    onPress(button, [this, number = time.number] { choose(number); });
    auto& count = part<Text>(cell, "Text_count");
    count.setText(i18n("common_text_3327", {{"num", time.member}}));
    count.setColour(isFull ? colours::missing : colours::cream);
    auto& state = part<Text>(cell, "Text_state");
    state.setVisible(isFull || isOwn);
    state.setText(i18n(isOwn ? "pyramid_text_66" : "pyramid_text_102"));
    state.setColour(isOwn ? colours::value : COLOR3::GREE);
    part<Text>(cell, "Text_number").setText(std::to_string(time.number));
    part<Text>(cell, "Text_time").setText(pyramidWarltCtrl::getWeedTimeStr(time.number, true, "\n"));

    for (const char* effect : {"Image_light", "Image_glow"}) {
        engine::Node& light = part(cell, effect);
        light.stopActions();
        light.setVisible(isOwn);
        light.setOpacity(255);
        if (isOwn) light.run(engine::forever(engine::sequence({engine::fadeTo(1, 90), engine::fadeTo(1, 255)})));
    }
}

void allianceGroupSelectTimeView::choose(int number) {
    const auto* time = findIn(times_, number, &MatchTime::number);
    const bool isReserved = time && time->type == gPyramidWarMatchTimeType::PINNACLE_TIME;
    if (isReserved && pinnacleSeasonRuns(leagueOfTimes().pinnacleSeasonState())) return VeskDShowMsgTip(i18n("pyramid_tips_05"));
    VeskDShowMsgBox(i18n("common_text_3694"), i18n("common_text_204"), {},
                    [view = engine::WeakRef(this), legion = legion_.legionId, number](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        leagueOfTimes().newRegularSeasonApplyReq(legion, number);
                        if (const auto* screen = view.get()) VeskDShowLoading(&screen->node());
                    });
}

/// When signing up is over it closes, with whatever stands above it.
void allianceGroupSelectTimeView::tick() {
    const auto left = leagueOfTimes().getLeftTime(gRegularSeasonState::APPLY_ING);
    const bool runs = left && *left >= 0;
    child<Text>("Text_left").setText(i18n("common_text_3305", {{"time", runs ? VeskDConvertSecondToString(double(*left)) : "00:00:00"}}));
    if (runs) return;
    VeskDShowMsgTip(i18n(msgNotice::getTipCode(leagueErrors::notSigningUp)));
    VeskDRemoveAllAfterPanelFromManager(this);
}
