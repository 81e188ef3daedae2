#pragma once
#include <optional>

#include "engine/input/touch.h"

/// A tap has brought or closed a panel, spent something, or put another button in the place of the one that it hit: the second half of a
/// hasty double tap must not hit what is now under the finger.
void shieldFromSecondTap(std::optional<engine::Vec2> finger = {});                    // else where it last left the screen
bool isSecondTap(const engine::input::Lift& first, const engine::input::Lift& next);  // the second half of such a one
/// A window has opened by itself: until he can have seen it, his taps were meant for what stood there before.
void passOverHastyTaps();
