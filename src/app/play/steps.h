#pragma once
#include "engine/object/fn.h"
#include "engine/object/types.h"

namespace play {
constexpr float patience = 2;  // seconds of game time for which a command waits

/// Whatever lets time pass for a player does it here.
void step();
/// Steps until it holds; false when it still doesn't after that time.
bool waitUntil(const std::function<bool()>& holds, float seconds = patience);
/// The window gets the shape of a screen that is so high, in points.
void setHeight(float height);

/// Somebody who looks on while a script is played.
struct Onlooker {
    engine::Fn<std::string_view> beforeCommand;
    engine::Fn<> afterStep;
    engine::Fn<> beforeAction;  // the player is about to act on what he sees; time may pass in it
    engine::Fn<engine::Vec2> tap;
    engine::Fn<> afterAction;
};
Onlooker& onlooker();
}  // namespace play
