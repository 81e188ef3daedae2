#pragma once
#include "ui/tabMachine/context.h"

/// Runs tasks one at a time, the most urgent first. It waits for more until it is stopped.
class tabQueue : public context {
public:
    /// What becomes of a task when one with the same tag is waiting already.
    enum class DUPLICATE_ACTION { NONE, REPLACE, IGNORE, MERGE };
    struct Task {
        Tab tab;
        double priority = 0;  // higher ones first; of equal ones the older
        std::string tag;
        DUPLICATE_ACTION duplicateAction = DUPLICATE_ACTION::NONE;
        std::function<Task(const Task& added, const Task& waiting)> merge;
    };
    tabQueue();
    void add(Task task);
    /// Removes waiting ones.
    void removeAllByTag(std::string_view tag) {
        std::erase_if(queue_, [&](const Task& task) { return task.tag == tag; });
    }
    context* getCurTask() const { return getSub("t1"); }

private:
    void startNextTask();
    std::vector<Task> queue_;  // the next one stands last
};
