/*
 * Computes the colour of the ground point by point. The constructor reads the shapes and fills a
 * table of noise; the first paint turns the shapes into one grid of edge distances per layer, and
 * from then on the grids are just read. For each pixel paint asks land, sky or both: land lays the
 * layers over sand, using distance and noise to decide how far each one covers, and sky stacks
 * colours, sun, streaks and dunes from back to front.
 */
#include "screens/city/groundPainter.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <map>
#include <sstream>
#include <string>

#include "engine/store/table.h"
#include "screens/city/mainCityDefine.h"

using engine::Vec2;
using engine::Vec3;
using glm::mix;
using glm::smoothstep;

namespace {
constexpr int cell = 4;  // points between two measured distances
// Two more than the whole cells: a width of 1000 gives 252 columns, 0 to 251. The ground ends at
// column 250, and 251 is the right neighbour that Field::at still reads there.
constexpr int columns = int(mainCityDefine::groundWidth) / cell + 2, rows = int(mainCityDefine::groundHeight) / cell + 2;
// Distances outside a shape are cut off here, which limits how many grid points a shape has to
// visit. Effects outside an edge must end nearer than this; wet sand, the widest, ends at 16.
constexpr float furthest = 60;
// Must stay 256, a power of two, because the lookups wrap with `& 255`.
constexpr int noiseSide = 256;

constexpr Vec3 colour(uint32_t hex) { return Vec3(float(hex >> 16), float(hex >> 8 & 255), float(hex & 255)) / 255.f; }

/// Smooth through all points.
std::vector<Vec2> rounded(const std::vector<Vec2>& corners, bool closed) {
    std::vector<Vec2> points;
    const int count = int(corners.size());
    // A closed line wraps round, so -1 is the last corner. An open one repeats its end corners,
    // which gives the curve neighbours there.
    const auto at = [&](int i) { return corners[size_t(closed ? (i + count) % count : std::clamp(i, 0, count - 1))]; };
    for (int i = 0; i < (closed ? count : count - 1); ++i)
        for (int step = 0; step < 6; ++step) {
            // A Catmull-Rom curve: t = 0 gives exactly b, so the corners themselves are kept. Four
            // corners become 24 points when closed and 19 when open.
            const float t = float(step) / 6;
            const Vec2 a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
            points.push_back(0.5f *
                             (2.f * b + (c - a) * t + (2.f * a - 5.f * b + 4.f * c - d) * t * t + (3.f * b - a - 3.f * c + d) * t * t * t));
        }
    // The steps end at t = 5/6, so the last corner of an open line has to be added.
    if (!closed) points.push_back(corners.back());
    return points;
}
}  // namespace

GroundPainter::GroundPainter() : fields_(layers), noise_(noiseSide * noiseSide) {
    // The seed is fixed so that each run gets the same noise. about() does not mix the noise in,
    // so another seed would change the pictures but not their fingerprint.
    uint32_t seed = 7;
    // The comma makes the new seed before the value is read from its bits 8 to 23, giving 0 to 1.
    for (float& value : noise_) seed = seed * 1664525 + 1013904223, value = float(seed >> 8 & 0xffff) / 65535;
    static const std::map<std::string, Layer, std::less<>> names = {
        {"grass", Grass}, {"earth", Earth}, {"paving", Paving}, {"street", Street}, {"plaza", Plaza}, {"water", Water}, {"rock", Rock}};
    engine::readTable("../art/ground", [this](const engine::Cells& cells, std::string_view name) {
        const auto layer = names.find(name);
        std::string points;
        bool round = false;
        Shape shape{.layer = layer == names.end() ? Grass : layer->second, .width = 0};
        cells("width", shape.width), cells("round", round), cells("points", points);
        std::istringstream in(points);
        // Reads pairs until one fails; a single number left at the end is dropped.
        for (Vec2 point; in >> point.x >> point.y;) shape.points.push_back(point);
        // Has to come before rounded, which reads the last corner and so needs at least one. A
        // faulty row is reported and adds no shape.
        if (layer == names.end() || shape.points.size() < 2) return cells.fault("no area of the ground");
        if (round) shape.points = rounded(shape.points, shape.width == 0);
        shapes_.push_back(std::move(shape));
    });
}

