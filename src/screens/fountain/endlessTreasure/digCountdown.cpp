/*
 * Drives a text, and a bar if one is given, from the end time of the running treasure queue, and
 * passes the caller's callback on for when that time runs out; the fixed variant stops a countdown
 * and writes a plain duration.
 */
#include "screens/fountain/endlessTreasure/digCountdown.h"

#include "base/constants/queueTypeDef.h"
#include "base/text/format.h"
#include "state/queues/queueCtrl.h"
#include "ui/timers.h"
#include "ui/widgets/timerLabel.h"

void countDigDown(baseView& view, engine::Text& text, engine::ProgressBar* bar, engine::Fn<> over) {
    const auto queue = VeskDGetCtrl<queueCtrl>().queryQueue(gQueueTypeDef::endless_treasure_queue);
    timerLabel& label = VeskDCreateTimerLabel(text);
    if (!queue) return;
    // The share already dug, in percent: with a total of 200 s and 50 s left, (200 - 50) * 100 /
    // 200 gives 75.
    const auto show = [bar, total = double(queue->totaltime)](double left) {
        if (bar) bar->setPercent(float((total - left) * 100 / total));
    };
    show(double(queue->remaining()));
    if (queue->remaining() <= 0) {  // the realm is about to end it: once a second is often enough to ask
        label.setString(VeskDConvertSecondToString(0));
        // The callbacks given here redraw their view, which can lead back to this function, so the
        // question repeats while the queue stays at zero.
        VeskDDelayCallOnce(view.id(), "digIsOver", std::move(over), 1);
        return;
    }
    label.setTimeUpdateListener(show);
    label.setTimeEndListener(std::move(over));
    // Worked out anew from the end time at each call, so a late tick adds no error.
    label.beginTimeNode([ends = queue->endTime] { return double(ends - serverTime()); });
}

void showFixedTime(engine::Text& text, int64_t seconds) {
    timerLabel& label = VeskDCreateTimerLabel(text);
    label.removeTime();
    label.setString(VeskDConvertSecondToString(double(seconds)));
}
