#pragma once
#include "engine/object/fn.h"

namespace engine {
class Button;
}

/// onPress() for a button in a list's row: a finger that drags over it scrolls the list instead.
void onRowPress(engine::Button& button, engine::Fn<> act);
