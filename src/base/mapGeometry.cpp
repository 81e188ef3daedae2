/*
 * Works out crossings, distances and object sizes on the map. lineIntersectRang() asks
 * getHitPoint() about each edge of an area, and pointToLine() builds on lineSpace(). Lines here
 * have ends: a crossing beyond them gives no point.
 */
#include "base/mapGeometry.h"

#include <fmt/format.h>

#include "base/constants/mapDef.h"
#include "engine/dev/log.h"

using glm::dvec2;

namespace serviceFunctions {
namespace {
/// 14 significant digits: lines through the same point then agree on it.
double rounded(double value) { return std::strtod(fmt::format("{:.14g}", value).c_str(), nullptr); }
bool within(double value, double a, double b) { return value >= std::min(a, b) && value <= std::max(a, b); }
bool within(dvec2 point, dvec2 a, dvec2 b) { return within(point.x, a.x, b.x) && within(point.y, a.y, b.y); }

// Needs two different x, as the slope divides by their difference; getHitPoint() handles upright
// lines before it builds one.
struct Line {
    double slope, height;  // height: where x is 0
    Line(dvec2 a, dvec2 b) : slope((a.y - b.y) / (a.x - b.x)), height(a.y - slope * a.x) {}
    dvec2 at(double x) const { return {x, slope * x + height}; }
};
}  // namespace

HitPoint getHitPoint(dvec2 p1, dvec2 p2, dvec2 p3, dvec2 p4) {
    const bool upright = p1.x == p2.x, otherUpright = p3.x == p4.x;
    dvec2 point;
    if (upright && otherUpright) return {{}, true};
    if (upright) point = Line(p3, p4).at(p1.x);
    else if (otherUpright) point = Line(p1, p2).at(p3.x);
    else {
        const Line a(p1, p2), b(p3, p4);
        if (a.slope == b.slope) return {{}, true};
        // For (0, 0)-(4, 4) and (0, 4)-(4, 0) the slopes are 1 and -1 and the heights 0 and 4,
        // which gives (2, 2).
        point = {-(a.height - b.height) / (a.slope - b.slope), (a.slope * b.height - b.slope * a.height) / (a.slope - b.slope)};
    }
    // Rounded before the range test: on a level line the range of y is a single value, and a stray
    // last digit would lose the hit.
    point = {rounded(point.x), rounded(point.y)};
    if (within(point, p1, p2) && within(point, p3, p4)) return {point, false};
    return {};
}

bool lineIntersectRang(dvec2 p1, dvec2 p2, const Area& area) {
    const dvec2 corners[] = {{area.startX, area.startY}, {area.endX, area.startY}, {area.endX, area.endY}, {area.startX, area.endY}};
    // The remainder closes the ring: the last edge runs from corner 3 back to corner 0.
    for (int i = 0; i < 4; ++i)
        if (getHitPoint(p1, p2, corners[i], corners[(i + 1) % 4]).point) return true;
    engine::log(engine::LogLevel::Debug, "map",
                fmt::format("the line ({}, {})-({}, {}) misses the area ({}, {})-({}, {})", p1.x, p1.y, p2.x, p2.y, area.startX,
                            area.startY, area.endX, area.endY));
    return false;
}

double lineSpace(double x1, double y1, double x2, double y2) { return std::hypot(x1 - x2, y1 - y2); }

double pointToLine(double x1, double y1, double x2, double y2, double x0, double y0) {
    constexpr double none = 0.000001;
    const double length = lineSpace(x1, y1, x2, y2), toFirst = lineSpace(x1, y1, x0, y0), toSecond = lineSpace(x2, y2, x0, y0);
    if (toFirst <= none || toSecond <= none) return 0;
    // The angle at the first end is right or wider, so that end is nearest. For (0, 0)-(10, 0) and
    // the point (-3, 4), 185 >= 100 + 25 gives 5. This also catches a line without length before
    // the division below.
    if (length <= none || toSecond * toSecond >= length * length + toFirst * toFirst) return toFirst;
    if (toFirst * toFirst >= length * length + toSecond * toSecond) return toSecond;
    // Twice the area of the triangle over its base: the point (3, 4) over that same line gives 40
    // / 10 = 4.
    return std::abs((x2 - x1) * (y0 - y1) - (y2 - y1) * (x0 - x1)) / length;
}

int getMapObjSizeByMapType(int64_t mapType) {
    using namespace gMapObjTypeDef;
    switch (mapType) {
        case mapObjTypeCastale:
            return gCastleSize;
        case mapObjTypeBattery:
            return gBatterySize;
        case mapObjTypePlayer:
            return gCitySize;
        case mapObjTypeRelics:
            return gRelicsSize;
        default:
            return gMapObjDefaultSize;
    }
}
}  // namespace serviceFunctions
