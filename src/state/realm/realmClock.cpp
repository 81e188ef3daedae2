#include "state/realm/realmClock.h"

#include "engine/time/clock.h"

namespace {
constexpr int64_t handClockStart = 1750000000;  // where the time of a new kingdom begins when it is moved by hand
constexpr int64_t endOfTime = 7258118400;       // the year 2200
constexpr int stepsInSecond = 60;
}  // namespace

bool RealmClock::start(bool byHand, std::optional<int64_t> saved) {
    const bool isTime = !saved || (*saved >= 0 && *saved <= endOfTime);
    byHand_ = byHand;
    firstStep_ = engine::stepCount();
    ahead_ = 0;
    latest_ = isTime ? saved.value_or(0) : 0;
    return isTime;
}

int64_t RealmClock::source() const {
    return byHand_ ? handClockStart + int64_t((engine::stepCount() - firstStep_) / stepsInSecond) : int64_t(engine::wallSeconds());
}

int64_t RealmClock::now() {
    const int64_t shown = source();
    ahead_ = std::max(ahead_, latest_ - shown);
    return latest_ = std::min(shown + ahead_, endOfTime);
}

int64_t RealmClock::after(int64_t seconds) { return std::clamp(now() + std::clamp(seconds, -endOfTime, endOfTime), int64_t{0}, endOfTime); }

void RealmClock::move(int64_t seconds) {
    latest_ = after(seconds);
    ahead_ = latest_ - source();
}
