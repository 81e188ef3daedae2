#include "screens/worldMap/ground/landPainter.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <numbers>

#include "base/constants/mapDef.h"
#include "engine/store/table.h"
#include "engine/texture/art.h"
#include "screens/worldMap/mapProjection.h"
#include "state/worldMap/mapNoise.h"

using engine::Vec2;
using engine::Vec3;
using engine::Vec4;
using glm::mix;

namespace {
constexpr int surveyStep = 8;  // points
constexpr float duneSpacing = 150, crest = 0.62f;
constexpr float ripplesOnADune = 17;
constexpr float waterCover = 0.62f;  // the rest is the light that moves beneath

/// The tones of one kind of map, by their names in the palette.
struct MapGround {
    std::string sand, grass;
    COLUMNS(sand, grass)
};
const engine::Table<MapGround> mapGrounds("mapGrounds");

engine::Tones tonesOf(int64_t mapId, std::string MapGround::*kind) {
    const MapGround* ground = mapGrounds.find(kingdomClassOf(mapId));
    const engine::Tones* tones = ground ? engine::findTones(ground->*kind) : nullptr;
    return tones ? *tones : engine::Tones{};
}

constexpr Vec3 colour(uint32_t hex) { return Vec3(float(hex >> 16), float(hex >> 8 & 255), float(hex & 255)) / 255.f; }
float saturated(float value) { return std::clamp(value, 0.f, 1.f); }
/// As glm's, but without a division where the edges are constants.
[[gnu::always_inline]] inline float smoothstep(float from, float to, float value) {
    const float t = saturated((value - from) * (1 / (to - from)));
    return t * t * (3 - 2 * t);
}
uint8_t byte(float share) { return uint8_t(saturated(share) * 255 + 0.5f); }

const auto speckTable = [] {
    std::array<float, 128 * 128> values;
    for (size_t i = 0; i < values.size(); ++i) values[i] = mapNoise::share(int(i), 0, 3);
    return values;
}();

/// Soft specks of that size, from 0 to 1. They are too fine for anybody to see that they repeat.
[[gnu::always_inline]] inline float specks(Vec2 point, float width, float height) {
    constexpr float positive = 1 << 18;  // so that cutting off a fraction rounds down
    const float x = (point.x + positive) * (1 / width), y = (point.y + positive) * (1 / height);
    const int left = int(x), low = int(y);
    const float across = x - float(left), up = y - float(low), u = across * across * (3 - 2 * across), v = up * up * (3 - 2 * up);
    const auto value = [&](int i, int j) { return speckTable[size_t((j & 127) * 128 + (i & 127))]; };
    return mix(mix(value(left, low), value(left + 1, low), u), mix(value(left, low + 1), value(left + 1, low + 1), u), v);
}

/// Ground that has broken into slabs.
struct Slab {
    float edge;  // how far the nearest crack is, in slabs
    float own;   // 0 to 1, the same all over one slab
    float up;    // above its middle or below
};
Slab slabAt(Vec2 at, int period = 1 << 20) {
    const int column = int(std::floor(at.x)), row = int(std::floor(at.y));
    float nearest = 9, second = 9;
    Slab slab{};
    for (int y = row - 1; y <= row + 1; ++y)
        for (int x = column - 1; x <= column + 1; ++x) {
            const uint32_t bits = mapNoise::hash(x & (period - 1), y & (period - 1), 5);
            const Vec2 off = at - Vec2(float(x) + float(bits & 255) / 255, float(y) + float(bits >> 8 & 255) / 255);
            const float away = glm::dot(off, off);
            second = std::min(second, std::max(away, nearest));
            if (away < nearest) nearest = away, slab.own = float(bits >> 24) / 255, slab.up = off.y;
        }
    slab.edge = std::sqrt(second) - std::sqrt(nearest);
    return slab;
}

Vec3 rock(Vec2 point, float grain) {
    const Slab slab = slabAt({point.x / 44 + grain * 0.3f, point.y / 22});
    const Vec3 top = mix(colour(0xb47a78), colour(0xdca68e), saturated(slab.own * 0.7f + slab.up * 0.45f + grain * 0.25f));
    return mix(colour(0x8a5470), top, smoothstep(0.f, 0.14f, slab.edge));
}

/// Cooled stone, with embers in some of its cracks.
Vec3 blackLand(Vec2 point, float grain, float tone) {
    const Slab slab = slabAt({point.x / 76 + grain * 0.25f, point.y / 38 + grain * 0.15f});
    const Vec3 top = mix(colour(0x2e2142), colour(0x5a4266), saturated(slab.own * 0.5f + slab.up * 0.3f + grain * 0.2f + tone * 0.2f));
    const float heat = smoothstep(0.52f, 0.85f, specks(point, 170, 90));
    const Vec3 crack = mix(colour(0x1c1232), colour(0xffb04a), heat);
    return mix(crack, top, smoothstep(0.01f, 0.07f, slab.edge)) + colour(0xc8401c) * (0.5f * heat * (1 - smoothstep(0.f, 0.3f, slab.edge)));
}

/// `depth` in tiles from the shore.
Vec4 water(Vec2 point, float depth, float tone) {
    Vec3 body = mix(colour(0x86ecd2), colour(0x2aa6bc), smoothstep(0.f, 0.55f, depth));
    body = mix(body, colour(0x1c4c9c), smoothstep(0.35f, 1.9f, depth));
    body = mix(body, colour(0xf09a9c), 0.16f * smoothstep(0.5f, 1.f, tone));  // the evening sky
    const float lapping = depth + 0.07f * specks(point, 22, 9);
    const float foam = 1 - smoothstep(0.07f, 0.13f, lapping) + 0.35f * (1 - smoothstep(0.f, 0.035f, std::abs(lapping - 0.25f)));
    return {mix(body, colour(0xf6fff0), saturated(foam) * 0.8f), mix(1.f, waterCover, smoothstep(0.04f, 0.3f, depth))};
}

/// 1 on the edge between two tiles, 0 a little way off.
float tileEdge(Vec2 point) {
    const Vec2 fromMiddle = glm::abs(glm::fract(mapProjection::placeOf(point)) - 0.5f);
    return smoothstep(0.478f, 0.5f, std::max(fromMiddle.x, fromMiddle.y));
}

engine::Rect around(const std::optional<engine::Rect>& box, const engine::Rect& more) {
    if (!box) return more;
    const float left = std::min(box->x, more.x), low = std::min(box->y, more.y);
    return {left, low, std::max(box->x + box->w, more.x + more.w) - left, std::max(box->y + box->h, more.y + more.h) - low};
}
}  // namespace

