#include "base/records/serverTime.h"

#include <utility>

#include "engine/time/clock.h"

namespace {
std::function<int64_t()>& serverClock() {
    static std::function<int64_t()> clock;
    return clock;
}
}  // namespace

int64_t serverTime() {
    if (const auto& clock = serverClock()) return clock();
    return int64_t(engine::wallSeconds());
}

void setServerClock(std::function<int64_t()> clock) { serverClock() = std::move(clock); }
