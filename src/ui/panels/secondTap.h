#pragma once
#include "engine/scene/node.h"

/// A tap answers only what he could see. Whatever has come under the finger since his last one is deaf until it has been seen. What still
/// stands there hears him as quickly as he taps, but for the second half of a double tap; an arrow or a "+" hears that too.
class SecondTapGuard : public engine::Node {
public:
    SecondTapGuard();
    void onEnter() override;
    void onExit() override;
};
/// Whether a tap there would do nothing now.
bool isDeafAt(engine::Vec2 point);

/// A second tap like this one would cost him something: it has to come a little later.
void shieldFromSecondTap();
/// A window has opened by itself: until he can have seen it, his taps were meant for what stood there before.
void passOverHastyTaps();