LandPainter::LandPainter(int64_t mapId)
    : terrain_(mapId), sand_(tonesOf(mapId, &MapGround::sand)), grass_(tonesOf(mapId, &MapGround::grass)) {}

LandPainter::Survey LandPainter::survey(Vec2 point) const {
    const Vec2 place = mapProjection::placeOf(point);
    const MapTerrain::Depths depths = terrain_.depthsAt(place);
    const uint32_t seed = terrain_.seed();
    const float bends = 1.45f * mapNoise::hills(place / 4.4f, seed + 40) + 0.42f * mapNoise::hills(place / 1.5f, seed + 41);
    const float openSand = smoothstep(0.f, 1.1f, -std::max({depths.grass, depths.rock, depths.blackLand, depths.water}));
    return {.water = depths.water,
            .grass = depths.grass,
            .rock = depths.rock,
            .blackLand = depths.blackLand,
            .dunes = (0.42f * point.x - point.y) / duneSpacing + bends,
            .duneHeight = openSand * smoothstep(-0.5f, -0.02f, mapNoise::hills(place / 9.f, seed + 42)),
            .tone = saturated(0.5f + 1.1f * mapNoise::country(place / 5.f, seed + 43))};
}

LandPainter::Survey LandPainter::between(const Survey& from, const Survey& to, float share) {
    const auto blended = [&](float Survey::*field) { return mix(from.*field, to.*field, share); };
    return {blended(&Survey::water), blended(&Survey::grass),      blended(&Survey::rock), blended(&Survey::blackLand),
            blended(&Survey::dunes), blended(&Survey::duneHeight), blended(&Survey::tone)};
}

/// A dune rises slowly into the light, and falls from its crest into its own shadow. Along the crest it swells and runs out.
Vec3 LandPainter::sand(Vec2 point, const Survey& here) const {
    const float number = std::floor(here.dunes), across = here.dunes - number;
    const float height = here.duneHeight * smoothstep(0.12f, 0.8f, specks({point.x, number * 37}, 190, 1));
    const float lee = (across - crest) / (0.02f + (0.98f - crest) * height);
    const float behindCrest = smoothstep(-0.006f, 0.008f, across - crest);
    const float lit = height * std::min(1.f, across * across / (crest * crest)) * (1 - behindCrest);
    const float shadow = behindCrest * (1 - smoothstep(0.1f, 1.f, lee)) * smoothstep(0.f, 0.35f, height);

    const float gusts = specks(point, 70, 44);
    const float wave = std::abs(glm::fract(across * ripplesOnADune + 2.5f * gusts) - 0.5f) * 4 - 1;
    const float ripple = wave * (1 - shadow) * gusts;
    const Vec3 ground = mix(Vec3(sand_.mid), Vec3(sand_.light), saturated(0.08f + 0.42f * here.tone + 0.6f * lit + 0.12f * ripple));
    return mix(ground, Vec3(sand_.deep), 0.66f * shadow + 0.1f * (1 - here.tone));
}

