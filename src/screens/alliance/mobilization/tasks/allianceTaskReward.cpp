#include "screens/alliance/mobilization/tasks/allianceTaskReward.h"

#include "base/constants/errDef.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/scene/part.h"
#include "screens/alliance/science/effectUI.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/descriptions/publicRead.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/nodeSets.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/itemTips.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"
#include "ui/widgets/lists/rowJump.h"

REGISTER_VIEW(allianceTaskReward)

using engine::part, engine::Text;
using namespace gMobilizationActivityStatus;

namespace {
constexpr float heightPanel = 180, bottomBar = 82, underTheLast = 100;
constexpr int slots = 3;
playerMobilizationCtrl& rewardCtrl() { return VeskDGetCtrl<playerMobilizationCtrl>(); }
}  // namespace

allianceTaskReward::allianceTaskReward()
    : basePanel("allianceTaskReward"),
      phase_(rewardCtrl().getActivityStatus()),
      mission_(rewardCtrl().getPersonalMissionData()),
      selTable_(rewardCtrl().getSelectInfo()) {
    widget<commonFramTitle>("Top_CCS_commonFramTitle_node").setTitle(i18n("common_text_3143"));
    stageRank_ = reachedStage();
    award_.setTitle(i18n("common_text_1146"));
    onPress(award_, [this] { claim(); });
    VeskDCreateFireEffectNode(child("frame_lace_base_L"), child("frame_lace_base_R"));
    if (mission_.isAwardTaken) showClaimed();
    buildStages();
}

/// The bar with the claim button stands there only for whoever can claim.
void allianceTaskReward::fitToScreen() {
    const bool canClaim = phase_.status == ACTIVITY_CALCULATE && rewardCtrl().whyNoStageRewards().empty() && stageRank_ > 0;
    const float bar = canClaim ? bottomBar : 0, top = engine::screenSize().h - bottomBar - 2;
    bottom_.setPosition({bottom_.position().x, canClaim ? 0 : -bottomBar});
    bottom_.setVisible(canClaim);
    list_.setPosition({list_.position().x, bar});
    list_.setSize({640, top - bar});
    const float content = std::max(list_.size().h, heightPanel * float(tblPanels_.size()) + underTheLast);
    list_.setContentSize({640, content}, engine::ScrollView::Hold::Start);
    for (size_t i = 0; i < tblPanels_.size(); ++i) tblPanels_[i]->setPosition({320, content - heightPanel * float(i)});
}

