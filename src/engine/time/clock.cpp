#include "engine/time/clock.h"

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
double wallSeconds() { return std::chrono::duration<double>(std::chrono::system_clock::now().time_since_epoch()).count(); }
}  // namespace engine
