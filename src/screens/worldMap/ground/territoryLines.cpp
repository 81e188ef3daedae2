#include "screens/worldMap/ground/territoryLines.h"

#include "screens/worldMap/ground/worldMapTilesRolygon.h"
#include "screens/worldMap/mapColours.h"
#include "screens/worldMap/mapProjection.h"

using engine::Vec2;

void TerritoryLines::show(int64_t mapId, const TileArea& area) {
    static constexpr Tile beyondEdge[] = {{0, -1}, {1, 0}, {0, 1}, {-1, 0}};  // in the order of a diamond's corners
    const AllianceLand land = mapCtrl().getLand(mapId, area);
    clear();
    if (land.isEmpty()) return;
    const auto corners = mapProjection::diamond(1);
    area.forEach([&](Tile tile) {
        const int64_t aid = land.ownerOf(tile);
        if (!aid) return;
        const Vec2 middle = mapProjection::middleOf(tile);
        for (size_t i = 0; i < corners.size(); ++i) {
            if (land.ownerOf({tile.x + beyondEdge[i].x, tile.y + beyondEdge[i].y}) == aid) continue;
            const Vec2 from = corners[i], to = corners[(i + 1) % corners.size()];
            drawBorder(*this, middle + from, middle + to, -(from + to) / 2.f, colourOfLand(aid));
        }
    });
}
