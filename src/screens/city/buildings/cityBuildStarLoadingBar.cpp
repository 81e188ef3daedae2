/*
 * Shows a countdown as text and bar from a queue's remaining time. initData() stores the queue and
 * beginTime() replaces a running timer, whose ticks call updateTime() until no time is left.
 */
#include "screens/city/buildings/cityBuildStarLoadingBar.h"

#include "base/text/format.h"
#include "engine/object/value.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(cityBuildStarLoadingBar)

void cityBuildStarLoadingBar::open(const engine::Value& record) {
    const int64_t total = record.value("total", int64_t{600});
    initData({.totaltime = total, .endTime = serverTime() + record.value("left", total / 4)});
}

void cityBuildStarLoadingBar::initData(const Queue& queue) {
    queue_ = queue;
    beginTime();
}

void cityBuildStarLoadingBar::beginTime() {
    endTime();
    if (updateTime()) timeHandler_ = VeskdCreateTimer(id(), [this](float) { updateTime(); });
}
// The handle is zeroed before the removal, so a second call does nothing.
void cityBuildStarLoadingBar::endTime() {
    if (timeHandler_) VeskDManagerRemoveTimer(id(), std::exchange(timeHandler_, 0));
}

/// False when the queue has ended: the bar stays full.
bool cityBuildStarLoadingBar::updateTime() {
    // The total must not be negative, being clamp's upper bound. With 600 in total and 150 left
    // the bar stands at 75.
    const int64_t total = queue_.ottime.value_or(queue_.totaltime), left = std::clamp<int64_t>(queue_.remaining(), 0, total);
    time_.setText(VeskDConvertSecondToString(double(left)));
    loadingBar_.setPercent(total > 0 ? float(total - left) * 100 / float(total) : 100);
    if (left <= 0) endTime();
    return left > 0;
}
