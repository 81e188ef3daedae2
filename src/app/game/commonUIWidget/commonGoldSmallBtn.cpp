/*
 * Shows a countdown on a small button and reports its end. showOwn() fixes the end as a server
 * time, and a timer has count() work out the rest from it, so late ticks add no error.
 */
#include "app/game/commonUIWidget/commonGoldSmallBtn.h"

#include "app/common/format.h"
#include "app/common/timers.h"
#include "app/game/viewClass.h"
#include "app/records/serverTime.h"

REGISTER_VIEW(commonGoldSmallBtn)

static constexpr commonGoldBtn::Form form{.layout = "commonGoldSmallBtn", .button = "Button_small", .skin = "small", .rowBelowTop = 20, .badge = {64, 20}};
commonGoldSmallBtn::commonGoldSmallBtn(engine::Body body) : commonGoldBtn(std::move(body), form) {}

void commonGoldSmallBtn::showOwn(const Param& param) {
    icon_.setFrame("icon_hourglass.png");
    VeskDManagerRemoveTimer(id(), timer_);
    const int64_t end = serverTime() + int64_t(param.time);
    count(param, end);
    timer_ = VeskdCreateTimer(id(), [this, param, end](float) { count(param, end); });
}

void commonGoldSmallBtn::count(const Param& param, int64_t end) {
    const double left = double(std::max<int64_t>(0, end - serverTime()));
    const std::string time = VeskDConvertSecondToString(left);
    showAmount(param.timeLast ? param.timeLast(time, left) : time);
    // Without a running timer only the text is updated.
    if (left > 0 || !timer_) return;
    // The timer is gone and its number cleared before the listener runs, so the listener can start
    // a new countdown.
    VeskDManagerRemoveTimer(id(), std::exchange(timer_, 0));
    param.timeEndListener();
}
