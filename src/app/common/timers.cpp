/*
 * Passes every timer request to the engine's one scheduler, which keeps the timers; the id it
 * returns is what cancels a single timer later.
 */
#include "app/common/timers.h"

using engine::Fn;
using engine::OwnerId;
using engine::TimerId;

TimerId VeskdCreateTimer(OwnerId target, Fn<float> fn, bool perFrame, int priority) {
    return engine::scheduler().every(target, perFrame ? 0 : 1, std::move(fn), priority);
}
TimerId VeskDCreateTimerEx(OwnerId target, Fn<float> fn, float time) { return engine::scheduler().every(target, time, std::move(fn)); }
TimerId VeskDCreateDelayTimer(OwnerId target, Fn<> fn, float delay) { return engine::scheduler().once(target, delay, std::move(fn)); }
TimerId VeskDDelayCallOnce(OwnerId target, std::string_view key, Fn<> fn, float time, bool checkHandle) {
    return engine::scheduler().later(target, key, std::move(fn), time, checkHandle);
}
// The id alone picks the timer; the target is not compared with its owner.
void VeskDManagerRemoveTimer(OwnerId, TimerId timer) { engine::scheduler().cancel(timer); }
void VeskDManagerRemoveTimerByTarget(OwnerId target) { engine::scheduler().cancelAll(target); }