engine::Fingerprint GroundPainter::about() const {
    // Stands for all the code and colours here, which the fingerprint can't see. Raise it when the
    // painting changes, or pictures kept under the old fingerprint still match.
    constexpr uint32_t version = 2;  // of the painter
    engine::Fingerprint about;
    about.mix(&version, sizeof version);
    for (const Shape& shape : shapes_) {
        about.mix(&shape.layer, sizeof shape.layer), about.mix(&shape.width, sizeof shape.width);
        about.mix(shape.points.data(), shape.points.size() * sizeof(Vec2));
    }
    return about;
}

void GroundPainter::measure() const {
    for (Field& field : fields_) field.distance.assign(size_t(columns) * rows, furthest);
    for (const Shape& shape : shapes_) draw(shape);
}

void GroundPainter::draw(const Shape& shape) const {
    Vec2 low(1e9f), high(-1e9f);
    for (const Vec2& point : shape.points) low = glm::min(low, point), high = glm::max(high, point);
    // Further out than this a shape can't lower anything: for a way 20 wide the reach is 70, and
    // 70 from its middle is 60 from its edge, the value the grid starts with.
    const float reach = furthest + shape.width / 2;
    const int x0 = std::max(0, int((low.x - reach) / cell)), x1 = std::min(columns - 1, int((high.x + reach) / cell) + 1);
    const int y0 = std::max(0, int((low.y - reach) / cell)), y1 = std::min(rows - 1, int((high.y + reach) / cell) + 1);
    std::vector<float>& distance = fields_[shape.layer].distance;
    // A way has one edge fewer than points; an area also has the edge from its last point back to
    // the first.
    const size_t edges = shape.width > 0 ? shape.points.size() - 1 : shape.points.size();
    for (int y = y0; y <= y1; ++y)
        for (int x = x0; x <= x1; ++x) {
            const Vec2 at{float(x * cell), float(y * cell)};
            // Squared, like the values compared with it: the start stands for a distance of 120,
            // so no area gets deeper than -120.
            float nearest = furthest * furthest * 4;
            bool inside = false;
            for (size_t i = 0; i < edges; ++i) {
                const Vec2 a = shape.points[i], b = shape.points[(i + 1) % shape.points.size()], way = b - a;
                // Offset from the nearest point of the edge. For a = (0, 0), b = (10, 0) and at =
                // (4, 3) the clamp gives 0.4 and off is (0, 3). The 1e-3 avoids dividing by zero
                // when two points coincide.
                const Vec2 off = at - a - way * std::clamp(glm::dot(at - a, way) / std::max(1e-3f, glm::dot(way, way)), 0.f, 1.f);
                nearest = std::min(nearest, glm::dot(off, off));
                // Counts the edges crossed on the way to the right; an odd number means inside.
                // The first test also rules out way.y = 0 before the division.
                if ((a.y > at.y) != (b.y > at.y) && at.x < a.x + way.x * (at.y - a.y) / way.y) inside = !inside;
            }
            const float edge = std::sqrt(nearest), signedEdge = shape.width > 0 ? edge - shape.width / 2 : inside ? -edge : edge;
            float& known = distance[size_t(y) * columns + x];
            // The minimum joins shapes of one layer: a point inside one of them stays inside,
            // whatever the order of the rows.
            known = std::min(known, signedEdge);
        }
}

float GroundPainter::Field::at(Vec2 place) const {
    // Stops one short of the last column and row, so that the neighbours read below exist. Place
    // (10, 6) becomes x = 2.5, y = 1.5 and blends columns 2 and 3 of rows 1 and 2 equally.
    const float x = std::clamp(place.x / cell, 0.f, float(columns - 2)), y = std::clamp(place.y / cell, 0.f, float(rows - 2));
    const float* row = &distance[size_t(y) * columns + size_t(x)];
    const float u = x - std::floor(x), v = y - std::floor(y);
    return mix(mix(row[0], row[1], u), mix(row[columns], row[columns + 1], u), v);
}

