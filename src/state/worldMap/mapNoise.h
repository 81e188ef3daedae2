#pragma once
#include <cmath>
#include <cstdint>
#include <glm/vec2.hpp>

/// Chance that follows from a place alone: the same for the realm and for the painter, and without a period.
namespace mapNoise {
constexpr uint32_t hash(int x, int y, uint32_t seed) {
    uint32_t mixed = uint32_t(x) * 0x8da6b343u ^ uint32_t(y) * 0xd8163841u ^ seed * 0xcb1ab31fu;
    mixed = (mixed ^ mixed >> 16) * 0x7feb352du;
    mixed = (mixed ^ mixed >> 15) * 0x846ca68bu;
    return mixed ^ mixed >> 16;
}
/// From 0 to below 1.
constexpr float share(int x, int y, uint32_t seed) { return float(hash(x, y, seed) >> 8) / float(1 << 24); }

/// Smooth hills about one unit apart, mostly between -0.5 and 0.5.
inline float hills(glm::vec2 at, uint32_t seed) {
    const float left = std::floor(at.x), low = std::floor(at.y), u = at.x - left, v = at.y - low;
    const auto slope = [&](int right, int up) {
        const uint32_t bits = hash(int(left) + right, int(low) + up, seed);
        return (float(bits & 0xffff) / 32768 - 1) * (u - float(right)) + (float(bits >> 16) / 32768 - 1) * (v - float(up));
    };
    const auto blend = [](float from, float to, float t) { return from + (to - from) * t * t * t * (t * (6 * t - 15) + 10); };
    return blend(blend(slope(0, 0), slope(1, 0), u), blend(slope(0, 1), slope(1, 1), u), v);
}
/// Hills with smaller ones on them, turned against each other so that no direction stands out.
inline float country(glm::vec2 at, uint32_t seed) {
    const glm::vec2 turned{1.6f * at.x - 1.2f * at.y, 1.2f * at.x + 1.6f * at.y};
    return hills(at, seed) + 0.42f * hills(turned, seed + 1) + 0.16f * hills(at * 4.3f, seed + 2);
}
}  // namespace mapNoise
