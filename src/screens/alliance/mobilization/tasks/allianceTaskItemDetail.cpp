#include "screens/alliance/mobilization/tasks/allianceTaskItemDetail.h"

#include "base/constants/errDef.h"
#include "base/records/serverTime.h"
#include "base/text/colours.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/alliance/allianceManners.h"
#include "screens/alliance/mobilization/tasks/allianceTaskItem.h"
#include "state/alliance/mobilization/mobilizationltCtrl.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"
#include "state/descriptions/msgNotice.h"
#include "ui/dialogs/commonPromptBox.h"
#include "ui/nodes/arrange.h"
#include "ui/nodes/mirroring.h"
#include "ui/nodes/nodes.h"
#include "ui/panels/dialogs.h"
#include "ui/panels/loading.h"
#include "ui/panels/press.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

REGISTER_VIEW(allianceTaskItemDetail)

using engine::Text;
using namespace gMobilizationTaskStatus;

static playerMobilizationCtrl& taskCtrl() { return VeskDGetCtrl<playerMobilizationCtrl>(); }

allianceTaskItemDetail::allianceTaskItemDetail() : touchBaseView("allianceTaskItemDetail") {
    child<Text>("Text_f_scoreLabel").setText(i18n("common_text_623"));
    child<Text>("Text_timeLabel").setText(i18n("hero_text_80", {{"time", ""}}));
    accept_.setTitle(i18n("common_text_3093"));
    giveUp_.setTitle(i18n("common_text_3626"));
    commit_.setTitle(i18n("common_text_3628"));
    go_.setTitle(i18n("common_text_477"));
    onPress(accept_, [this] {
        taskCtrl().reqMissionAccept(item_.mission.index, item_.mission.tasktypeid);
        await(accept_);
    });
    onPress(giveUp_, [this] { giveUp(); });
    onPress(commit_, [this] {
        taskCtrl().reqMissionComplete(item_.mission.tasktypeid);
        await(commit_);
    });
    onPress(go_, [this] {
        const MobilizationTask& task = item_.mission;
        allianceManners::leadToTask(mobilizationltCtrl::getGuideId(task.tasktypeid), task.conditionnum - task.curnum);
    });
}

void allianceTaskItemDetail::open(const engine::Value&) {
    const auto board = taskCtrl().getAllianceMobiInfo().MissionData;
    if (!board.empty()) init({board.front()});
}

