/*
 * Leads between a node's plane, the world and the screen by matrices and by rays from the eye.
 * Both screen lookups share onTiltedPlane and differ in the point the plane goes through and in
 * where the tilt comes from.
 */
#include "app/common/util_3d.h"

#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <glm/trigonometric.hpp>

#include "app/constdef/wholeDefineInterface.h"

using engine::Vec2;
using engine::Vec3;
using engine::Vec4;

std::optional<Vec3> VeskRayIntersectsPlane(const Ray& ray, const Plane& plane) {
    const float along = glm::dot(ray.direction, plane.normal);
    // Close to zero the ray runs along the plane, and the division below would give a huge or
    // infinite distance.
    if (std::abs(along) < 0.000001f) return {};
    return ray.origin + ray.direction * (glm::dot(plane.pos - ray.origin, plane.normal) / along);
}

Vec3 VeskConvertToWorldSpace3D(const engine::Node& target, Vec2 nodePos) { return target.worldMatrix() * Vec4(nodePos, 0, 1); }
Vec3 VeskConvertToNodeSpace3D(const engine::Node& target, Vec3 worldPos) { return glm::inverse(target.worldMatrix()) * Vec4(worldPos, 1); }

static std::optional<Vec3> onTiltedPlane(Vec2 screenPos, Vec3 through, float tilt) {
    // The eye stands over the middle of the screen, which itself lies at z = 0.
    const Vec3 eye(engine::screenSize().w / 2, engine::screenSize().h / 2, engine::eyeDistance());
    // A tilt of 30 and one of -30 give the same normal, about (0, 0.5, 0.87).
    const Vec3 normal(0, std::abs(std::sin(glm::radians(tilt))), std::abs(std::cos(glm::radians(tilt))));
    return VeskRayIntersectsPlane({eye, Vec3(screenPos, 0) - eye}, {through, normal});
}

std::optional<Vec3> VeskDGet3DTouchPos(const engine::Node& target, Vec2 touchPos, std::optional<float> rotationX) {
    return onTiltedPlane(touchPos, VeskConvertToWorldSpace3D(target, {0, 0}), rotationX.value_or(gWorldMapRotation3D_X));
}
std::optional<Vec3> VeskDConvertScreenPoint2WorldPos3D(Vec2 screenPos) { return onTiltedPlane(screenPos, Vec3(0), gWorldMapRotation3D_X); }
