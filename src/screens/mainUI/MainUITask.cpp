#include "screens/mainUI/MainUITask.h"

#include "base/constants/gameConstantVarDef.h"
#include "base/constants/questDef.h"
#include "base/records/guide.h"
#include "base/records/scenes.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "screens/daily/tasks/questView.h"
#include "screens/guide/newPlayerQuestView.h"
#include "state/daily/everydayTaskCtrl.h"
#include "state/guide/newPlayerTaskCtrl.h"
#include "state/guide/taskKinds.h"
#include "ui/basePanel.h"
#include "ui/guide/mildGuideManager.h"
#include "ui/panels/panelManager.h"
#include "ui/panels/panels.h"
#include "ui/playerFacts.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonRedPoint.h"

REGISTER_VIEW(MainUITask)

/// The tasks of the chapter, or of the day.
static void openTasks() {
    if (VeskDGetCtrl<newPlayerTaskCtrl>().getCurChapterID()) VeskDOpenPanel("newPlayerQuestView");
    else VeskDOpenPanel("questView", {{"tab", questView::dailyTab}});
}

/// "1,465/1,500", or "14.7K/40K" where whole figures wouldn't fit.
static std::string progressOf(const newPlayerTaskCtrl::Progress& task) {
    constexpr int64_t longest = 9999;
    if (task.task.count <= longest) return formatnumberthousands(task.current) + "/" + formatnumberthousands(task.task.count);
    return VeskDConvertNumberWithUnit(double(task.current)) + "/" + VeskDConvertNumberWithUnit(double(task.task.count));
}

MainUITask::MainUITask(engine::Body body) : baseView(furnished(std::move(body), "MainUITask")) {
    chapter_.onClick([] {
        VeskDPlaySound();
        openTasks();
    });
    task_.onClick([this] { tapped(); });
}

void MainUITask::onMessageListener() {
    VeskDAddMessage<MESSAGE_GREEN_POINT_UPDATE>(this, [this](auto&) { refresh(); });
    VeskDAddMessage<MESSAGE_NEW_PLAYER_QUEST_NOTICE_HAND_CLEAN>(this, [this](auto&) { waitForIdle(); });
}

void MainUITask::onEnterOther() {
    VeskdCreateTimer(id(), [this](float) { refresh(); });  // what tasks count is told by many
    refresh();
    waitForIdle();
}

void MainUITask::refresh() {
    const auto& ctrl = VeskDGetCtrl<newPlayerTaskCtrl>();
    if (!ctrl.getCurChapterID()) return showDay();
    widget<commonRedPoint>("CCS_commonRedPoint_chapter").updateRedPoint(ctrl.getRewardCount());
    const auto next = ctrl.getCurTask();
    const bool ready = !next || next->state == gQuestStatus::COMMIT;
    waits_ = !ready && TaskKind::of(next->task).waits(Realm::seen(), next->task);
    text_.setText(next ? newPlayerTaskRead::getTaskText(next->task) : i18n("newplayer_text_prize"));
    state_.setText(ready ? i18n("newplayer_text_claim") : progressOf(*next));
    state_.setColour(engine::Colour::hex(ready ? 0xa6ec5a : 0xffd98a));
    task_.setFrames(ready ? "task_strip_ready" : "task_strip");
}

/// The points of the day, and those that open its next box.
void MainUITask::showDay() {
    const auto& day = VeskDGetCtrl<everydayTaskCtrl>();
    const std::vector<int64_t> goals = day.getGoalArray();
    int waiting = 0;
    int64_t next = 0;
    for (int box = 1; box <= std::ssize(goals); ++box) {
        const int64_t goal = goals[size_t(box - 1)];
        if (goal > day.calCurPoint()) next = next ? next : goal;
        else waiting += !day.isReceiveNormalReward(box);
    }
    widget<commonRedPoint>("CCS_commonRedPoint_chapter").updateRedPoint(waiting);
    text_.setText(i18n("common_text_4496"));
    state_.setText(waiting || !next ? i18n(waiting ? "newplayer_text_claim" : "common_text_2601")
                                    : std::to_string(day.calCurPoint()) + "/" + std::to_string(next));
    state_.setColour(engine::Colour::hex(waiting ? 0xa6ec5a : 0xffd98a));
    task_.setFrames(waiting ? "task_strip_ready" : "task_strip");
}

/// Points at the chapter's task when a newcomer has left his city alone for a while, and he can do something about it.
void MainUITask::waitForIdle() {
    constexpr float patience = 10;
    VeskDDelayCallOnce(
        id(), "hand",
        [this] {
            if (VeskDGetCtrl<newPlayerTaskCtrl>().getCurChapterID() && VeskDGetCastleLv() < CASTLE_LV15_LIMITED &&
                node().visibleInScene() && !VeskDCurrentTopPanelFromManager() && !VeskDIsGameGuide())
                mildGuideManager::drawFingerToTarget(task_, [this] { return waits_ ? nullptr : &task_; });
        },
        patience);
}

void MainUITask::tapped() {
    VeskDPlaySound();
    waitForIdle();
    auto& ctrl = VeskDGetCtrl<newPlayerTaskCtrl>();
    const auto next = ctrl.getCurTask();
    if (!next) openTasks();
    else if (next->state == gQuestStatus::COMMIT) ctrl.getTaskRewardReq(next->task.id);
    else goToTask(next->task);
}
