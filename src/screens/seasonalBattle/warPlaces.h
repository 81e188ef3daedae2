#pragma once
#include <string>

#include "engine/scene/node.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalBattle/battleMap.h"

// For the battlefield's screens.

inline atlantisWarCtrl& seasonalWar() { return VeskDGetCtrl<atlantisWarCtrl>(); }
/// For what must leave room on a low screen: so much on the lowest, its usual size from 1000 points of height on.
inline float scaleForHeight(float onTheLowest) {
    constexpr float lowest = engine::lowestScreen, highEnough = 1000;
    const float height = engine::screenSize().h;
    return height < highEnough ? onTheLowest + (height - lowest) / (highEnough - lowest) * (1 - onTheLowest) : 1;
}
