#pragma once
#include <array>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/texture/recipe.h"
#include "state/worldMap/terrain.h"

/// Paints the land of a map, a pixel for each point. Made on the loop's thread, it then paints on any.
class LandPainter {
public:
    struct Piece {
        std::vector<uint8_t> pixels;        // premultiplied, the lowest row first; water lets what lies beneath it shine through
        std::optional<engine::Rect> water;  // around all of it, in points of the map
    };

    explicit LandPainter(int64_t mapId);
    /// A square of `side` points from its lower left corner.
    Piece paint(engine::Vec2 corner, int side) const;
    /// What a point roughly looks like: stands in until its piece is painted.
    engine::Colour sketch(engine::Vec2 point) const;

private:
    /// What changes slowly across the land: measured here and there, and blended in between.
    struct Survey {
        float water, grass, rock, blackLand;  // MapTerrain::Depths
        float dunes;                          // counts them: each whole number is the foot of one
        float duneHeight, tone;               // 0 to 1
    };
    static Survey between(const Survey& from, const Survey& to, float share);
    Survey survey(engine::Vec2 point) const;
    engine::Vec4 colourAt(engine::Vec2 point, const Survey& here) const;
    engine::Vec3 sand(engine::Vec2 point, const Survey& here) const;
    engine::Vec3 grass(engine::Vec2 point, const Survey& here) const;

    MapTerrain terrain_;
    engine::Tones sand_, grass_;
};

/// Light that plays on water: a square picture that repeats, opaque.
std::vector<uint8_t> paintRipples(int side);
