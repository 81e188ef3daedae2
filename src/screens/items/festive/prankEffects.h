#pragma once
#include <vector>

#include "engine/action/action.h"
#include "engine/scene/node.h"

/// A picture that comes into view, moves and vanishes.
struct PrankSprite {
    engine::Ref<engine::Node> node;  // where and as it begins
    float delay = 0, fadeIn = 0.2f;
    engine::Action motion;
    bool flaps = false, fadesOut = true;
};

/// What a prank may be.
enum class PrankEffect { Spiders, PumpkinRain, ButterflySwarm, PumpkinSwarm };
inline std::vector<PrankEffect> allPranks() {
    using enum PrankEffect;
    return {Spiders, PumpkinRain, ButterflySwarm, PumpkinSwarm};
}
/// With its sound. `share`: of the pumpkins that rain, one in so many.
std::vector<PrankSprite> spritesOf(PrankEffect effect, int share);
/// Butterflies that only announce a joke.
std::vector<PrankSprite> passingButterflies();
