#include "state/realm/realmClock.h"

#include "engine/time/clock.h"

static constexpr int64_t endOfTime = 7258118400;  // the year 2200

bool RealmClock::start(bool byHand, std::optional<int64_t> saved) {
    const bool isTime = !saved || (*saved >= 0 && *saved <= endOfTime);
    byHand_ = byHand;
    ahead_ = 0;
    latest_ = isTime ? saved.value_or(0) : 0;
    if (!byHand) return isTime;
    engine::startHandClock();
    engine::moveHandClock(std::max<int64_t>(0, latest_ - int64_t(engine::wallSeconds())));
    return isTime;
}

int64_t RealmClock::now() {
    const auto shown = int64_t(engine::wallSeconds());
    ahead_ = std::max(ahead_, latest_ - shown);
    return latest_ = std::min(shown + ahead_, endOfTime);
}

int64_t RealmClock::after(int64_t seconds) { return std::clamp(now() + std::clamp(seconds, -endOfTime, endOfTime), int64_t{0}, endOfTime); }

void RealmClock::move(int64_t seconds) {
    const int64_t before = now();
    latest_ = after(seconds);
    if (byHand_) engine::moveHandClock(latest_ - before);
    else ahead_ += latest_ - before;
}
