#include "screens/alliance/mobilization/tasks/allianceTaskResult.h"

#include "base/records/serverTime.h"
#include "base/text/i18n.h"
#include "engine/scene/part.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/timerLabel.h"

REGISTER_VIEW(allianceTaskResult)

using engine::Text;
using namespace gMobilizationAliStatus;

static playerMobilizationCtrl& resultCtrl() { return VeskDGetCtrl<playerMobilizationCtrl>(); }

allianceTaskResult::allianceTaskResult() : basePanel("allianceTaskResult") {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setTitle(i18n("mail_text_417"));
    for (const char* side : {"Node_fire_L", "Node_fire_R"}) {
        const auto fire = VeskDGetCommonJetFireNode(true);
        fire->setPosition({0, 120});
        fire->fadeIn(1);
        child(side).add(fire);
    }
    const AllianceMobilization alliance = resultCtrl().getAllianceMobiInfo();
    child<engine::Image>("img_battle_current").setFrame(mobilizationltCtrl::getMobilizationIconByLv(alliance.matchlev));
    child<engine::Image>("img_battle_next").setFrame(mobilizationltCtrl::getMobilizationIconByLv(alliance.newmatchlev));
    child<Text>("title_battle_next").setText(i18n(mobilizationltCtrl::getMobilizationNameByLv(alliance.newmatchlev)));
    child<Text>("text_group_rank").setText(i18n("common_text_3598", {{"rank", alliance.grouprank}}));
    child<Text>("text_score").setText(i18n("common_text_3597", {{"score", alliance.score}}));
    const int stage = mobilizationltCtrl::getActivitStage(alliance.score, alliance.matchlev);
    child<Text>("text_stage").setText(i18n("common_text_3599", {{"rank", stage}}));
    child<Text>("Text_tip").setText(resultTip());

    VeskDCreateTimerLabel(child<Text>("text_remain_time")).beginTimeNode([] {
        return double(std::max<int64_t>(0, resultCtrl().getActivityStatus().closetime - serverTime()));
    });
    onPress(child<engine::Button>("btn_rank"), [] { VeskDOpenPanel("allianceTaskRankingsView"); });
    auto& rewards = child<engine::Button>("btn_award");
    rewards.setTitle(i18n("common_text_1669"));
    VeskDAutoSizeButtonText(rewards, engine::Size{174, 55});
    onPress(rewards, [this] { openRewards(); });
}

void allianceTaskResult::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_ACTIVITY_CLOSE>(this, [](auto&) { VeskDRemoveAllPanelFromManager(); });
}

/// What a screen has more, the picture, the lines and the gaps between them share.
void allianceTaskResult::fitToScreen() {
    constexpr float authored = 960, picture = 290;
    const float more = std::max(0.f, engine::screenSize().h - authored), higher = more / 3;
    child("Image_camp").setSize({616, picture + higher});
    const auto lower = [this](const char* name, float by) { child(name).setPosition({child(name).position().x, -by}); };
    lower("Node_classes", higher / 2);
    const char* const lines[] = {"Node_rank", "Node_score", "Node_stage", "Node_tip"};
    const float gap = (more - higher) / float(std::size(lines) + 1);
    for (size_t i = 0; i < std::size(lines); ++i) lower(lines[i], higher + gap * float(i + 1));
    constexpr float row = 56;
    for (const char* line : {"Node_rank", "Node_score", "Node_stage"})
        engine::part(child(line), "Image_row").setSize({600, row + gap * 0.75f});
}

/// How it ended for the alliance, and why he has no share in its rewards.
std::string allianceTaskResult::resultTip() const {
    const std::string why = resultCtrl().whyNoStageRewards();
    if (resultCtrl().getUserMobiAliStatus() == STATUS_NOT_CASTLE_NOTENOUGH) return why;
    const AllianceMobilization alliance = resultCtrl().getAllianceMobiInfo();
    const std::vector<TextParameter> end{{"num", mobilizationltCtrl::getActivitStage(alliance.score, alliance.matchlev)},
                                         {"rank", i18n(mobilizationltCtrl::getMobilizationNameByLv(alliance.newmatchlev))}};
    const int rise = alliance.newmatchlev - alliance.matchlev;
    std::string tip = i18n(rise < 0 ? "common_text_3603" : "common_text_3600", end);
    if (rise >= 0) tip += i18n(rise ? "common_text_3601" : "common_text_3602", end);
    return why.empty() ? tip : tip + "\n" + why;
}

void allianceTaskResult::openRewards() {
    if (resultCtrl().getUserMobiAliStatus() == STATUS_NOT_ORIGIN_ALLIANCE)
        return VeskDShowMsgTip(i18n("common_text_3559", {{"abbr", resultCtrl().getFirstAlliance()}}));
    VeskDOpenPanel("allianceTaskReward");
}
