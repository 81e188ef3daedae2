#pragma once
#include "engine/scene/node.h"

namespace engine {
/// All that a node says, without figures, which may change as in a countdown.
std::string wordsIn(const Node& node);

/// The place in a list where the player has tapped. A second tap there is meant for what he saw at the first: once the row says something
/// else, or another has taken its place, that place is deaf for a moment.
class TappedRow {
public:
    void press(const Node& content, Vec2 at);  // on the screen
    void forget() { left_ = deaf_ = 0; }
    /// In every step, until it is false: then nothing that follows from the tap is awaited any more.
    bool watch(const Node& content, float dt);
    bool isDeafAt(Vec2 point) const;

private:
    Vec2 at_{0};
    std::string words_;
    float left_ = 0, deaf_ = 0;  // seconds
};
}  // namespace engine