float GroundPainter::noise(Vec2 at) const {
    const int x = int(std::floor(at.x)), y = int(std::floor(at.y));
    Vec2 part = at - Vec2(float(x), float(y));
    // Flattens the slope at the grid points, so no creases show there: 0.25 becomes about 0.16.
    part = part * part * (3.f - 2.f * part);
    // Wraps below zero as well, -1 to 255; the pattern repeats after 256 units.
    const auto value = [&](int i, int j) { return noise_[size_t((j & 255) * noiseSide + (i & 255))]; };
    return mix(mix(value(x, y), value(x + 1, y), part.x), mix(value(x, y + 1), value(x + 1, y + 1), part.x), part.y);
}

/// Sand, and on it what the layers hold, each with an edge of its own.
Vec3 GroundPainter::land(Vec2 at) const {
    const float wide = cloud(at / 240.f), small = noise(at / 9.f), fleck = noise(at / 2.2f);
    const float ripple = std::sin((at.x * 0.35f + at.y) / 9 + 9 * wide + 2 * noise(at / 60.f));
    Vec3 ground = mix(colour(0xd98e62), colour(0xf8c78c), std::clamp(wide * 1.3f - 0.12f + ripple * 0.05f, 0.f, 1.f));
    ground *= 0.965f + 0.05f * small + 0.03f * fleck;
    // Shifts edges by up to 11 points either way: 8 from the coarse noise and 3 from the small
    // one.
    const float ragged = (noise(at / 14.f) - 0.5f) * 16 + (small - 0.5f) * 6;

    // 1 well inside a layer and 0 well outside. `rough` scales the shift of the edge and `soft` is
    // half the width of the transition. What is mixed in later lies on top, so the order of the
    // blocks is the order of the layers.
    const auto cover = [&](Layer layer, float rough, float soft) {
        return 1 - smoothstep(-soft, soft, fields_[layer].at(at) + ragged * rough);
    };
    if (const float rock = cover(Rock, 1.4f, 3); rock > 0) {
        const float steps = cloud(Vec2(at.x / 2 - at.y, at.x / 2 + at.y) / 34.f);  // across the screen's rows, or squares would show
        ground = mix(ground, mix(colour(0x7a4a70), colour(0xd99a88), smoothstep(0.2f, 0.75f, steps)) * (0.94f + 0.12f * fleck), rock);
    }
    if (const float grass = cover(Grass, 1.5f, 7); grass > 0) {
        Vec3 green = mix(colour(0x5f8f4c), colour(0xb9bf5c), std::clamp(0.15f + wide * 0.5f + 0.45f * small, 0.f, 1.f));
        green *= 0.9f + 0.2f * fleck;
        ground = mix(ground, green, grass * 0.92f);
    }
    if (const float earth = cover(Earth, 0.4f, 3); earth > 0)
        ground = mix(ground, colour(0xc27f58) * (0.92f + 0.14f * small), earth * 0.75f);

    // Stones lie along the two directions of the streets.
    const Vec2 along{at.x / 2 - at.y, at.x / 2 + at.y};
    const auto slabs = [&](float size, float joint) {
        // Each row is shifted by half a stone against the one before, so that cross joints don't
        // line up.
        const Vec2 stone = along / size + Vec2(0, std::floor(along.x / size) * 0.5f);
        const Vec2 part = stone - glm::floor(stone);
        // Back in points: at size 15, a part of 0.2 is 3 from the joint, beyond the 1.1 where its
        // shade ends.
        const float edge = std::min({part.x, part.y, 1 - part.x, 1 - part.y}) * size;
        const float own = noise_[size_t((int(std::floor(stone.y)) & 255) * noiseSide + (int(std::floor(stone.x)) & 255))];
        return (0.93f + 0.11f * own) * mix(0.84f, 1.f, smoothstep(0.f, joint, edge)) * (0.98f + 0.04f * fleck);
    };
    if (const float paved = cover(Paving, 0.15f, 1.5f); paved > 0) {
        const float worn = smoothstep(0.35f, 0.75f, noise(at / 70.f));
        ground = mix(ground, mix(colour(0xe9b48c), colour(0xd59a80), wide) * slabs(15, 1.1f), paved * (0.9f - 0.35f * worn));
    }
    // Taken without the ragged shift, which keeps built edges straight.
    const float street = fields_[Street].at(at);
    if (const float covered = 1 - smoothstep(-1.2f, 1.2f, street); covered > 0) {
        // The kerb is the outer strip of the street: full to 3.4 inside the edge, gone at 5.
        const float kerb = smoothstep(-5.f, -3.4f, street);
        const Vec3 stones = mix(colour(0xf3cfa6), colour(0xe2b090), wide) * slabs(8.5f, 0.9f);
        ground = mix(ground, mix(stones, colour(0xffe2bd) * (0.96f + 0.06f * small), kerb), covered);
    }
    ground *= 1 - 0.16f * (1 - smoothstep(0.f, 7.f, std::abs(street - 3)));  // its edge lies higher
    const float plaza = fields_[Plaza].at(at);
    if (const float covered = 1 - smoothstep(-1.f, 1.f, plaza); covered > 0) {
        const float size = 52;
        const auto star = [&](Vec2 from) {
            // Folds the tile around its middle. The smaller of an upright and a turned square's
            // distance joins both into a star of eight points; 0 is its outline, at 52 * 0.27,
            // about 14 from the middle.
            const Vec2 q = glm::abs(from - glm::floor(from / size) * size - size / 2);
            return std::min(std::max(q.x, q.y), (q.x + q.y) * 0.7071f) - size * 0.27f;
        };
        const float line = std::min(std::abs(star(along)), std::abs(star(along + size / 2)));
        Vec3 stones = mix(colour(0xffe6c2), colour(0xeec09c), wide) * (0.97f + 0.05f * small);
        stones = mix(colour(0xc98a76), stones, smoothstep(0.5f, 1.5f, line));
        // A gold band 8 inside the edge of the plaza.
        const float border = std::abs(plaza + 8);
        stones = mix(colour(0xe2a850), stones, smoothstep(1.3f, 2.4f, border));
        ground = mix(ground, stones, covered);
    }
    const float shore = fields_[Water].at(at) + ragged * 0.35f;
    if (shore < 16) {
        ground = mix(ground, colour(0xa8644e), (1 - smoothstep(1.f, 16.f, shore)) * 0.55f);  // wet sand
        const float depth = smoothstep(0.f, 52.f, -shore);
        Vec3 water = mix(colour(0x7fe0d0), colour(0x2b6fa8), std::pow(depth, 0.7f));
        const float wave = noise(Vec2(at.x / 26, at.y / 5) + wide * 3.f),
                    glint = smoothstep(0.72f, 0.86f, wave * 0.8f + 0.3f * noise(Vec2(at.x / 9, at.y / 2.4f)));
        water = mix(water, colour(0xffb59a), 0.22f * smoothstep(0.4f, 0.9f, cloud(Vec2(at.x / 300, at.y / 90))));
        // May pass 1; paint clamps it.
        water += Vec3(1, 0.86f, 0.7f) * (glint * 0.28f);
        const float foam = smoothstep(-7.f, -2.f, shore + 3 * wave);
        water = mix(water, colour(0xf6fff0), foam * 0.6f);
        // Sand and water meet here last, so depth, glint and foam above need no edge of their own.
        ground = mix(ground, water, 1 - smoothstep(-1.5f, 1.f, shore));
    }
    return ground;
}

