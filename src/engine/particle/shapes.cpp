#include "engine/particle/shapes.h"

#include <numbers>

namespace engine {
namespace {
constexpr int side = 64;

float rise(float from, float to, float x) {
    const float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}

/// A few waves laid over each other: uneven, and the same everywhere.
float uneven(Vec2 p) {
    return (std::sin(p.x * 5 + std::sin(p.y * 4) * 1.4f) + std::sin(p.y * 6 - p.x * 3 + 1) + std::sin((p.x + p.y) * 9) * 0.5f) / 5 + 0.5f;
}

/// How much of the shape there is at a place from -1 to 1.
using Shape = float (*)(Vec2 p, float distance, float angle);
struct Named {
    std::string_view name;
    Shape shape;
};
constexpr Named shapes[] = {
    {"dot", [](Vec2, float d, float) { return std::pow(1 - rise(0, 1, d), 1.6f); }},
    {"puff", [](Vec2 p, float d, float) { return (1 - rise(0.1f, 0.95f, d + uneven(p) * 0.35f)) * (0.55f + 0.45f * uneven(p * 1.7f)); }},
    {"spark",
     [](Vec2 p, float d, float) {
         const float cross =
             std::max(0.015f / (std::abs(p.x) + 0.02f) * (1 - std::abs(p.y)), 0.015f / (std::abs(p.y) + 0.02f) * (1 - std::abs(p.x)));
         return std::min(1.f, (cross + 0.9f * std::exp(-d * d * 30)) * (1 - rise(0.7f, 1, d)));
     }},
    {"star", [](Vec2, float d,
                float a) { return 1 - rise(0.46f, 0.54f, d / (1 + 0.75f * std::pow(std::abs(std::cos(2.5f * (a - 1.5708f))), 3.f))); }},
    {"ring",
     [](Vec2, float d, float) {
         return std::exp(-(d - 0.8f) * (d - 0.8f) * 160) * (1 - rise(0.92f, 1, d)) +
                0.25f * rise(0.2f, 0.8f, d) * (1 - rise(0.78f, 0.84f, d));
     }},
    {"ray",
     [](Vec2 p, float, float) {
         return std::exp(-p.x * p.x * (6 + 30 * (p.y * 0.5f + 0.5f))) * (1 - rise(-0.9f, 1, p.y)) * rise(-1, -0.85f, p.y) *
                (1 - rise(0.8f, 1, std::abs(p.x)));
     }},
    {"flake",
     [](Vec2, float d, float a) {
         const float arm = std::abs(std::remainder(a, std::numbers::pi_v<float> / 3)) * d;
         const float twig = std::abs(std::abs(d - 0.62f) - arm) < 0.05f && arm < 0.2f ? 1.f : 0.f;
         return std::max(1 - rise(0.03f, 0.09f, arm), twig) * (1 - rise(0.85f, 0.95f, d));
     }},
    {"drop",
     [](Vec2 p, float, float) {
         const float wide = 0.42f * std::sqrt(std::max(0.f, 1 - p.y * p.y)) * (0.55f - 0.45f * p.y);
         return (1 - rise(wide - 0.06f, wide + 0.06f, std::abs(p.x))) * (0.6f + 0.4f * rise(-0.3f, 0.3f, p.x));
     }},
    {"petal",
     [](Vec2 p, float, float) {
         const float wide = 0.5f * std::pow(std::max(0.f, 1 - p.y * p.y), 0.8f) * (0.8f + 0.2f * p.y);
         return (1 - rise(wide - 0.05f, wide + 0.05f, std::abs(p.x))) * (0.75f + 0.25f * rise(0, 0.08f, std::abs(p.x)));
     }},
    {"paper",
     [](Vec2 p, float, float) {
         return (1 - rise(0.42f, 0.5f, std::abs(p.x))) * (1 - rise(0.72f, 0.8f, std::abs(p.y))) * (0.85f + 0.15f * p.y);
     }},
    {"shard", [](Vec2 p, float, float) { return (1 - rise(0.8f, 0.88f, std::abs(p.x) * 1.9f + std::abs(p.y))) * (p.x < 0 ? 0.72f : 1); }},
};

Picture draw(Shape shape) {
    std::vector<uint8_t> pixels(side * side * 4);
    for (int y = 0; y < side; ++y)
        for (int x = 0; x < side; ++x) {
            const Vec2 p((float(x) + 0.5f) / side * 2 - 1, 1 - (float(y) + 0.5f) / side * 2);
            const float value = shape(p, std::sqrt(p.x * p.x + p.y * p.y), std::atan2(p.y, p.x));
            std::fill_n(&pixels[size_t(y * side + x) * 4], 4, uint8_t(std::clamp(value, 0.f, 1.f) * 255));
        }
    return addToAtlas(side, side, pixels.data());
}
}  // namespace

static std::map<std::string_view, Picture>& paintedShapes() {
    static auto& all = *new std::map<std::string_view, Picture>;
    return all;
}
void forgetShapes() { paintedShapes().clear(); }

const Picture* softShape(std::string_view name) {
    const auto known = std::find_if(std::begin(shapes), std::end(shapes), [&](const Named& shape) { return shape.name == name; });
    if (known == std::end(shapes)) return nullptr;
    const auto [place, fresh] = paintedShapes().try_emplace(known->name);
    if (fresh) place->second = draw(known->shape);
    return &place->second;
}
}  // namespace engine
