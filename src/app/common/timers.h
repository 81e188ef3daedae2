#pragma once
#include "engine/time/clock.h"

// Timers belong to a target, mostly a view, and end when it leaves the scene.

/// Every frame, or once a second.
engine::TimerId VeskdCreateTimer(engine::OwnerId target, engine::Fn<float> fn, bool perFrame = false, int priority = 0);
/// Every `time` seconds, 0 = every frame.
engine::TimerId VeskDCreateTimerEx(engine::OwnerId target, engine::Fn<float> fn, float time);
/// Once, after `delay` seconds.
engine::TimerId VeskDCreateDelayTimer(engine::OwnerId target, engine::Fn<> fn, float delay);
/// Once, in the next step or after `time` seconds, however often it is asked for: the last call holds and begins the wait anew; with
/// `checkHandle` the first one holds. Every target has keys of its own.
engine::TimerId VeskDDelayCallOnce(engine::OwnerId target, std::string_view key, engine::Fn<> fn, float time = 0.001f, bool checkHandle = false);
void VeskDManagerRemoveTimer(engine::OwnerId target, engine::TimerId timer);
void VeskDManagerRemoveTimerByTarget(engine::OwnerId target);
