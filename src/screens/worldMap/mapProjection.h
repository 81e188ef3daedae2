#pragma once
#include <array>
#include <cmath>

#include "engine/object/types.h"
#include "state/worldMap/tileArea.h"

/// Between tiles and the points of the map's layers. Tiles are diamonds: x runs to the lower right, y to the lower left, from the map's
/// top corner at the origin. A *place* is counted in tiles, with fractions: tile (x, y) reaches from (x, y) to (x + 1, y + 1).
namespace mapProjection {
inline constexpr float tileWidth = 160, tileHeight = 80;
inline constexpr float tileSide = 113.1f;  // on the ground, of which a depth shows half

inline engine::Vec2 pointOf(engine::Vec2 place) { return {(place.x - place.y) * tileWidth / 2, -(place.x + place.y) * tileHeight / 2}; }
inline engine::Vec2 placeOf(engine::Vec2 point) {
    return {point.x / tileWidth - point.y / tileHeight, -point.x / tileWidth - point.y / tileHeight};
}
/// The middle of a tile, or of a thing of that size that stands on it.
inline engine::Vec2 middleOf(Tile tile, int size = 1) { return pointOf(engine::Vec2(tile.x, tile.y) + float(size) / 2); }
inline Tile tileAt(engine::Vec2 point) {
    const engine::Vec2 place = placeOf(point);
    return {int(std::floor(place.x)), int(std::floor(place.y))};
}
/// The corners of a patch of size by size tiles around its middle, clockwise from the top.
inline std::array<engine::Vec2, 4> diamond(float size) {
    const float across = size * tileWidth / 2, up = size * tileHeight / 2;
    return {{{0, up}, {across, 0}, {0, -up}, {-across, 0}}};
}
/// The least area that holds every tile in a box of points.
inline TileArea tilesUnder(const engine::Rect& box) {
    const float right = box.x + box.w, top = box.y + box.h;
    return {{tileAt({box.x, top}).x, tileAt({right, top}).y}, {tileAt({right, box.y}).x, tileAt({box.x, box.y}).y}};
}
inline engine::Rect grown(const engine::Rect& box, float points) {
    return {box.x - points, box.y - points, box.w + 2 * points, box.h + 2 * points};
}
/// What stands lower on the screen is drawn later.
inline float depthOf(engine::Vec2 point) { return -point.y; }
}  // namespace mapProjection
