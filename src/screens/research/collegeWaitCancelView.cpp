#include "screens/research/collegeWaitCancelView.h"

#include "base/text/i18n.h"
#include "engine/object/value.h"
#include "screens/research/technologyCard.h"
#include "state/descriptions/collegeDesRead.h"
#include "state/research/technologyCtrl.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/panelManager.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(collegeWaitCancelView)

collegeWaitCancelView::collegeWaitCancelView() : touchBaseView("collegeWaitCancelView") {
    child<engine::Button>("Button_cancel").onClick([this] { askToCancel(); });
}

void collegeWaitCancelView::onMessageListener() {
    VeskDAddMessage<MESSAGE_TECHNOLOGY_WAITQUEUE>(this, [this](auto&) {
        if (VeskDSearchPanelFromManager(this)) VeskDRemoveAllAfterPanelFromManager(this);
    });
}

void collegeWaitCancelView::open(const engine::Value& record) {
    initData(record.value("tid", technologyltCtrl::technologies().front().tid));
}

void collegeWaitCancelView::initData(int64_t tid) {
    const auto& research = VeskDGetCtrl<technologyCtrl>();
    const auto record = research.getTechnoDataByID(tid);
    if (!record) return refuseRecord("no technology " + std::to_string(tid));
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(collegeDesRead::getName(tid));
    widget<technologyCard>("Node_techInfo").show(*record, research.getTechnologyDetails(tid, record->currentLevel));
}

void collegeWaitCancelView::askToCancel() {
    VeskDPlaySound();
    const engine::WeakRef<collegeWaitCancelView> asker = this;
    VeskDShowMsgBox(i18n("privilege_text_119"), i18n("common_text_204"), {}, [asker](int answer, commonPromptBox&) {
        if (answer != MSGBOX_CALLBACK_YES || !asker.get()) return;
        VeskDGetCtrl<technologyCtrl>().delWaitQueue(gQueueTypeDef::technology_upgrade_queue);
        asker.get()->closePanel();
    });
}
