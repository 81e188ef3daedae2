#pragma once
#include "engine/input/touch.h"

namespace engine::input {
bool takesTyping();  // a text entry is open
/// Whether a press there closes an open text entry; such a touch does nothing else.
bool closeKeyboardUnlessAt(Vec2 press);
}  // namespace engine::input