/// From the horizon up: dunes far away, the setting sun, the first stars.
Vec3 GroundPainter::sky(Vec2 at) const {
    using mainCityDefine::groundHeight;
    using mainCityDefine::horizon;
    constexpr Vec2 sun{1130, horizon + 92};
    const float up = (at.y - horizon) / (groundHeight - horizon);
    static constexpr std::pair<float, uint32_t> run[] = {
        {0, 0xffc37a}, {0.22f, 0xf78a6e}, {0.45f, 0xe0637a}, {0.72f, 0x8d4385}, {1, 0x4a2a78}};
    // Each step weighs 0 before its stretch and 1 after it, so later colours replace earlier ones.
    // At up = 0.335, halfway from 0.22 to 0.45, the second and third are mixed equally.
    Vec3 air = colour(run[0].second);
    for (size_t i = 1; i < std::size(run); ++i)
        air = mix(air, colour(run[i].second), std::clamp((up - run[i - 1].first) / (run[i].first - run[i - 1].first), 0.f, 1.f));
    const float away = glm::distance(at, sun);
    air += Vec3(1, 0.55f, 0.3f) * (0.45f * std::exp(-away / 150));
    air = mix(air, mix(colour(0xffd08a), colour(0xfffbe0), std::clamp((at.y - sun.y) / 110 + 0.5f, 0.f, 1.f)),
              1 - smoothstep(54.f, 56.f, away));
    const float streak = smoothstep(0.56f, 0.72f, cloud(Vec2(at.x / 260, at.y / 17)));
    air = mix(air, colour(0xffc0a8), streak * 0.42f * smoothstep(0.f, 0.2f, up));
    for (int i = 0; i < 3; ++i) {  // further ones first, and paler
        const float wave =
            noise(Vec2(at.x / (330 - 70.f * float(i)) + 40.f * float(i), 3)) + 0.3f * noise(Vec2(at.x / 90 + 9.f * float(i), 8));
        // Before the waves the ridges stand at 40, 14 and -12 from the horizon, so nearer dunes
        // leave further ones visible behind them.
        const float ridge = horizon + 62 - 26.f * float(i) + wave * (46 - 8.f * float(i)) - 22;
        const float covered = 1 - smoothstep(-0.8f, 0.8f, at.y - ridge);
        const Vec3 dune = mix(colour(i == 0   ? 0xc8607a
                                     : i == 1 ? 0xd6786c
                                              : 0xe39a6c),
                              colour(i == 2 ? 0xeeb07c : 0xe88a6a), std::clamp((ridge - at.y) / 50, 0.f, 1.f));
        air = mix(air, dune, covered);
    }
    return air;
}

