#include "screens/worldMap/marchLists/refreshThrottle.h"

#include "base/calendar.h"

static constexpr float MIN_TIME = 2;

bool RefreshThrottle::needRefresh() {
    if (delay_) return false;
    const double passed = last_ ? VeskDGetSocketTime() - *last_ : MIN_TIME;
    if (passed < MIN_TIME && passed >= freeSeconds_) delay_ = MIN_TIME;
    else last_ = VeskDGetSocketTime();
    return !delay_;
}

bool RefreshThrottle::isDue(float dt) {
    if (!delay_ || (*delay_ -= dt) > 0) return false;
    delay_.reset();
    return true;
}

void RefreshThrottle::refreshed() {
    delay_.reset();
    last_ = VeskDGetSocketTime();
}
