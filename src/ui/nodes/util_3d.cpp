#include "ui/nodes/util_3d.h"

#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

using engine::Vec2;
using engine::Vec3;
using engine::Vec4;

std::optional<Vec3> VeskRayIntersectsPlane(const Ray& ray, const Plane& plane) {
    const float along = glm::dot(ray.direction, plane.normal);
    if (std::abs(along) < 0.000001f) return {};
    return ray.origin + ray.direction * (glm::dot(plane.pos - ray.origin, plane.normal) / along);
}

Vec3 VeskConvertToWorldSpace3D(const engine::Node& target, Vec2 nodePos) { return target.worldMatrix() * Vec4(nodePos, 0, 1); }
Vec3 VeskConvertToNodeSpace3D(const engine::Node& target, Vec3 worldPos) { return glm::inverse(target.worldMatrix()) * Vec4(worldPos, 1); }

static Ray fromTheEye(Vec3 through) {
    const Vec3 eye(engine::screenSize().w / 2, engine::screenSize().h / 2, engine::eyeDistance());
    return {eye, through - eye};
}
static std::optional<Vec3> onTiltedPlane(Vec2 screenPos, Vec3 through, float tilt) {
    const Vec3 normal(0, std::abs(std::sin(glm::radians(tilt))), std::abs(std::cos(glm::radians(tilt))));
    return VeskRayIntersectsPlane(fromTheEye(Vec3(screenPos, 0)), {through, normal});
}
static std::optional<Vec3> inNodeSpace(const engine::Node& target, std::optional<Vec3> worldPos) {
    return worldPos ? std::optional(VeskConvertToNodeSpace3D(target, *worldPos)) : std::nullopt;
}

std::optional<Vec3> VeskDGet3DTouchPos(const engine::Node& target, Vec2 touchPos, std::optional<float> rotationX) {
    return onTiltedPlane(touchPos, VeskConvertToWorldSpace3D(target, {0, 0}), rotationX.value_or(gWorldMapRotation3D_X));
}
std::optional<Vec3> VeskDConvertScreenPoint2WorldPos3D(Vec2 screenPos) { return onTiltedPlane(screenPos, Vec3(0), gWorldMapRotation3D_X); }

std::optional<Vec3> VeskConvertTouchToNodeSpace3D(const engine::Node& target, Vec2 touchPos, std::optional<float> rotationX) {
    return inNodeSpace(target, VeskDGet3DTouchPos(target, touchPos, rotationX));
}
std::optional<Vec3> VeskDConvertScreenPoint2NodePos3D(const engine::Node& target, Vec2 screenPos) {
    return inNodeSpace(target, VeskDConvertScreenPoint2WorldPos3D(screenPos));
}
std::optional<Vec2> VeskDConvertoScreenPos3D(const engine::Node& target, Vec2 nodePos) {
    const auto seen = VeskRayIntersectsPlane(fromTheEye(VeskConvertToWorldSpace3D(target, nodePos)), {{0, 0, 0}, {0, 0, 1}});
    return seen ? std::optional<Vec2>(*seen) : std::nullopt;
}

// --- Whether the map is tilted or not

Vec2 VeskConvertToWorldSpace2DOr3D(const engine::Node& target, Vec2 nodePos) {
    return gEnableWorldMap3D ? Vec2(VeskConvertToWorldSpace3D(target, nodePos)) : target.toWorld(nodePos);
}
Vec2 VeskDCoverToPoint2DOr3D(const engine::Node& from, Vec2 point, const engine::Node& to, bool enable3D) {
    return enable3D ? Vec2(VeskDConvertToPoint3D(from, point, to)) : VeskDCoverToPoint(from, point, to);
}
static std::optional<Vec2> flat(std::optional<Vec3> point) { return point ? std::optional<Vec2>(*point) : std::nullopt; }
std::optional<Vec2> VeskConvertTouchToNodeSpace2DOr3D(const engine::Node& target, Vec2 touchPos, std::optional<float> rotationX) {
    return gEnableWorldMap3D ? flat(VeskConvertTouchToNodeSpace3D(target, touchPos, rotationX)) : target.toLocal(touchPos);
}
std::optional<Vec2> VeskDConvertScreenPoint2NodePos2DOr3D(const engine::Node& target, Vec2 screenPos) {
    return gEnableWorldMap3D ? flat(VeskDConvertScreenPoint2NodePos3D(target, screenPos)) : target.toLocal(screenPos);
}
std::optional<Vec2> VeskDConvertoScreenPos2DOr3D(const engine::Node& target, Vec2 nodePos) {
    return gEnableWorldMap3D ? VeskDConvertoScreenPos3D(target, nodePos) : target.toWorld(nodePos);
}
Vec2 VeskDProjec2ScreenPos2DOr3D(const engine::Node& target, Vec2 nodePos) { return VeskDProject2ScreenPos3D(target, nodePos); }
Vec2 VeskDVerticalProject2ScreenPos2DOr3D(const engine::Node& target, Vec2 nodePos) {
    return gEnableWorldMap3D ? VeskDVerticalProject2ScreenPos3D(target, nodePos) : target.toWorld(nodePos);
}
