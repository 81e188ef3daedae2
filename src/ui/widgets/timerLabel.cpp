#include "ui/widgets/timerLabel.h"

#include "base/records/serverTime.h"
#include "base/text/format.h"
#include "ui/timers.h"
#include "ui/viewClass.h"

REGISTER_VIEW(timerLabel)

timerLabel::timerLabel(engine::Body text)
    : baseView(std::move(text)),
      text_(dynamic_cast<engine::Text*>(&node()) ? static_cast<engine::Text&>(node()) : child<engine::Text>("Text_time")) {}

void timerLabel::beginTime(double seconds) {
    beginTimeNode([end = double(serverTime()) + seconds] { return end - double(serverTime()); });
}

void timerLabel::beginTimeNode(std::function<double()> secondsLeft) {
    removeTime();
    left_ = std::move(secondsLeft);
    timeNumber = std::max(0.0, left_());
    show();
    // More often than once a second: it follows the server's clock, not the start of the count.
    timer_ = VeskDCreateTimerEx(
        id(), [this](float) { tick(); }, timeNumber > 0 ? 0.2f : 0);
}

void timerLabel::tick() {
    const double left = std::max(0.0, left_());
    if (left > 0 && std::ceil(left) == std::ceil(timeNumber)) return;
    timeNumber = left;
    show();
    if (left <= 0) removeTime();
    eachSecond_(left);
    if (left <= 0) ended_();
}

void timerLabel::show() {
    const std::string time = VeskDConvertSecondToString(std::ceil(timeNumber));
    text_.setMarkup(wording_ ? wording_(time, timeNumber) : time);
}

void timerLabel::setTimeLast(std::function<engine::Markup(const std::string&, double)> text) {
    wording_ = std::move(text);
    if (timer_) show();
}

void timerLabel::removeTime() { VeskDManagerRemoveTimer(id(), std::exchange(timer_, 0)); }

timerLabel& VeskDCreateTimerLabel(engine::Text& label) {
    timerLabel& counting = label.attach<timerLabel>();
    counting.removeTime();
    counting.setTimeLast(nullptr);
    counting.setTimeUpdateListener(nullptr);
    counting.setTimeEndListener(nullptr);
    return counting;
}
