#pragma once
#include "state/ctrl.h"
#include "state/guide/newPlayerTaskRead.h"

/// The tasks of a new player, chapter by chapter.
class newPlayerTaskCtrl : public Ctrl {
public:
    struct Progress {
        newPlayerTaskRead::Task task;
        int64_t current = 0;
        int state = 0;  // gQuestStatus: PERFORMING, COMMIT (its reward waits), FINISH
    };
    int64_t getCurChapterID() const;          // 0 when all are done
    bool isTaskFinish(int64_t taskId) const;  // also before its reward was taken
    std::vector<Progress> getTaskList(int64_t chapter) const;
    /// What to do next: the first one with a reward to take, else the first one that he can further now, else the first that isn't done.
    /// None between two chapters.
    std::optional<Progress> getCurTask() const;
    bool isChapterDone() const;      // all its tasks are rewarded, but not the chapter
    int64_t getRewardCount() const;  // that wait to be taken

    /// Claims the reward of a task, or of the chapter. MESSAGE_GREEN_POINT_UPDATE of the quests.
    void getTaskRewardReq(int64_t taskId);
    void getChapterRewardReq(int64_t chapter);
};
