#include "screens/alliance/AllianceBuildingGuideView.h"

#include "base/constants/wholeDefineTask.h"
#include "base/text/i18n.h"
#include "engine/animation/animation.h"
#include "state/alliance/territory/allianceGuideCtrl.h"
#include "ui/animations/animationMailGainItems.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/effects.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/viewClass.h"
#include "ui/warRoutes.h"
#include "ui/widgets/commonItemAward.h"
#include "ui/widgets/lists/rewardTiles.h"

REGISTER_VIEW(AllianceBuildingGuideView)

namespace {
namespace gGuideType {
constexpr int build = 1, move = 2, get = 3;
}
int guideStatus() { return VeskDGetCtrl<allianceGuideCtrl>().getGuideStauts(); }
}  // namespace

AllianceBuildingGuideView::AllianceBuildingGuideView() : touchBaseView("AllianceBuildingGuideView") {
    child<engine::Text>("Text_dear").setText(i18n("common_text_4550"));
    child<engine::Button>("btnGo").onClick([this] { act(); });
    VeskDCreatAnimation("Node_GuideDone_Get_Ani", ready_);
    if (const auto ribbon = engine::Figure::load("spine/caidai")) {
        ribbon->play("animation", true);
        child("aniCaidai").add(ribbon);
    }
    VeskDCreatAnimation("AllianceBuildingGuideView", node(), false);
}

void AllianceBuildingGuideView::open(const engine::Value& record) { initData(record.value("kind", gGuideType::move)); }

void AllianceBuildingGuideView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_GUIDE_UPDATE>(this, [this](auto&) { initUI(); });
    VeskDAddMessage<MESSAGE_ALLIANCEGUIDE_CLAIM_REWARD>(this, [this](auto& claimed) {
        std::vector<GainedItem> items;
        for (const ItemStack& each : claimed.reward) items.push_back({each.id, each.count});
        VeskDRemoveAllAfterPanelFromManager(this);
        VeskDMailGainItems(std::move(items));
    });
}

void AllianceBuildingGuideView::initData(int kind) {
    kind_ = kind;
    initUI();
    initReward();
}

void AllianceBuildingGuideView::initUI() {
    const auto& guide = VeskDGetCtrl<allianceGuideCtrl>();
    const int status = guideStatus();
    const bool isReady = status == allianceGuideCtrl::rewardWaits, builds = kind_ == gGuideType::build;
    const bool onlyWaits = !builds && status == allianceGuideCtrl::stepIsOpen && guide.isCityBesidePalace();
    step_.setText(i18n(isReady                 ? "common_text_palaceStands"
                       : builds                ? "common_text_4547"
                       : guide.isPalaceBuilt() ? "common_text_4548"
                       : onlyWaits             ? "common_text_palaceRises"
                                               : "common_text_palaceSite",
                       {{"num", allianceGuideCtrl::nearness}}));
    label_.setText(i18n(isReady                                ? "common_text_1146"
                        : status == allianceGuideCtrl::claimed ? "common_text_1892"
                        : builds                               ? "common_text_042"
                        : onlyWaits                            ? "common_text_054"
                                                               : "common_text_003"));
    child<engine::Image>("Sprite_bg").setFrame(isReady ? "frame_kzhlhd_gz01.png" : "frame_kzhlhd_gz02.png");
    ready_.setVisible(isReady);
    if (glow_) glow_->setVisible(isReady);
    if (!isReady) return;
    if (!glow_) {
        glow_ = VeskDCreateCSBNode("lingdi");
        glow_->setPosition({45, 60});
        label_.add(glow_);
    }
    VeskDResetEffectNode(*glow_);
    VeskDCreatAnimationEx("lingdi", *glow_, {.startIndex = 0, .endIndex = 90});
}

void AllianceBuildingGuideView::initReward() {
    showRewardTiles(rewards_, allianceGuideCtrl::getReward(), {.pitch = {182, 182}, .screen = &node()});
    for (const auto& cell : rewards_.children()) cell->attach<commonItemAward>().setPresentgiftModel();
}

void AllianceBuildingGuideView::act() {
    auto& guide = VeskDGetCtrl<allianceGuideCtrl>();
    const int status = guideStatus();
    if (status == allianceGuideCtrl::rewardWaits) return guide.reqGuideReward();
    if (status != allianceGuideCtrl::stepIsOpen || (kind_ != gGuideType::build && kind_ != gGuideType::move)) return;
    const bool builds = kind_ == gGuideType::build, mayBuild = guide.mayBuildPalace();
    const bool moves = !builds && !guide.isCityBesidePalace();  // else the palace isn't finished
    if (moves) return askBeforeCityLeaves([] { VeskDGetCtrl<allianceGuideCtrl>().reqRandomPoint(); });
    VeskDRemoveAllAfterPanelFromManager(this);
    if (!builds) return;
    if (mayBuild) mildGuideManager::starMildByNewPlayerQuestID(gNewPLayerTaskType::BUILD_ALLIANCE_BUILDING);
    else VeskDShowMsgTip(i18n("common_text_4549"));
}
