#pragma once
#include "engine/time/clock.h"

// Timers belong to a target, mostly a view, and end when it leaves the scene. A target may also be engine::ownerKey("a name").

/// Every frame, or once a second.
engine::TimerId VeskdCreateTimer(engine::OwnerId target, engine::Fn<float> fn, bool perFrame = false, int priority = 0);
/// Every `time` seconds, 0 = every frame. Nothing when it is negative.
engine::TimerId VeskDCreateTimerEx(engine::OwnerId target, engine::Fn<float> fn, float time);
/// Once, after `delay` seconds.
engine::TimerId VeskDCreateDelayTimer(engine::OwnerId target, engine::Fn<> fn, float delay);
/// Once, in the next step or after `time` seconds, however often it is asked for: the last call holds and begins the wait anew; with
/// `checkHandle` the first one holds. Every target has keys of its own.
engine::TimerId VeskDDelayCallOnce(engine::OwnerId target, std::string_view key, engine::Fn<> fn, float time = 0.001f,
                                   bool checkHandle = false);
/// The same, the first call of a burst holds; with `call` it also acts at once.
engine::TimerId VeskDIntervalCallOnce(engine::OwnerId target, std::string_view key, engine::Fn<> fn, float time = 0.001f,
                                      bool call = false);
/// In the next step, if the node is still there and moving.
void VeskDCallOnNextFrame(engine::Node& target, engine::Fn<> fn, float delay = 0.0001f);

/// On a scheduler that its owner steps: these are not ended with the others.
engine::TimerId VeskDCreateTimerCustom(engine::Scheduler& scheduler, engine::OwnerId target, engine::Fn<float> fn, bool perFrame = false);
/// The same every `time` seconds.
engine::TimerId VeskDCreateTimerCustomEx(engine::Scheduler& scheduler, engine::OwnerId target, engine::Fn<float> fn, float time);
void VeskDManagerRemoveTimerCustom(engine::Scheduler& scheduler, engine::OwnerId target, engine::TimerId timer);  // ends one of them

// --- The register of all that is made here, but for the custom ones

/// Also ends a timer of the engine's main scheduler with the others of that target.
void VeskDManagerAddTimer(engine::OwnerId target, engine::TimerId timer);
/// Nothing happens to a timer of another target.
void VeskDManagerRemoveTimer(engine::OwnerId target, engine::TimerId timer);
void VeskDManagerRemoveTimerByTarget(engine::OwnerId target);  // ends all of its timers
void VeskDManagerRemoveAllTimer();                             // ends everybody's
/// Also true for one that has been called and was the last: until the target's timers are removed.
bool VeskDManagerFindTimerByTarget(engine::OwnerId target);
bool VeskDManagerFindTimerByTargetHandle(engine::OwnerId target, engine::TimerId timer);  // the same for one timer
