/*
 * Lets timers of the engine's scheduler be found and cancelled by their target. Creators that use
 * this scheduler pass the new id through registered() into a table of ids by target, and the
 * remove functions cancel what is listed there. The Custom functions work on a scheduler given by
 * the caller and bypass the table. Timers that have fired may stay listed for a while, so finding
 * one does not mean that it is still pending.
 */
#include "ui/timers.h"

#include "engine/action/action.h"
#include "engine/scene/node.h"

using engine::Fn;
using engine::OwnerId;
using engine::Scheduler;
using engine::TimerId;

namespace {
using Timers = std::unordered_map<OwnerId, std::vector<TimerId>>;
Timers& timersOf() {
    static Timers& timers = *new Timers;  // views that outlive main() still ask
    return timers;
}

TimerId registered(OwnerId target, TimerId timer) {
    // later() may give back an id that is listed already; it must not be entered twice.
    if (!VeskDManagerFindTimerByTargetHandle(target, timer)) VeskDManagerAddTimer(target, timer);
    return timer;
}
}  // namespace

TimerId VeskdCreateTimer(OwnerId target, Fn<float> fn, bool perFrame, int priority) {
    // Without perFrame the interval is one second.
    return registered(target, engine::scheduler().every(target, perFrame ? 0 : 1, std::move(fn), priority));
}
TimerId VeskDCreateTimerEx(OwnerId target, Fn<float> fn, float time) {
    return registered(target, engine::scheduler().every(target, time, std::move(fn)));
}
TimerId VeskDCreateDelayTimer(OwnerId target, Fn<> fn, float delay) {
    return registered(target, engine::scheduler().once(target, delay, std::move(fn)));
}
TimerId VeskDDelayCallOnce(OwnerId target, std::string_view key, Fn<> fn, float time, bool checkHandle) {
    return registered(target, engine::scheduler().later(target, key, std::move(fn), time, checkHandle));
}
TimerId VeskDIntervalCallOnce(OwnerId target, std::string_view key, Fn<> fn, float time, bool call) {
    // Copied rather than moved, because fn may still be called below.
    const TimerId timer = engine::scheduler().later(target, key, fn, time, true);
    // Asked before registering, which would make the answer false each time. An id that is already
    // listed does not call fn at once again.
    const bool isFirst = !VeskDManagerFindTimerByTargetHandle(target, timer);
    registered(target, timer);
    if (call && isFirst) fn();
    return timer;
}
void VeskDCallOnNextFrame(engine::Node& target, Fn<> fn, float delay) {
    // This is an action of the node and not a timer, so the remove functions here do not reach it.
    target.run(engine::sequence({engine::delay(delay), engine::call(std::move(fn))}));
}

TimerId VeskDCreateTimerCustom(Scheduler& scheduler, OwnerId target, Fn<float> fn, bool perFrame) {
    // Not listed, because the table cancels through engine::scheduler(). The caller must cancel it
    // on the same scheduler.
    return scheduler.every(target, perFrame ? 0 : 1, std::move(fn));
}
TimerId VeskDCreateTimerCustomEx(Scheduler& scheduler, OwnerId target, Fn<float> fn, float time) {
    return scheduler.every(target, time, std::move(fn));
}
void VeskDManagerRemoveTimerCustom(Scheduler& scheduler, OwnerId, TimerId timer) { scheduler.cancel(timer); }

void VeskDManagerAddTimer(OwnerId target, TimerId timer) {
    if (!timer) return;
    constexpr size_t most = 64;  // of those that have fired, for targets that live long
    auto& timers = timersOf()[target];
    // From 64 entries on, each addition first drops those no longer pending. If all are pending,
    // the list grows beyond 64.
    if (timers.size() >= most) std::erase_if(timers, [](TimerId each) { return !engine::scheduler().pending(each); });
    timers.push_back(timer);
}

void VeskDManagerRemoveTimer(OwnerId target, TimerId timer) {
    // An id listed under another target is left running. Past this check the id is sure to be
    // found for erasing.
    if (!VeskDManagerFindTimerByTargetHandle(target, timer)) return;
    engine::scheduler().cancel(timer);
    auto& timers = timersOf()[target];
    timers.erase(std::ranges::find(timers, timer));
}

void VeskDManagerRemoveTimerByTarget(OwnerId target) {
    // The list leaves the table before anything is cancelled, so the loop is not disturbed if
    // cancelling leads back here.
    const auto timers = timersOf().extract(target);
    if (timers.empty()) return;
    for (const TimerId timer : timers.mapped()) engine::scheduler().cancel(timer);
}

void VeskDManagerRemoveAllTimer() {
    // The table is emptied first, and the loop works on the old contents.
    for (const auto& [target, timers] : std::exchange(timersOf(), {}))
        for (const TimerId timer : timers) engine::scheduler().cancel(timer);
}

bool VeskDManagerFindTimerByTarget(OwnerId target) {
    const auto timers = timersOf().find(target);
    // Removing single timers can leave an empty list behind, so the entry alone proves nothing.
    return timers != timersOf().end() && !timers->second.empty();
}
bool VeskDManagerFindTimerByTargetHandle(OwnerId target, TimerId timer) {
    const auto timers = timersOf().find(target);
    return timers != timersOf().end() && std::ranges::find(timers->second, timer) != timers->second.end();
}
