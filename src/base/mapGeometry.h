#pragma once
#include <cstdint>
#include <optional>

#include <glm/vec2.hpp>

#include "base/records/tile.h"

/// Geometry of the world map, in tiles.
namespace serviceFunctions {
struct Area {
    double startX = 0, startY = 0, endX = 0, endY = 0;
};

/// Where two marches cross, if they do.
struct HitPoint {
    std::optional<glm::dvec2> point;
    bool parallel = false;
};
HitPoint getHitPoint(glm::dvec2 p1, glm::dvec2 p2, glm::dvec2 p3, glm::dvec2 p4);  // of the lines p1-p2 and p3-p4
/// The line crosses or touches the edge of the area. One that lies wholly inside does not.
bool lineIntersectRang(glm::dvec2 p1, glm::dvec2 p2, const Area& area);

double lineSpace(double x1, double y1, double x2, double y2);  // from point to point, in tiles
inline double getTwoPointDistance(double x1, double y1, double x2, double y2) { return lineSpace(x1, y1, x2, y2); }  // as lineSpace()
/// As marches count it: a hundred to a tile.
inline double getMapDistance(double x1, double y1, double x2, double y2) { return lineSpace(x1, y1, x2, y2) * 100; }
/// From the line (x1, y1)-(x2, y2) to the point (x0, y0).
double pointToLine(double x1, double y1, double x2, double y2, double x0, double y0);
inline bool isPointSame(Tile a, Tile b) { return a == b; }  // one tile, not two

/// One number for a tile.
inline int64_t getMapKey(int64_t x, int64_t y) { return x * 10000 + y; }
inline Tile getPosFromMapKey(int64_t key) { return {int(key / 10000), int(key % 10000)}; }  // the tile of such a number
/// Tiles along an edge of an object of that kind (gMapObjTypeDef).
int getMapObjSizeByMapType(int64_t mapType);
}  // namespace serviceFunctions
