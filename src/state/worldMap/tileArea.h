#pragma once
#include <algorithm>
#include <cmath>

#include "base/records/tile.h"

/// A rectangle of tiles counted from 0, both corners included.
struct TileArea {
    Tile first, last;

    /// What a thing of that size covers when it stands on `tile`.
    static constexpr TileArea square(Tile tile, int size) { return {tile, {tile.x + size - 1, tile.y + size - 1}}; }
    constexpr TileArea grown(int tiles) const { return {{first.x - tiles, first.y - tiles}, {last.x + tiles, last.y + tiles}}; }
    /// What both cover; its corners are crossed where that is nothing.
    constexpr TileArea within(const TileArea& other) const {
        return {{std::max(first.x, other.first.x), std::max(first.y, other.first.y)},
                {std::min(last.x, other.last.x), std::min(last.y, other.last.y)}};
    }
    /// The smallest that holds both.
    constexpr TileArea joined(const TileArea& other) const {
        return {{std::min(first.x, other.first.x), std::min(first.y, other.first.y)},
                {std::max(last.x, other.last.x), std::max(last.y, other.last.y)}};
    }
    constexpr bool contains(Tile tile) const { return first.x <= tile.x && tile.x <= last.x && first.y <= tile.y && tile.y <= last.y; }
    constexpr bool contains(const TileArea& other) const { return contains(other.first) && contains(other.last); }
    constexpr bool overlaps(const TileArea& other) const {
        return first.x <= other.last.x && other.first.x <= last.x && first.y <= other.last.y && other.first.y <= last.y;
    }
    template <class Visit>
    void forEach(Visit visit) const {
        for (int y = first.y; y <= last.y; ++y)
            for (int x = first.x; x <= last.x; ++x) visit(Tile{x, y});
    }
    bool operator==(const TileArea&) const = default;
};

/// As the crow flies, in tiles.
inline double distanceBetween(Tile a, Tile b) { return std::hypot(a.x - b.x, a.y - b.y); }

/// The server's records, gMapCfg and the zones count tiles from 1, screens from 0.
namespace mapSyncUtilClient {
constexpr Tile serverTOClientPos(Tile point) { return {point.x - 1, point.y - 1}; }
constexpr Tile clientTOServerPos(Tile point) { return {point.x + 1, point.y + 1}; }
}  // namespace mapSyncUtilClient
