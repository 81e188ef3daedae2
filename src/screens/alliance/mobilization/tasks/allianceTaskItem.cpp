#include "screens/alliance/mobilization/tasks/allianceTaskItem.h"

#include "base/constants/allianceDef.h"
#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/input/touch.h"
#include "screens/alliance/mobilization/tasks/allianceTaskItemDetail.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/alliance/permissionCtrl.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(allianceTaskItem)

void showTaskIcon(engine::Sprite& picture, int64_t tasktypeid) {
    const std::string icon = mobilizationltCtrl::getTaskIcon(tasktypeid);
    if (!icon.empty()) picture.setFrame(icon);
}

/// Nobody has taken or deleted it meanwhile.
static bool standsOnBoard(const MobilizationTask& task) {
    const auto board = VeskDGetCtrl<playerMobilizationCtrl>().getAllianceMobiInfo().MissionData;
    return std::ranges::any_of(
        board, [&](const MobilizationTask& now) { return now.index == task.index && now.tasktypeid == task.tasktypeid && !now.deltime; });
}

allianceTaskItem::allianceTaskItem(engine::Body body) : baseView(std::move(body)) {
    onPress(button_, [this] { openDetail(); });
    engine::setTouch(button_, engine::Touch::Pass);
    delete_.onClick([this] { askToDelete(); });
}

void allianceTaskItem::init(const BoardItem& item) {
    item_ = item;
    VeskDManagerRemoveTimerByTarget(id());
    const bool isComing = item.mission.deltime > 0;
    for (const char* name : {"icon_item", "bg_icon", "text_f_score", "text_title"}) child(name).setVisible(!isComing);
    for (const char* name : {"icon_prepare", "text_tip"}) child(name).setVisible(isComing);
    const bool mayDelete = VeskDGetCtrl<permissionCtrl>().hasPlayerPermission(gAPermission::ALLIANCE_MOLIBITION_QUEST);
    delete_.setVisible(!isComing && mayDelete);
    if (isComing) {
        showTimeLeft();
        VeskdCreateTimer(id(), [this](float) { showTimeLeft(); });
        return;
    }
    child<engine::Text>("text_f_score").setText(formatnumberthousands(item.mission.point));
    const std::string name = mobilizationltCtrl::getTaskName(item.mission.tasktypeid);
    title_.setText(name.empty() ? "undefined" : i18n(name));
    title_.setPosition({mayDelete ? besideDelete_ : button_.position().x, title_.position().y});
    showTaskIcon(child<engine::Sprite>("icon_item"), item.mission.tasktypeid);
}

void allianceTaskItem::showTimeLeft() {
    const int64_t left = item_.mission.generatetime - serverTime();
    if (left > 0) tip_.setText(VeskDConvertSecondToString(double(left)));
}

void allianceTaskItem::openDetail() {
    if (item_.mission.deltime > 0) return VeskDShowMsgTip(i18n("common_text_3564"));
    const auto detail = engine::create<allianceTaskItemDetail>();
    detail->init(item_);
    detail->onlyWhile([task = item_.mission] { return standsOnBoard(task); }, "notice_0026");
    detail->show();
}

void allianceTaskItem::askToDelete() {
    constexpr int64_t minutes = mobilizationltCtrl::deletedTaskReturns / 60;
    VeskDShowMsgBox(i18n("common_text_3562", {{"time", minutes}}), i18n("common_text_204"), i18n("common_text_185"),
                    [task = item_.mission](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        VeskDShowLoading();
                        VeskDGetCtrl<playerMobilizationCtrl>().reqMissionDelete(task.index, task.tasktypeid);
                    })
        .onlyWhile([task = item_.mission] { return standsOnBoard(task); }, "notice_0026");
}
