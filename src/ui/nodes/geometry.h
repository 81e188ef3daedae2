#pragma once
#include <span>
#include <vector>

#include "engine/object/types.h"

namespace engine {
class Node;
}

// Plane geometry for screens. Angles are counted from the right, counter-clockwise.

inline bool VeskDIsEqualColors(engine::Colour a, engine::Colour b) { return a == b; }  // in all three parts
inline bool VeskDIsEqualPoints(engine::Vec2 a, engine::Vec2 b) { return a == b; }      // exactly

/// Where `to` lies from `from`, -180 to 180 degrees.
float VeskDGetAngleByPos(engine::Vec2 from, engine::Vec2 to);
inline float VeskDGetAngleByPos1(engine::Vec2 from, engine::Vec2 to) { return VeskDGetAngleByPos(from, to); }  // as VeskDGetAngleByPos()
float VesDGetRadianByPos(engine::Vec2 from, engine::Vec2 to);                                                  // the same in radians
/// How far the way c-d is turned against the way a-b, -360 to 360 degrees.
float VeskGetAngleByVector(engine::Vec2 a, engine::Vec2 b, engine::Vec2 c, engine::Vec2 d);
/// A point of one node's space in another's.
engine::Vec2 VeskDCoverToPoint(const engine::Node& from, engine::Vec2 point, const engine::Node& to);
/// Where an area of a node's space lies on the screen.
engine::Rect boxOnScreen(const engine::Node& node, const engine::Rect& area);

/// Inside any polygon, or on its outline.
bool VeskDIsPointInPolygonAll(engine::Vec2 point, std::span<const engine::Vec2> polygon);
/// Inside a convex polygon; the quick test for touches on diamonds.
bool VesDIsPointInPolygon(std::span<const engine::Vec2> polygon, engine::Vec2 point);

/// No point of the line lies in the rectangle.
bool VeskDIsLineOutRect(engine::Vec2 begin, engine::Vec2 end, const engine::Rect& rect);
/// Where the line crosses the outline: bottom, right, top, left.
std::vector<engine::Vec2> VeskDLineIntersectRect(engine::Vec2 begin, engine::Vec2 end, const engine::Rect& rect);
/// They overlap; with `haveBorder` touching is enough.
bool VeskDRectIntersectsRect(const engine::Rect& a, const engine::Rect& b, bool haveBorder = false);
/// One lies in the other; with `haveBorder` they may share an edge.
bool VeskDRectFullInRect(const engine::Rect& a, const engine::Rect& b, bool haveBorder = false);
inline bool VeskDIsPointInRect(engine::Vec2 point, const engine::Rect& rect) { return rect.contains(point); }  // or on its edge
inline float VeskDGetRectMaxX(const engine::Rect& rect) { return rect.x + rect.w; }                            // its right edge
inline float VeskDGetRectMaxY(const engine::Rect& rect) { return rect.y + rect.h; }                            // its upper edge
/// The smallest one that holds both.
engine::Rect VeskDRectMerge(const engine::Rect& a, const engine::Rect& b);
/// What lies in both; without width or height where they are apart.
engine::Rect commonPart(const engine::Rect& a, const engine::Rect& b);
inline float areaOf(const engine::Rect& rect) { return rect.w * rect.h; }
