/*
 * Builds filled shapes as points and triangle indices in the node's own space, each area with its
 * own colour and opacity. Free outlines are cut into triangles first, while lines and sectors
 * write their indices directly. Drawing and hit tests both read the stored triangles, so they
 * follow one geometry. Areas pile up in the order of the calls until they are cleared.
 */
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/render/canvas.h"
#include "engine/render/render.h"

namespace engine {
namespace {
// Twice the signed area of the triangle, positive when its corners run counterclockwise: (0, 0),
// (1, 0), (0, 1) gives 1.
float turn(Vec2 a, Vec2 b, Vec2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }
bool inside(Vec2 p, Vec2 a, Vec2 b, Vec2 c) {
    // Either winding is accepted, and a point on an edge counts as inside.
    const float one = turn(a, b, p), two = turn(b, c, p), three = turn(c, a, p);
    return (one >= 0 && two >= 0 && three >= 0) || (one <= 0 && two <= 0 && three <= 0);
}

/// Cuts off one corner after the other that has no point of the outline in it.
std::vector<uint16_t> triangulate(const std::vector<Vec2>& points) {
    float area = 0;
    // Parts of the fan outside a concave outline cancel out, so the sign of the sum tells which
    // way the outline runs.
    for (size_t i = 1; i + 1 < points.size(); ++i) area += turn(points[0], points[i], points[i + 1]);
    std::vector<uint16_t> left(points.size()), triangles;
    for (size_t i = 0; i < left.size(); ++i) left[i] = uint16_t(i);
    while (left.size() > 2) {
        // Corner 0 is cut when none qualifies, as when all points lie on one line, so each pass
        // shortens the list and the loop ends.
        size_t ear = 0;
        for (size_t i = 0; i < left.size(); ++i) {
            const uint16_t before = left[(i + left.size() - 1) % left.size()], here = left[i], after = left[(i + 1) % left.size()];
            const bool empty = std::none_of(left.begin(), left.end(), [&](uint16_t other) {
                return other != before && other != here && other != after &&
                       inside(points[other], points[before], points[here], points[after]);
            });
            // The corner must bend the same way as the outline runs; a hollow or straight one
            // gives a product of zero or less.
            if (empty && turn(points[before], points[here], points[after]) * area > 0) {
                ear = i;
                break;
            }
        }
        triangles.insert(triangles.end(), {left[(ear + left.size() - 1) % left.size()], left[ear], left[(ear + 1) % left.size()]});
        left.erase(left.begin() + long(ear));
    }
    return triangles;
}
}  // namespace

void Shapes::clear() { areas_.clear(); }

void Shapes::line(Vec2 a, Vec2 b, float width, Colour colour, float opacity) {
    if (a == b) return;
    // Square to the line and half its width long: from (0, 0) to (10, 0) with width 4 it is (0,
    // 2). Equal ends would divide by zero here.
    const Vec2 aside = Vec2(a.y - b.y, b.x - a.x) * (width / 2 / glm::length(b - a));
    areas_.push_back({{a - aside, b - aside, b + aside, a + aside}, {0, 1, 2, 0, 2, 3}, colour, opacity});
}

void Shapes::polygon(std::vector<Vec2> points, Colour colour, float opacity) {
    if (points.size() < 3) return;
    std::vector<uint16_t> triangles = triangulate(points);
    areas_.push_back({std::move(points), std::move(triangles), colour, opacity});
}

void Shapes::circle(Vec2 centre, float radius, Colour colour, float opacity) { sector(centre, radius, 0, 360, colour, opacity); }

void Shapes::sector(Vec2 centre, float radius, float fromDegrees, float sweepDegrees, Colour colour, float opacity) {
    if (sweepDegrees == 0 || radius <= 0) return;
    const float sweep = std::clamp(sweepDegrees, -360.f, 360.f);
    const bool whole = std::abs(sweep) == 360;
    const int steps = std::max(3, int(std::ceil(std::abs(sweep) / 360 * (16 + radius))));
    Area area{{}, {}, colour, opacity};
    if (!whole) area.points.push_back(centre);
    // A part of a circle needs one more rim point than it has steps; a whole one closes by itself.
    // 90 degrees at radius 48 make 16 steps, 17 rim points and the centre.
    for (int i = 0; i < steps + !whole; ++i) {
        const float angle = glm::radians(fromDegrees + sweep * float(i) / float(steps));
        // Sine for x and cosine for y put 0 degrees at the top and count clockwise.
        area.points.push_back(centre + radius * Vec2(std::sin(angle), std::cos(angle)));
    }
    for (size_t i = 2; i < area.points.size(); ++i) area.triangles.insert(area.triangles.end(), {0, uint16_t(i - 1), uint16_t(i)});
    areas_.push_back(std::move(area));
}

bool Shapes::contains(Vec2 world) const {
    const Vec2 at = toLocal(world);
    return std::any_of(areas_.begin(), areas_.end(), [&](const Area& area) {
        for (size_t i = 0; i < area.triangles.size(); i += 3)
            if (inside(at, area.points[area.triangles[i]], area.points[area.triangles[i + 1]], area.points[area.triangles[i + 2]]))
                return true;
        return false;
    });
}

void Shapes::draw(Canvas& canvas) {
    for (const Area& area : areas_) canvas.polygon(*this, area.points, area.triangles, area.colour, area.opacity / 255);
}
Ref<Node> Shapes::blank() const { return create<Shapes>(); }
void Shapes::copyFrom(const Node& other) {
    Node::copyFrom(other);
    areas_ = static_cast<const Shapes&>(other).areas_;
}
}  // namespace engine