std::vector<uint8_t> GroundPainter::paint(engine::Rect part, int width, int height) const {
    using mainCityDefine::horizon;
    // The first caller measures while others wait here; after that the grids don't change, so
    // threads can read them without a lock.
    std::call_once(measured_, [this] { measure(); });
    std::vector<uint8_t> pixels(size_t(width) * height * 4);
    uint8_t* pixel = pixels.data();
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x, pixel += 4) {
            // Samples pixel centres, with rows going down while y goes up: for a part 100 high in
            // 50 rows, row 0 lies 99 above its lower edge.
            const Vec2 at{part.x + (float(x) + 0.5f) * part.w / float(width), part.y + part.h - (float(y) + 0.5f) * part.h / float(height)};
            const float haze = smoothstep(horizon - 330, horizon, at.y);
            // The blend below is all sky from horizon + 5, so the black used from horizon + 6
            // never shows.
            Vec3 seen = at.y < horizon + 6 ? mix(land(at), colour(0xf2a878), haze * 0.5f) : Vec3(0);
            if (at.y > horizon - 30) seen = mix(seen, sky(at), smoothstep(horizon - 30, horizon + 5, at.y));
            // The 0.5 rounds to the nearest step: 0.5 becomes 128.
            for (int i = 0; i < 3; ++i) pixel[i] = uint8_t(std::clamp(seen[i], 0.f, 1.f) * 255 + 0.5f);
            pixel[3] = 255;
        }
    return pixels;
}
