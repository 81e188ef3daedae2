#pragma once
#include "engine/input/touch.h"
#include "engine/scene/node.h"

/// Stands where his last tap was, and takes the second half of a hasty double tap: it hits neither the same button again, unless that is a
/// stepper, nor what has come under the finger meanwhile. A lively thumb that taps three times a second is heard.
class SecondTapGuard : public engine::Node {
public:
    SecondTapGuard();
    static bool hasTaken(const engine::input::Lift& tap);
    void onEnter() override;
    void onExit() override;

private:
    void look();
    std::optional<engine::input::Lift> first_;
};

/// A second tap like this one would cost him something, or mislead him: it has to come a little later.
void shieldFromSecondTap();
/// A window has opened by itself: until he can have seen it, his taps were meant for what stood there before.
void passOverHastyTaps();
