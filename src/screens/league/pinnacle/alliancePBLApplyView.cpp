#include "screens/league/pinnacle/alliancePBLApplyView.h"

#include "base/constants/pyramidWarDef.h"
#include "base/text/i18n.h"
#include "screens/league/leagueEntry.h"
#include "screens/league/pinnacle/alliancePBLBigIconNode.h"
#include "screens/league/pinnacle/pinnacleScreens.h"
#include "state/alliance/allianceMgr.h"
#include "state/league/pyramidWarCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(alliancePBLApplyView)

using engine::Text;

alliancePBLApplyView::alliancePBLApplyView() : basePanel("alliancePBLApplyView") {
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    widget<commonFramTitle>("Top_CCS_commonFramTitle_pyramid").setTitle(i18n("pyramid_text_47", {{"num", league.peakSeasonNo()}}));
    widget<alliancePBLBigIconNode>("CCS_alliancePBLBigIconNode_pbl");
    child<Text>("Text_stage_1").setText(i18n("pyramid_text_109"));
    child<Text>("Text_stage_2").setText(i18n("pyramid_btn_26"));
    child<Text>("Text_stage_3").setText(i18n("pyramid_text_81"));
    child<Text>("Text_des").setText(i18n("pyramid_text_51"));
    listTitle_.setText(i18n("pyramid_text_48", {{"time", ""}}));
    signUp_.setTitle(i18n("common_text_3315"));

    auto &legions = child<engine::Button>("Button_group"), &ranks = child<engine::Button>("Button_rank");
    legions.setTitle(i18n("pyramid_btn_03"));
    ranks.setTitle(i18n("common_text_851"));
    setUsable(legions, VeskDGetCtrl<allianceMgr>().hasJoinAlliance() && !league.getLegionInfoList().empty());
    onPress(legions, [] { VeskDOpenPanel("allianceGroupManagerView"); });
    onPress(ranks, [] { VeskDOpenPanel("allianceGroupRankView"); });
    onPress(child<engine::Button>("Button_help"), leagueEntry::showRules);
    onPress(signUp_, [this] { btnClickCallBack(); });

    VeskdCreateTimer(id(), [this](float) { pinnacleScreens::showTimeLeft(time_); });
    updateView();
    if (auto* motion = layoutRoot()->timeline()) motion->play(true);
}

void alliancePBLApplyView::onMessageListener() {
    VeskDAddMessage<MESSAGE_SERVER_PYRAMIDBATTLE_GROUP_UPDATE, MESSAGE_SERVER_PYRAMIDBATTLE_MAINSTATECHANGE>(
        this, [this](auto&) { updateView(); });
}

/// In the middle between the title and the buttons at the foot.
void alliancePBLApplyView::fitToScreen() {
    constexpr float title = 84, foot = 97, margins = 40, content = 840, aboveMiddle = 120;
    const float height = getPanelOffsetHeight();
    engine::Node& centre = child("Node_center");
    const float scale = std::min(1.f, (height - title - foot - margins) / content);
    centre.setScale(scale);
    centre.setPosition({centre.position().x, (height - title + foot) / 2 - aboveMiddle * scale});
    pinnacleScreens::layDesert(node());
}

void alliancePBLApplyView::showSignUp(const std::string& title, const char* button, bool isOpen) {
    listTitle_.setText(title);
    signUp_.setTitle(i18n(button));
    setUsable(signUp_, isOpen);
}

void alliancePBLApplyView::updateView() {
    using namespace gPinnacleSeasonState;
    pinnacleScreens::showTimeLeft(time_);
    const auto& league = VeskDGetCtrl<pyramidWarCtrl>();
    switch (league.pinnacleSeasonState()) {
        case WAIT_OPEN:
            return showSignUp(i18n("common_text_3307", {{"time", ""}}), "common_text_3315", false);
        case GROUP_LIST_WILL_SHOW:
        case GROUP_LIST_WAITING:
        case WAIT_APPLY_NEXT:
            return showSignUp(i18n("pyramid_text_50"), "pyramid_text_18", false);
        case APPLY_ING_A: {
            const bool isOpen = league.getLegionInfoList().empty() || leagueEntry::hasLegionLeft(false);
            return showSignUp(i18n("pyramid_text_48", {{"time", ""}}), isOpen ? "common_text_3315" : "pyramid_text_66", isOpen);
        }
        default:
            if (node().parent()) return closeWithAllOpened();
            listTitle_.setText(pinnacleScreens::textOfEnd());  // its card stays for days
            listTitle_.setPosition(child("Image_until").position());
            time_.setVisible(false);
            signUp_.setVisible(false);
    }
}

void alliancePBLApplyView::btnClickCallBack() {
    if (VeskDGetCtrl<pyramidWarCtrl>().getGroupManagerRank() != gLegionRights::NONE)
        VeskDOpenPanel("allianceGroupManagerView", {{"apply", true}});
    else VeskDShowMsgTip(i18n("pyramid_tips_11"));
}
