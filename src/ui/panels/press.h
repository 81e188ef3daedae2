#pragma once
#include "engine/object/fn.h"

namespace engine {
class Button;
class Node;
}  // namespace engine

/// A tap makes the click sound, and then does this.
void onPress(engine::Button& button, engine::Fn<> act);
void onRowTap(engine::Node& row, engine::Fn<> act);
/// It takes touches and looks so, or neither.
void setUsable(engine::Button& button, bool usable);
/// For so long taps on it do nothing, and reach nothing behind it either.
void letRest(engine::Node& node, float seconds);
