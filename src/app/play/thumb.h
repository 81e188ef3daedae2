#pragma once
#include "engine/scene/node.h"

/// Nobody hits the exact middle of what he means.
namespace play {
/// How the taps of scripts miss it from now on: for each seed otherwise, and for 0, as at first, not at all.
void setThumb(uint32_t seed);

/// One miss, for as long as it lives.
class Thumb {
public:
    Thumb();
    ~Thumb();
    Thumb(const Thumb&) = delete;
    /// Where it comes down: a share of the width and height of what is meant.
    static engine::Vec2 share();
    /// The same on the screen, where `middle` is the node's: on its area, or on words that stand on it or hang from it.
    static engine::Vec2 on(engine::Node& node, engine::Vec2 middle);
};
}  // namespace play
