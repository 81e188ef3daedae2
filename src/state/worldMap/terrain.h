#pragma once
#include <cstdint>
#include <glm/vec2.hpp>

#include "state/worldMap/tileArea.h"

/// The land of one map. It follows from the map's id alone, so nothing of it is saved. Safe on any thread.
class MapTerrain {
public:
    enum class Ground { Sand, Grass, BlackLand, Rock, Water };
    /// How far a place lies inside each kind of ground, roughly in tiles; below 0 it lies outside.
    struct Depths {
        float water, grass, rock, blackLand;
    };

    explicit MapTerrain(int64_t mapId);
    /// All its tiles. The sea lies around them.
    const TileArea& tiles() const { return tiles_; }
    uint32_t seed() const { return seed_; }

    /// Tile (x, y) reaches from (x, y) to (x + 1, y + 1).
    Depths depthsAt(glm::vec2 place) const;
    Ground groundOf(Tile tile) const;
    /// A thing of that size can stand there: all is sand or grass.
    bool isOpen(Tile tile, int size = 1) const;
    /// Around a kingdom's castle, where marches are slow.
    bool isBlackLand(Tile tile) const;
    /// The higher, the richer: from 1 at the rim to 8 in the middle of a kingdom (gMapResZone).
    static int zoneOf(Tile tile);

private:
    TileArea tiles_;
    uint32_t seed_;
    bool isKingdom_;  // a battlefield has no lakes and crags, which would stand in the way of its buildings
};
