#pragma once
#include <memory>
#include <set>
#include <unordered_map>

#include "engine/object/fn.h"
#include "engine/object/object.h"

namespace engine {
class Node;
using TimerId = uint64_t;  // never reused; 0 = nothing was scheduled

/// Timers in steps of the clock that holds it: lower priority first, then in the order of arming, each at most once a step.
/// A timer ends with its owner. Only those that are due cost time.
class Scheduler {
public:
    Scheduler();
    ~Scheduler();
    Scheduler(const Scheduler&) = delete;
    Scheduler& operator=(const Scheduler&) = delete;
    /// Interval 0: every step, from the next one on. Negative: nothing. `fn` gets the seconds since its last call.
    TimerId every(OwnerId owner, float seconds, Fn<float> fn, int priority = 0);
    TimerId once(OwnerId owner, float seconds, Fn<> fn);
    /// One pending call for each owner and key: a new one replaces it or, with `keep`, is dropped.
    TimerId later(OwnerId owner, std::string_view key, Fn<> fn, float seconds = 0.001f, bool keep = false);
    /// A call that waits for ready(), for the end of work done elsewhere. It never comes once the owner is gone.
    TimerId await(OwnerId owner, Fn<> fn);
    void ready(TimerId id);  // it is called in the next step
    void cancel(TimerId id);
    void cancelAll(OwnerId owner);
    void pause(OwnerId owner, bool paused);
    bool pending(TimerId id) const;
    void step(float dt);

private:
    struct Timer;
    Timer& add(OwnerId owner, double seconds, Fn<float> fn);
    void fire(Timer& timer);
    void erase(Timer& timer);

    std::unordered_map<TimerId, std::unique_ptr<Timer>> timers_;
    std::unordered_map<OwnerId, Timer*> newest_;  // of each owner, linked to its older ones
    std::set<std::pair<double, TimerId>> due_;
    double now_ = 0;
    bool stepping_ = false;
};

/// Ends them in every scheduler.
void endTimersOf(OwnerId owner);
void pauseTimersOf(OwnerId owner, bool paused);

/// Time for nodes and timers that their holder may pause, slow down or step by hand. Timers advance before actions.
class Clock : public Object {
public:
    Scheduler& scheduler() { return scheduler_; }
    void setPaused(bool paused) { paused_ = paused; }
    void setSpeed(float speed) { speed_ = speed; }
    void step(float dt);

    /// Nodes with actions, timelines or particles ask to be advanced; they end it by returning false from Node::advance().
    void join(Node& node);
    void leave(Node& node);

private:
    Scheduler scheduler_;
    std::vector<WeakRef<Node>> moving_;
    bool paused_ = false;
    float speed_ = 1;
};

Clock& mainClock();
Scheduler& scheduler();  // the main clock's
uint64_t stepCount();
double steadySeconds();  // measures; never set back
double wallSeconds();    // the device's time, since 1970
/// From now on that is a time of its own, which begins in 2025 and passes with the steps.
void startHandClock();
void moveHandClock(int64_t seconds);
}  // namespace engine
