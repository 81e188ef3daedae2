#include "app/records/serverTime.h"

#include <chrono>
#include <utility>

namespace {
std::function<int64_t()>& serverClock() {
    static std::function<int64_t()> clock;
    return clock;
}
}  // namespace

int64_t serverTime() {
    if (const auto& clock = serverClock()) return clock();
    return std::chrono::duration_cast<std::chrono::seconds>(std::chrono::system_clock::now().time_since_epoch()).count();
}

void setServerClock(std::function<int64_t()> clock) { serverClock() = std::move(clock); }
