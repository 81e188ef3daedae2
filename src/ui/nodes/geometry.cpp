#include "ui/nodes/geometry.h"

#include <glm/trigonometric.hpp>

#include "engine/scene/node.h"

using engine::Rect;
using engine::Vec2;

namespace {
float turn(Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

/// Where a-b and c-d cross, ends included. Parallel lines don't.
std::optional<Vec2> crossing(Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
    const float across = (b.x - a.x) * (d.y - c.y) - (b.y - a.y) * (d.x - c.x);
    if (across == 0) return {};
    const float along = turn(c, d, a) / across, other = turn(a, b, c) / -across;
    if (along < 0 || along > 1 || other < 0 || other > 1) return {};
    return a + (b - a) * along;
}

std::array<std::pair<Vec2, Vec2>, 4> sides(const Rect& r) {
    const Vec2 lowLeft{r.x, r.y}, lowRight{r.x + r.w, r.y}, topRight{r.x + r.w, r.y + r.h}, topLeft{r.x, r.y + r.h};
    return {{{lowLeft, lowRight}, {lowRight, topRight}, {topRight, topLeft}, {topLeft, lowLeft}}};
}

inline bool below(float a, float b, bool orEqual) { return orEqual ? a <= b : a < b; }

bool holds(const Rect& outer, const Rect& inner, bool border) {
    return below(outer.x, inner.x, border) && below(VeskDGetRectMaxX(inner), VeskDGetRectMaxX(outer), border) &&
           below(outer.y, inner.y, border) && below(VeskDGetRectMaxY(inner), VeskDGetRectMaxY(outer), border);
}
}  // namespace

float VesDGetRadianByPos(Vec2 from, Vec2 to) { return std::atan2(to.y - from.y, to.x - from.x); }
float VeskDGetAngleByPos(Vec2 from, Vec2 to) { return glm::degrees(VesDGetRadianByPos(from, to)); }
float VeskGetAngleByVector(Vec2 a, Vec2 b, Vec2 c, Vec2 d) { return VeskDGetAngleByPos(c, d) - VeskDGetAngleByPos(a, b); }
Vec2 VeskDCoverToPoint(const engine::Node& from, Vec2 point, const engine::Node& to) { return to.toLocal(from.toWorld(point)); }
Rect boxOnScreen(const engine::Node& node, const Rect& area) {
    const Vec2 a = node.toWorld({area.x, area.y}), b = node.toWorld({area.x + area.w, area.y + area.h});
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

bool VeskDIsPointInPolygonAll(Vec2 p, std::span<const Vec2> polygon) {
    bool inside = false;
    for (size_t i = 0; i < polygon.size(); ++i) {
        const Vec2 s = polygon[i], t = polygon[i ? i - 1 : polygon.size() - 1];
        if (p == s || p == t) return true;
        if ((s.y < p.y) == (t.y < p.y)) continue;  // both ends above, or both below
        const float x = s.x + (p.y - s.y) * (t.x - s.x) / (t.y - s.y);
        if (x == p.x) return true;
        if (p.x < x) inside = !inside;
    }
    return inside;
}

bool VesDIsPointInPolygon(std::span<const Vec2> polygon, Vec2 point) {
    if (polygon.size() < 3) return false;
    const Vec2 middle = (polygon[0] + polygon[2]) * 0.5f;
    for (size_t i = 0; i < polygon.size(); ++i)
        if (crossing(point, middle, polygon[i], polygon[(i + 1) % polygon.size()])) return false;
    return true;
}

bool VeskDIsLineOutRect(Vec2 begin, Vec2 end, const Rect& rect) {
    return !rect.contains(begin) && !rect.contains(end) && VeskDLineIntersectRect(begin, end, rect).empty();
}

std::vector<Vec2> VeskDLineIntersectRect(Vec2 begin, Vec2 end, const Rect& rect) {
    std::vector<Vec2> points;
    for (const auto& [from, to] : sides(rect))
        if (const auto point = crossing(begin, end, from, to)) points.push_back(*point);
    return points;
}

bool VeskDRectIntersectsRect(const Rect& a, const Rect& b, bool haveBorder) {
    return below(b.x, VeskDGetRectMaxX(a), haveBorder) && below(a.x, VeskDGetRectMaxX(b), haveBorder) &&
           below(b.y, VeskDGetRectMaxY(a), haveBorder) && below(a.y, VeskDGetRectMaxY(b), haveBorder);
}

bool VeskDRectFullInRect(const Rect& a, const Rect& b, bool haveBorder) { return holds(a, b, haveBorder) || holds(b, a, haveBorder); }

Rect VeskDRectMerge(const Rect& a, const Rect& b) {
    const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(VeskDGetRectMaxX(a), VeskDGetRectMaxX(b)) - x, std::max(VeskDGetRectMaxY(a), VeskDGetRectMaxY(b)) - y};
}

Rect commonPart(const Rect& a, const Rect& b) {
    const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
    return {x, y, std::max(0.f, std::min(VeskDGetRectMaxX(a), VeskDGetRectMaxX(b)) - x),
            std::max(0.f, std::min(VeskDGetRectMaxY(a), VeskDGetRectMaxY(b)) - y)};
}
