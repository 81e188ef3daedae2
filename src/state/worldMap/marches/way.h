#pragma once
#include <cstdint>

#include "engine/store/kept.h"
#include "state/worldMap/tileArea.h"

/// A point of a map in tiles, with fractions: tile (x, y) reaches from (x, y) to (x + 1, y + 1).
struct MapPlace {
    double x = 0, y = 0;
    KEPT(x, y)
    static MapPlace middleOf(const TileArea& area) {
        return {(area.first.x + area.last.x + 1) / 2., (area.first.y + area.last.y + 1) / 2.};
    }
    Tile tile() const { return {int(x), int(y)}; }
    bool operator==(const MapPlace&) const = default;
};

/// The straight line that a march walks.
struct MarchWay {
    MapPlace from, to;
    double slowFrom = 0, slowTo = 0;  // the shares of it between which it crosses the black land
    KEPT(from, to, slowFrom, slowTo)

    static MarchWay between(int64_t mapId, MapPlace from, MapPlace to);
    /// As many tiles of open land as take the same time.
    double effort() const;
    /// Where one is after that share of the effort.
    MapPlace placeAfter(double share) const;
    bool crosses(const TileArea& area) const;
};