void allianceTaskItemDetail::onMessageListener() {
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_ACCEPT_BACK>(this, [this](auto& answer) {
        VeskDCloseLoading(&accept_);
        if (answer.err == gErrDef::Err_None) init({taskCtrl().getPersonalMissionData().curmission, gMobilizationTaskType::USER});
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_UPDATE_EVENTS>(this, [this](auto&) {
        const MobilizationTask own = taskCtrl().getPersonalMissionData().curmission;
        if (item_.taskType == gMobilizationTaskType::USER && own.tasktypeid == item_.mission.tasktypeid) init({own, item_.taskType});
    });
    VeskDAddMessage<MESSAGE_ALLIANCE_TASK_ABORT_BACK, MESSAGE_ALLIANCE_TASK_COMMIT_BACK>(this, [this](auto&) { closePanel(); });
}

void allianceTaskItemDetail::init(const BoardItem& item) {
    item_ = item;
    VeskDManagerRemoveTimerByTarget(id());
    for (engine::Node* hidden : std::initializer_list<engine::Node*>{&accept_, &giveUp_, &commit_, &go_, &tip_}) hidden->setVisible(false);
    for (const char* name : {"text_complete_title", "text_complete_value", "text_complete_tip"}) child(name).setVisible(false);
    for (const char* name : {"text_time", "Text_timeLabel", "icon_hourglass"}) child(name).setVisible(true);

    const std::string name = mobilizationltCtrl::getTaskName(item.mission.tasktypeid);
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(name.empty() ? name : i18n(name));
    showTaskIcon(child<engine::Sprite>("icon_item"), item.mission.tasktypeid);
    child<Text>("text_small_title").setText(mobilizationltCtrl::getTaskDes(item.mission.tasktypeid));
    child<Text>("text_f_score").setText("+" + formatnumberthousands(item.mission.point));
    if (item.taskType == gMobilizationTaskType::USER) subjects_.clear(), showOwnTask();  // it stands on the board no more
    else showSharedTask();
    constexpr float gap = 5;
    VeskDToCenter(child("node_text_info"), gap, VeskDFIsRA());
}

void allianceTaskItemDetail::showOwnTask() {
    constexpr float left = 180, middle = 320, right = 460, width = 640;
    const int status = item_.mission.taskstatus;
    const auto stand = [](engine::Button& button, float x) {
        button.setVisible(true);
        button.setPosition({x - width / 2, button.position().y});
    };
    if (status == TASK_STATUS_DOING) {
        showProgress(false);
        stand(giveUp_, VeskDFIsRA() ? right : left);
        stand(go_, VeskDFIsRA() ? left : right);
    } else if (status == TASK_STATUS_TIME_OUT) {
        for (const char* name : {"text_time", "Text_timeLabel", "icon_hourglass"}) child(name).setVisible(false);
        child("text_complete_tip").setVisible(true);
        child<Text>("text_complete_tip").setText(i18n("common_text_3627"));
        stand(giveUp_, middle);
    } else if (status == TASK_STATUS_COMPLETE) {
        showProgress(true);
        stand(commit_, middle);
    }
    engine::Node& buttons = child("Node_button");
    buttons.setPosition({buttons.position().x, status == TASK_STATUS_TIME_OUT ? -180.f : -190.f});
}

void allianceTaskItemDetail::showProgress(bool isDone) {
    auto &title = child<Text>("text_complete_title"), &value = child<Text>("text_complete_value");
    title.setVisible(true);
    value.setVisible(true);
    title.setText(i18n("common_text_2601"));
    value.setText(i18n("common_text_155", {{"member", item_.mission.curnum}, {"total", item_.mission.conditionnum}}));
    value.setColour(isDone ? colours::cardGood : colours::cardText);
    showTimeLeft();
    VeskdCreateTimer(id(), [this](float) { showTimeLeft(); });
}

void allianceTaskItemDetail::showTimeLeft() {
    time_.setText(VeskDConvertSecondToString(double(std::max<int64_t>(0, item_.mission.endtime - serverTime()))));
}

void allianceTaskItemDetail::showSharedTask() {
    constexpr float tipWidth = 500;
    time_.setText(VeskDConvertSecondToString(double(item_.mission.lasttime)));
    const ErrCode err = taskCtrl().whyNotAccept(item_.mission.index, item_.mission.tasktypeid);
    accept_.setVisible(!err);
    tip_.setVisible(err);
    if (err) tip_.setText(i18n(msgNotice::getTipCode(err)));
    VeskDGetAutoHeightLabel(tip_, tipWidth);
}

void allianceTaskItemDetail::await(engine::Button& button) { VeskDShowLoading(&button, {.size = button.size(), .isTransparent = true}); }

void allianceTaskItemDetail::giveUp() {
    VeskDShowMsgBox(
        i18n("common_text_3591", {{"num", 1}}), i18n("common_text_204"), i18n("common_text_185"),
        [detail = engine::WeakRef<allianceTaskItemDetail>(this), type = item_.mission.tasktypeid](int answer, commonPromptBox&) {
            if (answer != MSGBOX_CALLBACK_YES) return;
            taskCtrl().reqMissionAbort(type);
            if (detail.get()) detail.get()->await(detail.get()->giveUp_);
        })
        .onlyWhile([type = item_.mission.tasktypeid] { return taskCtrl().canGiveUp(type); }, "notice_0026");
}
