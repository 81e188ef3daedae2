#include "engine/object/valueIn.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr double tolerance = 1e-6;  // so that 30 steps are half a second
constexpr double never = std::numeric_limits<double>::infinity();

std::vector<Scheduler*>& schedulers() {
    static std::vector<Scheduler*>& all = *new std::vector<Scheduler*>;
    return all;
}
}  // namespace

struct Scheduler::Timer {
    TimerId id;
    OwnerId owner;
    Fn<float> fn;
    double due, lastCall;     // on the scheduler's time; while paused, counted from the pause
    double interval = never;  // of one that repeats
    int priority = 0;
    bool paused = false;
    std::string key;
    Timer *older = nullptr, *newer = nullptr;  // of the same owner
};

Scheduler::Scheduler() { schedulers().push_back(this); }
Scheduler::~Scheduler() { std::erase(schedulers(), this); }

Scheduler::Timer& Scheduler::add(OwnerId owner, double seconds, Fn<float> fn) {
    static TimerId last = 0;
    const TimerId id = ++last;
    Timer& timer = *(timers_[id] = std::make_unique<Timer>(Timer{id, owner, std::move(fn), now_ + seconds, now_}));
    Timer*& newest = newest_[owner];
    timer.older = newest;
    if (newest) newest->newer = &timer;
    newest = &timer;
    if (timer.due != never) due_.insert({timer.due, id});
    return timer;
}

void Scheduler::erase(Timer& timer) {
    due_.erase({timer.due, timer.id});
    if (timer.older) timer.older->newer = timer.newer;
    if (timer.newer) timer.newer->older = timer.older;
    else if (timer.older) newest_[timer.owner] = timer.older;
    else newest_.erase(timer.owner);
    const auto kept = timers_.extract(timer.id);  // what its call-back holds may end more timers
}

TimerId Scheduler::every(OwnerId owner, float seconds, Fn<float> fn, int priority) {
    if (seconds < 0) return 0;
    Timer& timer = add(owner, seconds, std::move(fn));
    timer.interval = seconds;
    timer.priority = priority;
    return timer.id;
}

TimerId Scheduler::once(OwnerId owner, float seconds, Fn<> fn) {
    if (seconds < 0) return 0;
    return add(owner, seconds, [fn = std::move(fn)](float) { fn(); }).id;
}

TimerId Scheduler::later(OwnerId owner, std::string_view key, Fn<> fn, float seconds, bool keep) {
    for (Timer* timer = valueIn(newest_, owner); timer; timer = timer->older) {
        if (timer->key != key) continue;
        if (keep) return timer->id;
        erase(*timer);
        break;
    }
    const TimerId id = once(owner, seconds, std::move(fn));
    if (id) timers_[id]->key = key;
    return id;
}

TimerId Scheduler::await(OwnerId owner, Fn<> fn) {
    return add(owner, never, [fn = std::move(fn)](float) { fn(); }).id;
}

void Scheduler::ready(TimerId id) {
    const auto found = timers_.find(id);
    if (found == timers_.end()) return;
    Timer& timer = *found->second;
    due_.erase({timer.due, id});
    timer.due = timer.paused ? 0 : now_;
    if (!timer.paused) due_.insert({timer.due, id});
}

void Scheduler::cancel(TimerId id) {
    if (const auto found = timers_.find(id); found != timers_.end()) erase(*found->second);
}

void Scheduler::cancelAll(OwnerId owner) {
    for (auto newest = newest_.find(owner); newest != newest_.end(); newest = newest_.find(owner)) erase(*newest->second);
}

void Scheduler::pause(OwnerId owner, bool paused) {
    for (Timer* timer = valueIn(newest_, owner); timer; timer = timer->older) {
        if (timer->paused == paused) continue;
        timer->paused = paused;
        due_.erase({timer->due, timer->id});
        const double shift = paused ? -now_ : now_;
        timer->due += shift;
        timer->lastCall += shift;
        if (!paused && timer->due != never) due_.insert({timer->due, timer->id});
    }
}

bool Scheduler::pending(TimerId id) const { return timers_.contains(id); }

void Scheduler::fire(Timer& timer) {
    const Fn<float> fn = timer.fn;
    const float passed = float(now_ - timer.lastCall);
    if (timer.interval == never) {
        erase(timer);
    } else {
        due_.erase({timer.due, timer.id});  // it is there again when its owner was paused and resumed in this step
        timer.lastCall = now_;
        timer.due = std::max(timer.due + timer.interval, now_);  // no catching up
        due_.insert({timer.due, timer.id});
    }
    fn(passed);
}

void Scheduler::step(float dt) {
    if (stepping_) return;
    stepping_ = true;
    now_ += dt;
    // Taken out first: what is armed by the calls waits for the next step.
    std::vector<std::pair<int, TimerId>> firing;
    const auto end = due_.upper_bound({now_ + tolerance, std::numeric_limits<TimerId>::max()});
    for (auto due = due_.begin(); due != end; ++due) firing.push_back({timers_[due->second]->priority, due->second});
    due_.erase(due_.begin(), end);
    std::sort(firing.begin(), firing.end());
    for (const auto& [priority, id] : firing)
        if (const auto found = timers_.find(id); found != timers_.end() && !found->second->paused) fire(*found->second);
    stepping_ = false;
}

void endTimersOf(OwnerId owner) {
    for (Scheduler* scheduler : schedulers()) scheduler->cancelAll(owner);
}
void pauseTimersOf(OwnerId owner, bool paused) {
    for (Scheduler* scheduler : schedulers()) scheduler->pause(owner, paused);
}
}  // namespace engine
