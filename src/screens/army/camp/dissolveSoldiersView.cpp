/*
 * Lets the player choose a number of soldiers or traps and dismiss them after a question.
 * openDismissal is the checked way in: it wants some of them in the normal army and a kind that
 * may be dismissed. The slider then writes armyCount_, and dismiss() asks before it sends that
 * number to armyCtrl.
 */
#include "screens/army/camp/dissolveSoldiersView.h"

#include "base/text/i18n.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/army/troopIds.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/press.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"
#include "ui/widgets/controls/commonSlider.h"

REGISTER_VIEW(dissolveSoldiersView)

bool mayDismiss(ItemId armyId) {
    if (armyLogic::isDismissible(armyId)) return true;
    // Tells the player itself, so callers need only stop when the answer is false.
    VeskDShowMsgBox(i18n("common_text_2564"), i18n("common_text_204"));
    return false;
}

void openDismissal(ItemId armyId) {
    // The count comes first, so with none here the player gets the short tip and not the message
    // box.
    if (!VeskDGetCtrl<armyCtrl>().getArmyCount(armyId, ARMY_OPTYPE::NORMAL_ARMY)) return VeskDShowMsgTip(i18n("soldier_text_noneHere"));
    if (!mayDismiss(armyId)) return;
    const auto view = engine::create<dissolveSoldiersView>();
    view->initData(armyId, serviceFunctions::isTrapID(armyId) ? TRAIN_TYPE::TRAP : TRAIN_TYPE::SOLDIERS);
    view->show();
}

dissolveSoldiersView::dissolveSoldiersView() : touchBaseView("dissolveSoldiersView") {
    widget<commonPopBox>("CCS_commonPopBox_bg").showCard();
    slider_.setSliderCallBack([this](int64_t count) {
        armyCount_ = count;
        // Zero is a possible choice on the slider, but the button cannot be used with it.
        setUsable(dismiss_, count != 0);
    });
    dismiss_.onClick([this] { dismiss(); });
}

void dissolveSoldiersView::initData(ItemId armyId, int type) {
    armyId_ = armyId, soldierType_ = type;
    child<engine::Image>("Image_icon").setFrame(armyDesRead::getIcon(armyId));
    child<engine::Text>("Text_name").setText(armyDesRead::getName(armyId));
    const std::string does = i18n(type == TRAIN_TYPE::TRAP ? "common_text_985" : "common_text_326");
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(does);
    dismiss_.setTitle(does);
    showHeld();
}

void dissolveSoldiersView::onMessageListener() {
    VeskDAddMessage<MESSAGE_ARMY_INFO_UPDATE>(this, [this](auto&) { showHeld(); });
}

/// His choice stays, as far as so many are left.
void dissolveSoldiersView::showHeld() {
    const int64_t held = VeskDGetCtrl<armyCtrl>().getArmyCount(armyId_, ARMY_OPTYPE::NORMAL_ARMY);
    // The most follows the present count, which may change while the panel is open, and armyCount_
    // is handed back as the starting value.
    slider_.initData({.maxValue = double(held), .minValue = 0, .curValue = double(armyCount_)});
}

void dissolveSoldiersView::open(const engine::Value& record) {
    // Falls back to 401 and to soldiers. The checks of openDismissal are not made on this way,
    // though dismiss() still asks mayDismiss.
    initData(record.value("armyid", ItemId{401}), record.value("type", TRAIN_TYPE::SOLDIERS));
}

void dissolveSoldiersView::dismiss() {
    VeskDPlaySound();
    // Asked again here, as the answer may have changed since the panel was opened.
    if (!mayDismiss(armyId_)) return closePanel();
    const char* question = soldierType_ == TRAIN_TYPE::TRAP ? "common_text_986" : "common_text_812";
    VeskDShowMsgBox(i18n(question), i18n("common_text_204"), {}, [self = engine::WeakRef(this)](int answer, commonPromptBox&) {
        // The panel may close while the question stands, hence the weak reference. Anything but
        // yes leaves the panel open with the choice unchanged.
        auto* view = self.get();
        if (!view || answer != MSGBOX_CALLBACK_YES) return;
        VeskDGetCtrl<armyCtrl>().fireArmyReq(view->armyId_, view->armyCount_, ARMY_OPTYPE::NORMAL_ARMY);
        view->closePanel();
    });
}