Vec3 LandPainter::grass(Vec2 point, const Survey& here) const {
    const float lush = smoothstep(0.f, 1.3f, here.grass + 0.7f * specks(point, 46, 23) - 0.35f), blades = specks(point, 2.2f, 3.6f);
    const Vec3 green = mix(Vec3(grass_.light), Vec3(grass_.mid), saturated(lush + 0.4f * blades - 0.2f));
    return mix(green, Vec3(grass_.deep), lush * 0.5f * specks(point, 13, 7));
}

Vec4 LandPainter::colourAt(Vec2 point, const Survey& here) const {
    const float grain = specks(point, 15, 8), fleck = mapNoise::share(int(point.x), int(point.y), 0);
    const float ragged = (grain - 0.5f) * 0.3f + (fleck - 0.5f) * 0.06f;
    const auto cover = [&](float depth, float soft) { return smoothstep(-soft, soft, depth + ragged); };
    const float black = cover(here.blackLand, 0.1f);

    Vec3 land = black < 1 ? sand(point, here) : Vec3(0);
    if (const float share = cover(here.grass, 0.2f); share > 0) land = mix(land, grass(point, here), share * 0.95f);
    if (const float share = cover(here.rock + 0.25f, 0.22f); share > 0) land = mix(land, rock(point, grain), share);
    land = mix(land, colour(0x7a4a66), 0.6f * smoothstep(-1.6f, 0.2f, here.blackLand));  // ash
    if (black > 0) land = mix(land, blackLand(point, grain, here.tone), black);

    const float shore = here.water + ragged * 0.15f;
    land = mix(land, Vec3(sand_.light), 0.9f * cover(here.water + 0.3f, 0.1f));
    land = mix(land, Vec3(sand_.deep), 0.5f * smoothstep(-0.16f, 0.f, shore));  // wet
    land *= (0.985f + 0.03f * fleck) * (1 - 0.055f * tileEdge(point));
    if (shore < -0.015f) return {land, 1};
    return mix(Vec4(land, 1), water(point, shore, here.tone), smoothstep(-0.015f, 0.015f, shore));
}

LandPainter::Piece LandPainter::paint(Vec2 corner, int side) const {
    const int posts = side / surveyStep + 2;
    Piece piece{.pixels = std::vector<uint8_t>(size_t(side * side * 4))};
    std::vector<Survey> surveyed;
    for (int i = 0; i < posts * posts; ++i) {
        const Vec2 post = corner + Vec2(i % posts, i / posts) * float(surveyStep);
        surveyed.push_back(survey(post));
        if (surveyed.back().water > -0.05f) piece.water = around(piece.water, mapProjection::grown({post.x, post.y, 0, 0}, surveyStep));
    }
    std::vector<Survey> row(size_t(posts), Survey{});
    uint8_t* pixel = piece.pixels.data();
    for (int y = 0; y < side; ++y) {
        const Survey* below = &surveyed[size_t(y / surveyStep * posts)];
        for (int i = 0; i < posts; ++i) row[size_t(i)] = between(below[i], below[i + posts], float(y % surveyStep) / surveyStep);
        for (int x = 0; x < side; ++x) {
            const Survey* left = &row[size_t(x / surveyStep)];
            const Vec4 seen = colourAt(corner + Vec2(x, y), between(left[0], left[1], float(x % surveyStep) / surveyStep));
            for (const float channel : {seen.r * seen.a, seen.g * seen.a, seen.b * seen.a, seen.a}) *pixel++ = byte(channel);
        }
    }
    return piece;
}

engine::Colour LandPainter::sketch(Vec2 point) const {
    const MapTerrain::Depths depths = terrain_.depthsAt(mapProjection::placeOf(point));
    const Vec3 seen = depths.water > 0       ? colour(0x2f9ab8)
                      : depths.blackLand > 0 ? colour(0x3e2e50)
                      : depths.rock > 0      ? colour(0xbe8880)
                      : depths.grass > 0     ? Vec3(grass_.mid)
                                             : Vec3(mix(sand_.mid, sand_.light, 0.25f));
    return {byte(seen.r), byte(seen.g), byte(seen.b)};
}

std::vector<uint8_t> paintRipples(int side) {
    constexpr int cells = 4;
    constexpr float turn = 2 * std::numbers::pi_v<float>;
    std::vector<uint8_t> pixels;
    for (int i = 0; i < side * side; ++i) {
        const Vec2 at = Vec2(i % side, i / side) / float(side);
        const Vec2 swayed = at * float(cells) + 0.13f * Vec2(std::sin(at.y * turn * 5), std::sin(at.x * turn * 4));
        const float light = 1 - smoothstep(0.f, 0.24f, slabAt(swayed, cells).edge);
        const Vec3 seen = mix(colour(0x2f94b8), colour(0xeafff6), light * light);
        pixels.insert(pixels.end(), {byte(seen.r), byte(seen.g), byte(seen.b), 255});
    }
    return pixels;
}
