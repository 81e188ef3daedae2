#pragma once
#include <optional>

#include "base/constants/wholeDefineInterface.h"
#include "engine/scene/node.h"
#include "ui/nodes/geometry.h"

// Points between a node, the world and the screen while the map is tilted in space. The eye looks at the screen's middle from
// engine::eyeDistance(). What ends in 2DOr3D goes by gEnableWorldMap3D.

struct Ray {
    engine::Vec3 origin, direction;
};
struct Plane {
    engine::Vec3 pos, normal;
};
/// Nothing when they are parallel. A plane behind the ray's origin is met too.
std::optional<engine::Vec3> VeskRayIntersectsPlane(const Ray& ray, const Plane& plane);

// --- Between nodes

engine::Vec3 VeskConvertToWorldSpace3D(const engine::Node& target, engine::Vec2 nodePos);  // from a node into the world
engine::Vec3 VeskConvertToNodeSpace3D(const engine::Node& target, engine::Vec3 worldPos);  // and back
/// From one node into another.
inline engine::Vec3 VeskDConvertToPoint3D(const engine::Node& from, engine::Vec2 point, const engine::Node& to) {
    return VeskConvertToNodeSpace3D(to, VeskConvertToWorldSpace3D(from, point));
}

// --- From the screen onto the map

/// Where a point of the screen lies on a plane that is tilted like the map, and goes through the node's or the world's origin.
std::optional<engine::Vec3> VeskDGet3DTouchPos(const engine::Node& target, engine::Vec2 touchPos, std::optional<float> rotationX = {});
std::optional<engine::Vec3> VeskDConvertScreenPoint2WorldPos3D(engine::Vec2 screenPos);  // on the plane through the world's origin
/// The same places in the node's space.
std::optional<engine::Vec3> VeskConvertTouchToNodeSpace3D(const engine::Node& target, engine::Vec2 touchPos,
                                                          std::optional<float> rotationX = {});
/// On the plane through the world's origin.
std::optional<engine::Vec3> VeskDConvertScreenPoint2NodePos3D(const engine::Node& target, engine::Vec2 screenPos);

// --- From the map onto the screen

/// Where the eye sees it.
std::optional<engine::Vec2> VeskDConvertoScreenPos3D(const engine::Node& target, engine::Vec2 nodePos);
/// Where the camera shows it.
inline engine::Vec2 VeskDProject2ScreenPos3D(const engine::Node& target, engine::Vec2 nodePos) { return target.toWorld(nodePos); }
/// Seen from straight above.
inline engine::Vec2 VeskDVerticalProject2ScreenPos3D(const engine::Node& target, engine::Vec2 nodePos) {
    return VeskConvertToWorldSpace3D(target, nodePos);
}

// --- Whether the map is tilted or not

engine::Vec2 VeskConvertToWorldSpace2DOr3D(const engine::Node& target, engine::Vec2 nodePos);  // from a node into the world
/// From one node into another.
engine::Vec2 VeskDCoverToPoint2DOr3D(const engine::Node& from, engine::Vec2 point, const engine::Node& to,
                                     bool enable3D = gEnableWorldMap3D);
/// Where a touch meets the plane of the node.
std::optional<engine::Vec2> VeskConvertTouchToNodeSpace2DOr3D(const engine::Node& target, engine::Vec2 touchPos,
                                                              std::optional<float> rotationX = {});
/// Where a point of the screen lies in the node.
std::optional<engine::Vec2> VeskDConvertScreenPoint2NodePos2DOr3D(const engine::Node& target, engine::Vec2 screenPos);
/// Where the eye sees a point of the node.
std::optional<engine::Vec2> VeskDConvertoScreenPos2DOr3D(const engine::Node& target, engine::Vec2 nodePos);
engine::Vec2 VeskDProjec2ScreenPos2DOr3D(const engine::Node& target, engine::Vec2 nodePos);  // where the camera shows it
/// Where it is seen from straight above.
engine::Vec2 VeskDVerticalProject2ScreenPos2DOr3D(const engine::Node& target, engine::Vec2 nodePos);
