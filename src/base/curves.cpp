#include "base/curves.h"

#include <cmath>

static double wrap(double number, double end) { return number - std::floor(number / end) * end; }

double Noise(double x, double y) {
    constexpr double bits31 = 2147483648.0, bits32 = 4294967296.0;
    double n = x + 57 * y;
    n = static_cast<double>(static_cast<uint32_t>(wrap(n * 8192, bits32)) ^ static_cast<uint32_t>(wrap(n, bits32)));
    // Large products lose their last digits here. That belongs to the pattern.
    double mixed = wrap(n * n * 15731, bits32);
    mixed = wrap(n * (mixed + 789221), bits32);
    return 1 - wrap(mixed + 1376312589, bits31) / (bits31 / 2);
}

double SmoothedNoise(double x, double y) {
    const double corners = Noise(x - 1, y - 1) + Noise(x + 1, y - 1) + Noise(x - 1, y + 1) + Noise(x + 1, y + 1);
    const double sides = Noise(x - 1, y) + Noise(x + 1, y) + Noise(x, y - 1) + Noise(x, y + 1);
    return corners / 16 + sides / 8 + Noise(x, y) / 4;
}

double InterpolatedNoise(double x, double y) {
    const double left = std::floor(x), low = std::floor(y);
    const auto row = [&](double at) { return Cosine_Interpolate(SmoothedNoise(left, at), SmoothedNoise(left + 1, at), x - left); };
    return Cosine_Interpolate(row(low), row(low + 1), y - low);
}

double PerlinNoise(double x, double y, double persistence, int octaves) {
    double sum = 0;
    for (double fineness = 1, strength = 1; octaves > 0; --octaves, fineness *= 2, strength *= persistence)
        sum += InterpolatedNoise(x * fineness, y * fineness) * strength;
    return sum;
}

double Cosine_Interpolate(double a, double b, double share) {
    const double eased = (1 - std::cos(share * 3.1415927)) * 0.5;
    return Linear_Interpolate(a, b, eased);
}

double CubicInterpolate(double y0, double y1, double y2, double y3, double share) {
    const double cubic = y3 - y2 - y0 + y1, square = y0 - y1 - cubic;
    return ((cubic * share + square) * share + y2 - y0) * share + y1;
}

engine::Vec2 VeskDCalcQuadBezier(engine::Vec2 from, engine::Vec2 control, engine::Vec2 to, float share) {
    const float rest = 1 - share;
    return rest * rest * from + 2 * share * rest * control + share * share * to;
}

engine::Vec2 VeskDCalcCosine(engine::Vec2 from, engine::Vec2 to, float share) {
    return {std::lerp(from.x, to.x, share), Cosine_Interpolate(from.y, to.y, share)};
}

engine::Vec2 VeskDCubicInterpolate(engine::Vec2 before, engine::Vec2 from, engine::Vec2 to, engine::Vec2 after, float share) {
    return {CubicInterpolate(before.x, from.x, to.x, after.x, share), CubicInterpolate(before.y, from.y, to.y, after.y, share)};
}
