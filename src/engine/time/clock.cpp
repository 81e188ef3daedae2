#include "engine/time/clock.h"

#include "engine/scene/node.h"

namespace engine {
struct Scheduler::Timer {
    TimerId id = 0;
    OwnerId owner = 0;
    std::string key;
    double interval = 0, left = 0, passed = 0;
    bool repeats = false, paused = false, dead = false;
    int priority = 0;
    Fn<float> fn;
};

Scheduler::Scheduler() = default;
Scheduler::~Scheduler() = default;

TimerId Scheduler::add(Timer timer) {
    static TimerId next = 1;
    timer.id = next++;
    timers_.push_back(std::move(timer));
    return timers_.back().id;
}

TimerId Scheduler::every(OwnerId owner, float seconds, Fn<float> fn, int priority) {
    if (seconds < 0) return 0;
    return add({.owner = owner, .interval = seconds, .left = seconds, .repeats = true, .priority = priority, .fn = std::move(fn)});
}

TimerId Scheduler::once(OwnerId owner, float seconds, Fn<> fn) {
    if (seconds < 0) return 0;
    return add({.owner = owner, .left = seconds, .fn = [fn = std::move(fn)](float) { fn(); }});
}

TimerId Scheduler::later(OwnerId owner, std::string_view key, Fn<> fn, float seconds, bool keep) {
    for (Timer& timer : timers_) {
        if (timer.dead || timer.owner != owner || timer.key != key) continue;
        if (keep) return timer.id;
        timer.dead = true;
    }
    const TimerId id = once(owner, seconds, std::move(fn));
    if (id) timers_.back().key = key;
    return id;
}

TimerId Scheduler::await(OwnerId owner, Fn<> fn) { return once(owner, std::numeric_limits<float>::max(), std::move(fn)); }

void Scheduler::ready(TimerId id) {
    for (Timer& timer : timers_)
        if (timer.id == id) timer.left = 0;
}

void Scheduler::cancel(TimerId id) {
    for (Timer& timer : timers_)
        if (timer.id == id) timer.dead = true;
}

void Scheduler::cancelAll(OwnerId owner) {
    for (Timer& timer : timers_)
        if (timer.owner == owner) timer.dead = true;
}

void Scheduler::pause(OwnerId owner, bool paused) {
    for (Timer& timer : timers_)
        if (timer.owner == owner) timer.paused = paused;
}

bool Scheduler::pending(TimerId id) const {
    return std::any_of(timers_.begin(), timers_.end(), [&](const Timer& timer) { return timer.id == id && !timer.dead; });
}

void Scheduler::step(float dt) {
    if (stepping_) return;
    stepping_ = true;
    std::erase_if(timers_, [](const Timer& timer) { return timer.dead; });
    std::stable_sort(timers_.begin(), timers_.end(), [](const Timer& a, const Timer& b) { return a.priority < b.priority; });
    // Timers armed while others run stand behind `count` and wait for the next step.
    for (size_t i = 0, count = timers_.size(); i < count; ++i) {
        Timer& timer = timers_[i];
        if (timer.dead || timer.paused) continue;
        timer.passed += dt;
        timer.left -= dt;
        if (timer.left > 1e-6) continue;
        const Fn<float> fn = timer.fn;
        const float passed = static_cast<float>(std::exchange(timer.passed, 0));
        if (timer.repeats) timer.left = std::max(timer.left + timer.interval, 0.0);
        else timer.dead = true;
        fn(passed);  // may add timers and so move them all: `timer` is not used after it
    }
    stepping_ = false;
}

void Clock::step(float dt) {
    if (paused_) return;
    dt *= speed_;
    scheduler_.step(dt);
    for (size_t i = 0, count = moving_.size(); i < count; ++i)
        if (const Ref<Node> node = moving_[i].get(); node && !node->advance(dt)) moving_[i] = {};
    std::erase_if(moving_, [](const WeakRef<Node>& node) { return !node.get(); });
}

void Clock::join(Node& node) { moving_.push_back(&node); }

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
