#include "screens/daily/tasks/dailyAwardItemDetail.h"

#include "base/constants/wholeDefineTask.h"
#include "base/text/i18n.h"
#include "screens/daily/tasks/dailyAwardItem.h"
#include "state/daily/everydayTaskCtrl.h"
#include "state/daily/everydayTaskRead.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(dailyAwardItemDetail)

dailyAwardItemDetail::dailyAwardItemDetail() : touchBaseView("dailyAwardItemDetail") {}

void dailyAwardItemDetail::open(const engine::Value& record) {
    const EverydayTask task = VeskDGetCtrl<everydayTaskCtrl>().getEventInfoByTaskID(record.value("id", gEverydayTaskType::COLLECT_FOOD));
    if (!task.everydayTaskID) return refuseRecord("no such daily task");
    initWithData(task);
}

void dailyAwardItemDetail::onMessageListener() {
    VeskDAddMessage<MESSAGE_UI_DAILYAWARD_REFRESH_VIEW>(
        this, [this](auto&) { initWithData(VeskDGetCtrl<everydayTaskCtrl>().getEventInfoByTaskID(id_)); });
}

void dailyAwardItemDetail::initWithData(const EverydayTask& task) {
    id_ = task.everydayTaskID;
    const auto itemInfo = lookOf(task);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(i18n(itemInfo.name));
    child<engine::Image>("Image_icon").setFrame(itemInfo.image);
    child<engine::Text>("Text_des").setText(i18n(itemInfo.des, {{"each", itemInfo.each}}));
    child<engine::Text>("Text_subtitle").setText(i18n("common_text_2693", {{"task", i18n(itemInfo.name)}}));

    const auto showShare = [this](const std::string& name, int64_t reached, int64_t total) {
        constexpr float gap = 10;
        auto& value = child<engine::Text>(name);
        value.setText(i18n("common_text_155", {{"member", reached}, {"total", total}}));
        VeskDAlignNodeArray(std::array<engine::Node*, 2>{&child(name + "Title"), &value}, VeskDFIsRA(), gap);
    };
    showShare("Text_times", task.count, task.limitTime);
    showShare("Text_points", task.point * task.count, task.point * task.limitTime);

    const auto jump = everydayTaskRead::getJumpData(VeskDGetCtrl<everydayTaskCtrl>().getIndexById(task.everydayTaskID));
    auto& go = child<engine::Button>("Button_go");
    go.setVisible(jump && jump->jumpType != "none");
    showWayToTask(go, task.everydayTaskID);
}
