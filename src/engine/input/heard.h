#pragma once

namespace engine {
class Node;
/// Whether a touch does something there. Other nodes only keep it from what stands behind them.
bool answersTouches(const Node& node);
bool isTouched();  // a finger is on the screen
}  // namespace engine
