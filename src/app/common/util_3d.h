#pragma once
#include <optional>

#include "engine/scene/node.h"

// Points in space, for the tilted map. Node::toWorld and toLocal lead from a node to the screen and back, tilted or not.

struct Ray { engine::Vec3 origin, direction; };
struct Plane { engine::Vec3 pos, normal; };
/// Nothing when they are parallel. A plane behind the ray's origin is met too.
std::optional<engine::Vec3> VeskRayIntersectsPlane(const Ray& ray, const Plane& plane);

engine::Vec3 VeskConvertToWorldSpace3D(const engine::Node& target, engine::Vec2 nodePos);
engine::Vec3 VeskConvertToNodeSpace3D(const engine::Node& target, engine::Vec3 worldPos);
/// Seen from straight above instead of from the eye.
inline engine::Vec2 VeskDVerticalProject2ScreenPos3D(const engine::Node& target, engine::Vec2 nodePos) { return VeskConvertToWorldSpace3D(target, nodePos); }

/// Where a point of the screen lies on a plane that is tilted like the map, and goes through the node's or the world's origin.
std::optional<engine::Vec3> VeskDGet3DTouchPos(const engine::Node& target, engine::Vec2 touchPos, std::optional<float> rotationX = {});
std::optional<engine::Vec3> VeskDConvertScreenPoint2WorldPos3D(engine::Vec2 screenPos);
