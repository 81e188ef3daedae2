#include "screens/seasonalWar/skills/atlantisSkillView.h"

#include "base/constants/guideDef.h"
#include "base/text/i18n.h"
#include "screens/seasonalWar/skills/atlantisSkillSingle.h"
#include "screens/seasonalWar/skills/skillLooks.h"
#include "state/guide/guideCtrl.h"
#include "state/seasonalWar/atlantisActivityCtrl.h"
#include "ui/nodes/mirroring.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/panels/press.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonFramTitle.h"

REGISTER_VIEW(atlantisSkillView)

atlantisSkillView::atlantisSkillView() : basePanel("atlantisSkillView") {
    isHideCurrentSceneView = true;
    auto& title = widget<commonFramTitle>("Top_CCS_commonFramTitle_title");
    title.setTitle(i18n("common_title_03"));
    title.setBtnHelpClickCallBack([] { VeskDShowHelpMsgTip(i18n("atlantiswar_skill_text_002"), {.align = VeskDFLabelR()}); });
    child<engine::Text>("Text_tip").setText(i18n("atlantiswar_skill_text_004"));
    auto& book = child<engine::Button>("Button_book");
    book.setTitle(i18n("atlantiswar_skill_text_003"));
    onPress(book, [] { VeskDOpenPanel("atlantisSkillBook"); });

    const auto isPrivilegeLock = VeskDGetCtrl<atlantisActivityCtrl>().getSkillData().isPrivilegeLock;
    for (int index = 1; index <= int(slots_.size()); ++index) {
        slots_[size_t(index - 1)] = &widget<atlantisSkillSingle>("CCS_atlantisSkillSingle_" + std::to_string(index));
        slots_[size_t(index - 1)]->initData({.index = index, .skillSlot = skillLooks::heldIn(index), .isPrivilegeLock = isPrivilegeLock});
    }
    // The guide has him draw the first one.
    if (!skillLooks::heldIn(1) && VeskDGetCtrl<atlantisActivityCtrl>().getSkillRedStatus())
        VeskDGetCtrl<guideCtrl>().updateGuideModule(gGuideModule::ATLANTIS_WAR_SKILL);
}

engine::Node* atlantisSkillView::gameGuide_getTarget(std::string_view itemName) {
    if (itemName != "Button_get" && itemName != "Button_detail") return nullptr;
    engine::Node* button = slots_.front()->node().find(itemName);
    return button && button->visibleInScene() ? button : nullptr;
}

void atlantisSkillView::onMessageListener() {
    const auto slot = [this](int index) { return index >= 1 && index <= int(slots_.size()) ? slots_[size_t(index - 1)] : nullptr; };
    VeskDAddMessage<MESSAGE_ATLANTISWAR_SKILL_LOTTERY>(this, [slot](auto& drawn) {
        // One that waits to be accepted is shown by the pop-up that drew it.
        const bool waits = VeskDGetCtrl<atlantisActivityCtrl>().getSkillData().candidateSkill.contains(drawn.index);
        if (atlantisSkillSingle* single = slot(drawn.index); single && !waits) single->showChangeSkillEffect();
    });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_SKILL_REPLACE>(this, [slot](auto& taken) {
        if (atlantisSkillSingle* single = slot(taken.index))
            single->initData({.index = taken.index, .skillSlot = skillLooks::heldIn(taken.index)});
    });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_BUYGIFT_SUCCESS>(this, [this](auto&) {
        for (size_t index = freeSkillSlots; index < slots_.size(); ++index) slots_[index]->showUnLockEffect();
    });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_STAGE>(this, [this](auto&) {
        for (atlantisSkillSingle* single : slots_) single->showUse();
    });
    VeskDAddMessage<MESSAGE_ATLANTISWAR_REFRESH>(this, [this](auto& answer) {
        if (answer.key == SeasonAnswer::reqStateDataRsp) VeskDRemoveAllAfterPanelFromManager(this);
    });
}

/// The slots hang below the tip, smaller on a low screen and further down on a tall one.
void atlantisSkillView::fitToScreen() {
    constexpr float laidOut = 960, low = 900, high = 1200, standard = 1136;
    constexpr float groupAt = 440, bookAt = 826, tipAt = 30, lowScale = 0.9f, lowRise = 45, bookDown = 22;
    const float height = getPanelOffsetHeight(), more = height - laidOut;
    const bool isHigh = height > high;
    group_.setScale(height < low ? lowScale : 1);
    group_.setPosition({group_.position().x, groupAt + more + (height < low ? lowRise : isHigh ? -(height - standard) / 2 : 0)});
    const float down = isHigh ? bookDown : 0;
    book_.setPosition({book_.position().x, bookAt + more - down});
    engine::Node& tip = child("Text_tip");  // beside it
    tip.setPosition({tip.position().x, tipAt - down});
}