void allianceTaskReward::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_GET_AWARD_BACK>(this, [this](auto& answer) {
        VeskDCloseLoading();
        if (answer.err == gErrDef::Err_None) showClaimed();
        else VeskDShowMsgTip(i18n("notice_0038"));
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_ACTIVITY_CLOSE>(this, [](auto&) { VeskDRemoveAllPanelFromManager(); });
}

int allianceTaskReward::reachedStage() const {
    return mobilizationltCtrl::getActivitStage(rewardCtrl().getAllianceScore(), mission_.matchlev);
}

allianceTaskReward::Lock allianceTaskReward::lockOf(int stage) const {
    const int reached = reachedStage();
    if (stage <= reached || stage == 1) return Lock::Open;
    return stage == reached + 1 ? Lock::Next : Lock::Later;
}

// --- The stages

void allianceTaskReward::buildStages() {
    template_.detach();
    for (const auto& choices : mission_.awardListInfo) {
        const int stage = int(tblPanels_.size()) + 1;
        engine::Ref<engine::Node> panel = template_.clone();
        panel->setVisible(true);
        part<Text>(*panel, "Text_name").setText(i18n("common_text_622", {{"section", stage}}));
        part<Text>(*panel, "Text_tip").setText(i18n("common_text_3583"));
        for (int slot = 1; slot <= slots; ++slot) {
            engine::Node& cell = part(*panel, "item_" + std::to_string(slot));
            cell.setVisible(slot <= std::ssize(choices));
            if (cell.visible()) fillSlot(cell, choices[size_t(slot) - 1]);
        }
        list_.content().add(panel);
        tblPanels_.push_back(std::move(panel));
        showChosen(stage);
    }
}

void allianceTaskReward::fillSlot(engine::Node& slot, const StageChoice& choice) {
    part<engine::Image>(slot, "Image_quality").setFrame(publicRead::getBg(choice.reward.id));
    part<engine::Image>(slot, "Image_item").setFrame(publicRead::getIcon(choice.reward.id));
    part<Text>(slot, "Text_num").setText(VeskDConvertNumberWithUnit(double(choice.reward.count)));
    part<Text>(slot, "Text_item_tip").setText(publicRead::getName(choice.reward.id));
    const Lock lock = lockOf(choice.stage);
    if (lock != Lock::Open)
        for (const char* name : {"Image_quality", "Image_num", "Image_item", "Text_num", "Image_glow", "Text_item_tip"})
            VeskDSetNodeGray(part(slot, name), true);
    if (mobilizationltCtrl::isNeedShowGood(choice.reward.id)) {
        constexpr float effectScale = 1.4f * 0.5f;
        const auto [behind, inFront] = effectUI::getItemEffect();
        for (const auto& [effect, zOrder] : {std::pair(behind, -1.f), std::pair(inFront, 1.f)}) {
            effect->setPosition({48, 49});
            effect->setScale(effectScale);
            slot.add(effect, zOrder);
        }
    }
    listenTo(slot, choice, lock);
}

void allianceTaskReward::listenTo(engine::Node& slot, const StageChoice& choice, Lock lock) {
    engine::Node& area = part(slot, "Button_show");
    constexpr float untilInfo = 0.3f;
    engine::onTouch(area, [this, &area, choice, lock](engine::Touch& touch, engine::Phase phase) {
        if (phase == engine::Phase::Began && lock != Lock::Later)
            area.run(engine::sequence(
                {engine::delay(untilInfo), engine::call([&area, choice] { VeskDShowCommonTips(area, choice.reward.id); })}));
        if (phase != engine::Phase::Ended && phase != engine::Phase::Cancelled) return true;
        area.stopActions();
        VeskDCloseCommonTips();
        if (phase == engine::Phase::Cancelled || touch.dragged()) return true;
        VeskDPlaySound();
        if (phase_.status != ACTIVITY_CALCULATE) VeskDShowMsgTip(i18n("common_text_3581"));
        else if (lock == Lock::Open) choose(choice);
        return true;
    });
    engine::setTouch(area, engine::Touch::Pass);
}

void allianceTaskReward::choose(const StageChoice& choice) {
    if (reachedStage() < choice.stage) return;
    if (const std::string why = rewardCtrl().whyNoStageRewards(); !why.empty()) VeskDShowMsgTip(why);
    if (!rewardCtrl().mayChooseStageRewards()) return;
    selTable_[choice.stage] = choice.index;
    showChosen(choice.stage);
    askOr([this] { rewardCtrl().selectInfo(selTable_); },
          [this, stage = choice.stage] {
              selTable_ = rewardCtrl().getSelectInfo();
              showChosen(stage);
          });
}

void allianceTaskReward::showChosen(int stage) {
    const auto& choices = mission_.awardListInfo[size_t(stage) - 1];
    const auto chosen = selTable_.find(stage);
    const bool isChosen = chosen != selTable_.end() && stage <= reachedStage();
    for (int slot = 1; slot <= std::min<int>(slots, int(choices.size())); ++slot)
        part(part(*tblPanels_[size_t(stage) - 1], "item_" + std::to_string(slot)), "Image_glow")
            .setVisible(isChosen && chosen->second == choices[size_t(slot) - 1].index);
}

// --- Claiming

void allianceTaskReward::claim() {
    for (int stage = 1; stage <= stageRank_; ++stage) {
        if (selTable_.contains(stage)) continue;
        VeskDShowMsgTip(i18n("common_text_3585"));
        return jumpToStage(stage);
    }
    VeskDShowLoading();
    rewardCtrl().reqGetStageAward(selTable_);
}

void allianceTaskReward::showClaimed() {
    setUsable(award_, false);
    award_.setTitle(i18n("common_text_1892"));
}

/// Its upper part comes in at the lower edge.
void allianceTaskReward::jumpToStage(int stage) {
    constexpr float shown = 100;
    bringToMiddle(list_, heightPanel * float(stage - 1) + shown - list_.size().h / 2);
}
