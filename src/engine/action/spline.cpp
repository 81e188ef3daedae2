#include "engine/action/spline.h"

namespace engine {
namespace {
/// Shares of the segment's ends and of the bends there, at the part `t` of its way.
using Shares = std::array<float, 4> (*)(float t);

Vec2 mix(const std::vector<Vec2>& points, float progress, Shares shares) {
    constexpr float strength = 0.25f;
    const int last = int(points.size()) - 1;
    const int segment = std::clamp(int(std::floor(progress * float(last))), 0, last - 1);
    const auto at = [&](int i) { return points[size_t(std::clamp(i, 0, last))]; };
    const Vec2 from = at(segment), to = at(segment + 1);
    const auto [start, end, bendAtStart, bendAtEnd] = shares(progress * float(last) - float(segment));
    return from * start + to * end + strength * (to - at(segment - 1)) * bendAtStart + strength * (at(segment + 2) - from) * bendAtEnd;
}
}  // namespace

Vec2 onSpline(const std::vector<Vec2>& points, float progress) {
    return mix(points, progress, [](float t) -> std::array<float, 4> {
        const float t2 = t * t, t3 = t2 * t;
        return {2 * t3 - 3 * t2 + 1, 3 * t2 - 2 * t3, t3 - 2 * t2 + t, t3 - t2};
    });
}
Vec2 alongSpline(const std::vector<Vec2>& points, float progress) {
    return mix(points, progress, [](float t) -> std::array<float, 4> {
        const float t2 = t * t;
        return {6 * t2 - 6 * t, 6 * t - 6 * t2, 3 * t2 - 4 * t + 1, 3 * t2 - 2 * t};
    });
}
}  // namespace engine
