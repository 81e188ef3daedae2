#pragma once
#include "engine/object/fn.h"

namespace engine {
class Button;
}

/// A tap makes the click sound, and then does this.
void onPress(engine::Button& button, engine::Fn<> act);
