#pragma once
#include <optional>
#include <string>

#include "engine/scene/node.h"

/// Lamplight for the night: res/tables/cityLamps.csv says which, for each building and, outside of the wall, for each of its looks.
namespace cityNightSkinDef {
inline constexpr float glowScale = 4;  // wide glows have no edges: small pictures of them show as large

struct Lamp {
    std::string png;
    engine::Vec2 pos{0};
};
/// In the player's faction; null for a building, or a look of it, without a lamp.
const Lamp* getInnerBuildLamplightDef(int64_t bid);
const Lamp* getOuterBuildLamplightDef(int64_t bid, int model);

struct Lamplight {
    engine::Ref<engine::Sprite> sprite;  // pulses already, out of step with the others; null: none
    engine::Vec2 offset{0};              // from the building
};
Lamplight getInnerLamplightByBid(int64_t bid);
Lamplight getOuterLamplightByBid(int64_t bid, int model = 1);

/// What shines of the normal faction's gate, turrets and wall at night.
struct WallLight {
    std::string gate, base, wall;
};
std::optional<WallLight> getWallLightDef(int model);  // 1 to 8
}  // namespace cityNightSkinDef
