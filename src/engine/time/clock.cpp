#include "engine/time/clock.h"

#include "engine/loop/loop.h"
#include "engine/scene/node.h"

namespace engine {
void Clock::step(float dt) {
    if (paused_) return;
    dt *= speed_;
    scheduler_.step(dt);
    for (size_t i = 0, count = moving_.size(); i < count; ++i)  // those who join now wait for the next step
        if (const Ref<Node> node = moving_[i].get(); node && !node->advance(dt)) moving_[i] = {};
    std::erase_if(moving_, [](const WeakRef<Node>& node) { return !node.get(); });
}

void Clock::join(Node& node) { moving_.push_back(&node); }
void Clock::leave(Node& node) {
    for (WeakRef<Node>& each : moving_)
        if (each.get() == &node) each = {};
}

Clock& mainClock() {
    static const Ref<Clock>& clock = *new Ref<Clock>(create<Clock>());
    return *clock;
}
Scheduler& scheduler() { return mainClock().scheduler(); }

double steadySeconds() {
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

namespace {
struct HandClock {
    double begins;
    uint64_t firstStep;
};
std::optional<HandClock> handClock;
}  // namespace

void startHandClock() {
    constexpr double summerOf2025 = 1750000000;
    handClock = {summerOf2025, stepCount()};
}
void moveHandClock(int64_t seconds) { handClock->begins += double(seconds); }
double wallSeconds() {
    if (handClock) return handClock->begins + double(stepCount() - handClock->firstStep) / stepsInSecond;
    return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count();
}
}  // namespace engine
