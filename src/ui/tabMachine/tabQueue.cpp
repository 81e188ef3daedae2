/*
 * Keeps waiting tasks sorted by rising priority and runs the last one as sub t1; when that ends,
 * t2 fetches the next.
 */
#include "ui/tabMachine/tabQueue.h"

#include "ui/tabMachine/tabs.h"

tabQueue::tabQueue() : context({.steps = {{"t2", {[this] { startNextTask(); }}}}, .own = {.event = g_t::empty_event}}) {}

void tabQueue::add(Task task) {
    const auto twin = std::ranges::find(queue_, task.tag, &Task::tag);
    const bool replaces = task.duplicateAction != DUPLICATE_ACTION::NONE && twin != queue_.end();
    if (replaces && task.duplicateAction == DUPLICATE_ACTION::IGNORE) return;
    if (replaces && task.duplicateAction == DUPLICATE_ACTION::MERGE) task = task.merge(task, *twin);
    // With equal priority the newcomer takes over the twin's place, and so its turn.
    if (replaces && task.priority == twin->priority) {
        *twin = std::move(task);
    } else {
        if (replaces) queue_.erase(twin);
        // Lands before its equals, farther from the end, so older ones run first: 5 added to [1,
        // 5, 9] goes to index 1.
        queue_.insert(std::ranges::lower_bound(queue_, task.priority, {}, &Task::priority), std::move(task));
    }
    startNextTask();
}

void tabQueue::startNextTask() {
    if (getCurTask() || queue_.empty()) return;
    const Task task = std::move(queue_.back());
    queue_.pop_back();
    call(task.tab, "t1");
}
