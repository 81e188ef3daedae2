#pragma once
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>

namespace engine {
using Vec2 = glm::vec2;
using Vec3 = glm::vec3;
using Vec4 = glm::vec4;

/// In points: the screen is always 640 wide, its origin at the lower left, y up.
struct Size {
    float w = 0, h = 0;
    bool operator==(const Size&) const = default;
};
struct Rect {
    float x = 0, y = 0, w = 0, h = 0;
    bool operator==(const Rect&) const = default;
    /// Edges included.
    bool contains(Vec2 p) const { return p.x >= x && p.x <= x + w && p.y >= y && p.y <= y + h; }
};
struct Colour {
    uint8_t r = 255, g = 255, b = 255;
    bool operator==(const Colour&) const = default;
    /// From 0xrrggbb.
    static constexpr Colour hex(uint32_t rgb) { return {uint8_t(rgb >> 16), uint8_t(rgb >> 8), uint8_t(rgb)}; }
};
}  // namespace engine
