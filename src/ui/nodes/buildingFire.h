#pragma once
#include "engine/object/types.h"

namespace engine {
class Sprite;
}

struct FirePlace {
    engine::Vec2 fromFoot{0};  // away from where the building stands on the ground
    float width = 1;           // a share of its picture's
};
/// Flames in front of a building, as large as its picture and moved with it. Whoever gives it another frame or size calls this again.
void setBurning(engine::Sprite& building, bool burns, const FirePlace& place = {});
