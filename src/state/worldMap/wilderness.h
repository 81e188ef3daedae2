#pragma once
#include <optional>

#include "state/worldMap/mapObject.h"
#include "state/worldMap/terrain.h"

/// What grows in a kingdom by itself. The land is cut into plots of three by three tiles, and each bears one thing at a time. Nine plots
/// make a block with a field of every resource, three monsters, and now and then ruins, a boss or a
/// rich site, which yields to the alliance on whose land it lies.
namespace wilderness {
inline constexpr int plotSide = 3;
inline constexpr int64_t regrowSeconds = 600;

constexpr Tile plotOf(Tile tile) { return {tile.x / plotSide, tile.y / plotSide}; }
/// What a plot bears after so many before it were used up, without an id; each stands on another tile than the last where there is room.
std::optional<MapObject> growthOf(const MapTerrain& terrain, uint32_t seed, Tile plot, int generation);
}  // namespace wilderness
