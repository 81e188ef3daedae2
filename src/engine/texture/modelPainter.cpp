/*
 * Paints a mesh of triangles with sunlight, sky light and a soft ground shadow, and measures its
 * width at each height. paintModel() hands the mesh to a ModelPainter, whose paint() projects the
 * corners, fills depth maps seen from the sun and from nine sides of the sky, makes the ground
 * shadow out of those maps, and last colours the pixels in bands of rows. Later steps read what
 * earlier ones left in the members, so the order must stay. Glowing parts get one more stage that
 * blurs their light over the colours.
 */
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <map>
#include <ranges>

#include "engine/loop/crew.h"
#include "engine/object/bounded.h"
#include "engine/texture/model.h"

// Where each triangle is seen, how much of the sun and of the sky it gets, and the colour that comes of it.

namespace engine {
namespace {
constexpr int fine = 2;                        // samples of a pixel, each way
// Root two times the cosine of 30 degrees, 1.4142 * 0.8660: the ground is drawn at a scale of root
// two, and a view from 30 degrees above shortens heights by that cosine.
constexpr float rise = 1.2247f;                // of a point in height, on the screen
// Its length is one (0.375 + 0.375 + 0.25), so dot(p, eye) is a distance in points; the greater it
// is, the nearer the point.
constexpr Vec3 eye{0.61237f, 0.61237f, 0.5f};  // towards it
constexpr uint32_t nothing = ~0u;
constexpr int bandHeight = 24;  // rows that are worked on together
constexpr int groundStep = 4;   // pixels between two measured shadows

Vec3 onScreen(Vec3 p) { return {p.x - p.y, -(p.x + p.y) / 2 + p.z * rise, glm::dot(p, eye)}; }
// Inverse of onScreen(). With sum = x + y of the point, the depth is 0.8165 * sum + 0.40825 *
// at.y, which is solved for sum. The point (2, 0, 1) is seen at (2, 0.2247) with depth 1.7247;
// back again, sum is (1.7247 - 0.0917) / 0.8165 = 2, so x = 2, y = 0 and z = 1.
Vec3 fromScreen(Vec2 at, float depth) {
    const float sum = (depth - 0.40825f * at.y) / 0.8165f;
    return {(sum + at.x) / 2, (sum - at.x) / 2, (at.y + sum / 2) / rise};
}
Vec3 onGround(Vec2 at) { return {-at.y + at.x / 2, -at.y - at.x / 2, 0}; }

/// The part of a row in which a value that begins with `at` and grows by `step` is not negative.
struct Span {
    float first, last;
    // The value is zero at -at / step, and the sign of the step tells which side of that stays.
    // From -1.5 with a step of 0.5, first becomes 2.999, so cell 3 is drawn. `overStep` is 1 /
    // step, infinite for a step of 0, where it is not used; a negative value then empties the row.
    void keepPositive(float at, float step, float overStep) {
        constexpr float shared = 1e-3f;  // neighbours both have their common edge: nothing shows between them
        if (step > 0) first = std::max(first, -at * overStep - shared);
        else if (step < 0) last = std::min(last, -at * overStep + shared);
        else if (at < 0) last = -1;
    }
};

/// Calls put(x, y, depth) for the middle of each cell that the triangle covers.
template <class Put>
void raster(Vec3 a, Vec3 b, Vec3 c, int width, int height, Put put) {
    float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
    if (std::abs(area) < 1e-7f) return;
    // Both ways round are drawn. The swap does not matter to `put`, which gets the depth and not
    // the corners.
    if (area < 0) std::swap(b, c), area = -area;
    // Cell x has its middle at x + 0.5: a triangle from 2.3 to 4.4 takes the cells ceil(1.8) = 2
    // to floor(3.9) = 3. The limits to the picture keep `put` from being called outside it.
    const int x0 = std::max(0, int(std::ceil(std::min({a.x, b.x, c.x}) - 0.5f))),
              x1 = std::min(width - 1, int(std::floor(std::max({a.x, b.x, c.x}) - 0.5f)));
    const int y0 = std::max(0, int(std::ceil(std::min({a.y, b.y, c.y}) - 0.5f))),
              y1 = std::min(height - 1, int(std::floor(std::max({a.y, b.y, c.y}) - 0.5f)));
    if (x0 > x1 || y0 > y1) return;
    const float over = 1 / area, stepB = (c.y - a.y) * over, stepC = (a.y - b.y) * over, stepA = -stepB - stepC;
    const float overA = 1 / stepA, overB = 1 / stepB, overC = 1 / stepC, stepDepth = stepB * (b.z - a.z) + stepC * (c.z - a.z);
    for (int y = y0; y <= y1; ++y) {
        const Vec2 from{float(x0) + 0.5f - a.x, float(y) + 0.5f - a.y};
        const float shareB = (from.x * (c.y - a.y) - from.y * (c.x - a.x)) * over,
                    shareC = (from.y * (b.x - a.x) - from.x * (b.y - a.y)) * over;
        Span covered{0, float(x1 - x0)};
        covered.keepPositive(shareB, stepB, overB);
        covered.keepPositive(shareC, stepC, overC);
        covered.keepPositive(1 - shareB - shareC, stepA, overA);
        if (covered.first > covered.last) continue;
        const float depth = a.z + shareB * (b.z - a.z) + shareC * (c.z - a.z);
        const int last = int(std::floor(covered.last));
        for (int i = int(std::ceil(covered.first)); i <= last; ++i) put(x0 + i, y, depth + float(i) * stepDepth);
    }
}

/// What a far light sees of the bodies: everything further away than this is in shadow.
class LightMap {
public:
    LightMap() = default;
    LightMap(const ModelMesh& mesh, Vec3 towards, int side)
        : light_(glm::normalize(towards)), side_(side), depths_(size_t(side) * side, -1e9f) {
        // The helper axis must not be parallel to the light, or the cross product would be zero;
        // for a light from nearly straight above, y replaces z.
        right_ = glm::normalize(glm::cross(std::abs(light_.z) > 0.95f ? Vec3(0, 1, 0) : Vec3(0, 0, 1), light_));
        up_ = glm::cross(light_, right_);
        Vec2 low(1e9f), high(-1e9f);
        for (const Facet& facet : mesh.facets)
            for (const Vec3& at : facet.at) {
                const Vec2 seen{glm::dot(at, right_), glm::dot(at, up_)};
                low = glm::min(low, seen), high = glm::max(high, seen);
            }
        // One point of margin around the bodies. The scale below counts it on both sides: a mesh
        // that looks 30 by 46 points gets 96 / 48 = 2 cells a point on a map with a side of 96.
        low_ = low - 1.f;
        cells_ = float(side) / std::max({1.f, high.x - low.x + 2, high.y - low.y + 2});
        for (const Facet& facet : mesh.facets) {
            const Vec3 a = seen(facet.at[0]), b = seen(facet.at[1]), c = seen(facet.at[2]);
            raster(a, b, c, side, side, [this](int x, int y, float depth) {
                float& nearest = depths_[size_t(y) * side_ + x];
                nearest = std::max(nearest, depth);
            });
        }
        // In points: about the diagonal of one cell and half a point more. The depth of a slanted
        // surface changes within a cell, and without this room it would cast specks of shadow on
        // itself. At 2 cells a point it is 0.7 + 0.5 = 1.2.
        bias_ = 1.4f / cells_ + 0.5f;
    }
    /// 0 in shadow, 1 in light; soft over `around` cells.
    float reaches(Vec3 at, int around) const {
        const Vec3 place = seen(at);
        const int x = int(place.x), y = int(place.y);
        int lit = 0, all = 0;
        for (int dy = -around; dy <= around; ++dy)
            for (int dx = -around; dx <= around; ++dx) {
                const int i = x + dx, j = y + dy;
                // Beyond the map nothing stands in the way, so such cells count as lit, as do
                // empty ones at -1e9.
                lit += i < 0 || j < 0 || i >= side_ || j >= side_ || depths_[size_t(j) * side_ + i] < place.z + bias_;
                ++all;
            }
        return float(lit) / float(all);
    }
    /// The same, smooth from cell to cell.
    float smooth(Vec3 at) const {
        const Vec3 place = seen(at);
        // A cell's value belongs to its middle, hence the half. The upper limit keeps i and j at
        // side_ - 2 or less, so that row[1] and the next row still exist; a place beyond the map
        // takes its border.
        const float x = std::clamp(place.x - 0.5f, 0.f, float(side_) - 1.01f), y = std::clamp(place.y - 0.5f, 0.f, float(side_) - 1.01f);
        const int i = int(x), j = int(y);
        const float u = x - float(i), v = y - float(j);
        const float* row = &depths_[size_t(j) * side_ + i];
        const float* next = row + (j + 1 < side_ ? side_ : 0);
        // Full light up to bias_ in front of the place, none from 2.5 * bias_ on, and a ramp
        // between them, where reaches() has a hard limit.
        const auto lit = [&](float depth) { return std::clamp((place.z + bias_ * 2.5f - depth) / (bias_ * 1.5f), 0.f, 1.f); };
        return glm::mix(glm::mix(lit(row[0]), lit(row[1]), u), glm::mix(lit(next[0]), lit(next[1]), u), v);
    }
    Vec3 light() const { return light_; }

private:
    Vec3 seen(Vec3 at) const {
        return {(glm::dot(at, right_) - low_.x) * cells_, (glm::dot(at, up_) - low_.y) * cells_, glm::dot(at, light_)};
    }
    Vec3 light_{0}, right_{0}, up_{0};
    Vec2 low_{0};
    float cells_ = 1, bias_ = 0;
    int side_ = 0;
    std::vector<float> depths_;
};

class ModelPainter {
public:
    ModelPainter(const ModelMesh& mesh, Vec2 foot, int width, int height, float density)
        : mesh_(mesh), foot_(foot), width_(width), height_(height), density_(density) {}

    Bitmap paint() {
        place();
        // darken() looks through the maps that light() makes. With lampsOnly both are left out:
        // shadow() returns before it reads ground_, and surface() is called just for glowing
        // triangles, which return before they need the sun or the sky.
        if (!mesh_.lampsOnly) light(), darken();
        Bitmap bitmap{width_, height_, std::vector<uint8_t>(size_t(width_) * height_ * 4)};
        // Without a lamp the pixels go straight into the bitmap. Else they wait as floats, since
        // shine() adds to them before they are cut to bytes.
        if (std::ranges::none_of(mesh_.looks, [](const Look& look) { return look.light > 0; })) {
            paintRows([&](size_t place, Vec4 colour, float) { write(colour, &bitmap.rgba[place * 4]); });
            return bitmap;
        }
        colours_.resize(size_t(width_) * height_);
        lamps_.resize(colours_.size());
        paintRows([this](size_t place, Vec4 colour, float lamp) { colours_[place] = colour, lamps_[place] = lamp; });
        shine(3 * density_, 0.5f);
        shine(9 * density_, 0.55f);
        if (mesh_.lampsOnly) shine(24 * density_, 0.7f);  // the darker, the further
        for (size_t i = 0; i < colours_.size(); ++i) write(colours_[i], &bitmap.rgba[i * 4]);
        return bitmap;
    }

private:
    /// From a place among the samples, rows from the top down, to points from the origin.
    Vec2 pointAt(float x, float y) const { return {x / (density_ * fine) - foot_.x, (float(height_) - y / fine) / density_ - foot_.y}; }

    static void write(Vec4 colour, uint8_t* rgba) {
        for (int part = 0; part < 4; ++part) rgba[part] = uint8_t(std::clamp(colour[part], 0.f, 1.f) * 255 + 0.5f);
    }

    /// One sun, and a sky that is there from nine sides.
    void light() {
        // Sized before the calls, as each fills its own element: 0 to 7 stand around the horizon,
        // lower and higher in turn, 8 is overhead, and one call more makes the sun.
        sky_.resize(9);
        shareCalls(int(sky_.size()) + 1, [this](int i) {
            constexpr int sunSide = 512, skySide = 96;
            constexpr float degrees = 0.0174533f;
            const float turn = float(i) * 45 * degrees, up = (i % 2 ? 58.f : 26.f) * degrees;
            if (i == 9) sun_ = LightMap(mesh_, {-0.36f, 0.74f, 0.9f}, sunSide);
            else if (i == 8) sky_[i] = LightMap(mesh_, Vec3(0, 0, 1), skySide);
            else sky_[i] = LightMap(mesh_, {std::cos(turn) * std::cos(up), std::sin(turn) * std::cos(up), std::sin(up)}, skySide);
        });
    }

    void place() {
        corners_.resize(mesh_.facets.size());
        for (size_t i = 0; i < mesh_.facets.size(); ++i)
            for (int k = 0; k < 3; ++k) {
                const Vec3 seen = onScreen(mesh_.facets[i].at[k]);
                // In samples from the upper left corner, hence the turned y. foot_ is where the
                // model's origin lies, in points from the lower left corner. pointAt() is the
                // inverse.
                corners_[i][k] = {(seen.x + foot_.x) * density_ * fine, (float(height_) / density_ - seen.y - foot_.y) * density_ * fine,
                                  seen.z};
            }
    }

    /// How much of it a place sees; that changes slowly, so its neighbours on the same triangle take it over.
    struct Sky {
        // In samples, so three pixels. The pixels of a row are 2 samples apart: a value measured
        // at 0.5 serves 2.5 and 4.5, and 6.5 takes a new one.
        static constexpr float reach = 3 * fine;
        uint32_t facet = nothing;
        Vec2 at{0};
        float open = 0;
    };
    struct Sample {
        float depth;
        uint32_t facet;
    };
    /// What stands nearest in those rows, sample by sample.
    std::vector<Sample> see(int from, int to) const {
        const int width = width_ * fine, height = (to - from) * fine;
        std::vector<Sample> samples(size_t(width) * height, {-1e9f, nothing});
        const float top = float(from * fine);
        for (size_t i = 0; i < corners_.size(); ++i) {
            auto [a, b, c] = corners_[i];
            a.y -= top, b.y -= top, c.y -= top;
            if (std::max({a.y, b.y, c.y}) < 0 || std::min({a.y, b.y, c.y}) > float(height)) continue;
            raster(a, b, c, width, height, [&](int x, int y, float depth) {
                Sample& sample = samples[size_t(y) * width + x];
                if (depth > sample.depth) sample = {depth, uint32_t(i)};
            });
        }
        return samples;
    }

    /// Calls put(place, colour, lamp) for every pixel.
    template <class Put>
    void paintRows(Put put) const {
        // Rounded up: 50 rows make bands of 24, 24 and 2. A band has its own samples and its own
        // Sky, and gives `put` places of its own rows alone, so bands need no lock between them.
        shareCalls((height_ + bandHeight - 1) / bandHeight, [&](int band) {
            const int from = band * bandHeight, to = std::min(height_, from + bandHeight);
            const std::vector<Sample> samples = see(from, to);
            Sky sky;
            for (int y = from; y < to; ++y)
                for (int x = 0; x < width_; ++x) {
                    float lamp = 0;
                    const Vec4 colour = pixel(x, y, &samples[(size_t(y - from) * width_ * fine + x) * fine], lamp, sky);
                    put(size_t(y) * width_ + x, colour, lamp);
                }
        });
    }

    /// Each triangle in it is lit once, however many samples it fills.
    Vec4 pixel(int x, int y, const Sample* samples, float& lamp, Sky& sky) const {
        const int row = width_ * fine;
        std::array<uint32_t, fine * fine> seen;
        std::array<float, fine * fine> depth;
        for (int i = 0; i < fine * fine; ++i) {
            const Sample& sample = samples[i / fine * row + i % fine];
            seen[i] = sample.facet, depth[i] = sample.depth;
        }
        const bool one = std::count(seen.begin(), seen.end(), seen[0]) == fine * fine;
        if (one && seen[0] == nothing) return shadow(float(x), float(y));
        Vec4 sum(0);
        for (int i = 0; i < fine * fine; ++i) {
            int count = 0;
            for (int j = 0; j < fine * fine; ++j) count += seen[j] == seen[i];
            // Just the first sample of a triangle goes on, with the share of those that show it:
            // for the triangles 7, 7, 7, 9 surface() is called twice, with shares 0.75 and 0.25.
            // `nothing` is counted the same way and lets the shadow through.
            if (std::find(seen.begin(), seen.begin() + i, seen[i]) != seen.begin() + i) continue;
            const Vec2 at{float(x * fine + i % fine) + 0.5f, float(y * fine + i / fine) + 0.5f};
            const float share = float(count) / (fine * fine);
            if (seen[i] == nothing) sum += shadow(float(x), float(y)) * share;
            else if (!mesh_.lampsOnly) sum += Vec4(surface(seen[i], at, depth[i], lamp, share, sky), 1) * share;
            else if (mesh_.looks[mesh_.facets[seen[i]].look].light > 0)
                sum += Vec4(surface(seen[i], at, depth[i], lamp, share, sky), 1) * share;
        }
        // The lower depth is the further one. If it is above -1e8, none of the four samples is
        // empty; that test must come before bent(), which would look up `nothing` as a triangle.
        // The limit of 1.5 points leaves out bodies that stand well in front of others.
        const auto [nearest, furthest] = std::minmax_element(depth.begin(), depth.end());
        if (seen[0] != seen[3] && *nearest > -1e8f && *furthest - *nearest < 1.5f && bent(seen[0], seen[3]))
            sum = Vec4(Vec3(sum) * 1.09f, sum.a);  // worn edges catch the light
        return sum;
    }
    bool bent(uint32_t a, uint32_t b) const { return glm::dot(mesh_.facets[a].normal[0], mesh_.facets[b].normal[0]) < 0.5f; }

    float openness(Vec3 at, Vec3 normal) const {
        float open = 0, all = 0;
        for (const LightMap& map : sky_) {
            const float weight = glm::dot(normal, map.light());
            if (weight <= 0.05f) continue;
            all += weight;
            open += weight * map.smooth(at);
        }
        // A surface that faces straight down has no such side and counts as half open.
        return all > 0 ? open / all : 0.5f;
    }

    /// What the bodies take from the ground around them: measured here and there, as shadows are soft.
    void darken() {
        // The sun is on the left: the more of the longest shadow lies beyond the right edge, the earlier it begins to fade.
        float end = 0;
        for (const Facet& facet : mesh_.facets)
            for (const Vec3& at : facet.at) end = std::max(end, onScreen(at - sun_.light() * (at.z / sun_.light().z)).x);
        // In points. With a width of 100, the origin at 40 and a shadow that ends at 70, it
        // reaches 10 beyond the edge, so `fades` is 30 and the shadow thins out over the last 30
        // points.
        const float width = float(width_) / density_, fades = bounded(3 * (end + foot_.x - width), 1.f, width / 2);
        // Two more than whole steps fit, as shadow() also reads the measured places to the right
        // and below. 10 pixels give 4 columns, and x = 9 lies at 2.25, between columns 2 and 3.
        columns_ = width_ / groundStep + 2;
        const int rows = height_ / groundStep + 2;
        ground_.resize(size_t(columns_) * rows);
        shareCalls(rows, [&](int j) {
            for (int i = 0; i < columns_; ++i) {
                const Vec2 seen = pointAt(float(i * groundStep * fine), float(j * groundStep * fine));
                const Vec3 at = onGround(seen);
                const float cast = std::clamp((width - foot_.x - seen.x) / fades, 0.f, 1.f);
                float open = 0, all = 0;
                for (const LightMap& map : sky_) all += map.light().z, open += map.light().z * map.reaches(at, 2);
                // The sun's share and the sky's. Ground that sees more than 95 percent of the sky
                // is not darkened by it. Full sun shadow with half the sky open gives 0.46 + 0.6 *
                // 0.45 = 0.73, which is cut to 0.7.
                const float dark = 0.46f * cast * (1 - sun_.reaches(at, 5)) + 0.6f * std::max(0.f, 0.95f - open / all);
                ground_[size_t(j) * columns_ + i] = std::min(dark, 0.7f);
            }
        });
    }
    Vec4 shadow(float x, float y) const {
        if (mesh_.lampsOnly) return Vec4(0);
        const float u = x / groundStep, v = y / groundStep;
        const float* row = &ground_[size_t(v) * columns_ + size_t(u)];
        const float dark = glm::mix(glm::mix(row[0], row[1], u - std::floor(u)),
                                    glm::mix(row[columns_], row[columns_ + 1], u - std::floor(u)), v - std::floor(v));
        const float edge = std::min({x, float(width_) - x, y, float(height_) - y}) / (14 * density_);  // nothing is cut off
        const float alpha = dark * std::clamp(edge, 0.f, 1.f);
        return Vec4(Vec3(0.19f, 0.075f, 0.25f) * alpha, alpha);
    }

    // A hash, not a random number: the same x and y give the same value from 0 to 1, so a pattern
    // stays in place.
    static float noise(int x, int y) {
        uint32_t mixed = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u;
        mixed = (mixed ^ mixed >> 13) * 1274126177u;
        return float((mixed ^ mixed >> 16) & 1023) / 1023;
    }

    /// Darker lines and patches, as what it is made of has them.
    static float grain(Look::Grain kind, Vec3 at, Vec3 normal) {
        const float along = std::abs(normal.x) > std::abs(normal.y) ? at.y : at.x;
        if (kind == Look::Courses && std::abs(normal.z) < 0.5f) {
            constexpr float high = 5.2f, wide = 10.5f;
            const int course = int(std::floor(at.z / high));
            // Odd courses are moved by half a stone. int() below rounds towards zero, and the 100
            // keeps the number positive as far as 1050 points to the negative side.
            const float stone = along / wide + (course & 1 ? 0.5f : 0) + 100;
            // The distances to the lower and to the left joint, each in its own scale. The 2 makes
            // them equally thick: 0.13 * 5.2 and 0.13 / 2 * 10.5 are both about 0.68 points.
            const float joint = std::min(at.z / high - float(course), 0.f + (stone - std::floor(stone)) * 2);
            return (joint < 0.13f ? 0.92f : 1) * (0.965f + 0.06f * noise(int(stone), course));
        }
        if (kind == Look::Planks) return 0.9f + 0.16f * noise(int(std::floor(at.z / 3.2f)), 7);
        if (kind == Look::Tiles) {
            const float row = (at.x + at.y) / 3.6f + at.z / 3, tile = row - std::floor(row);
            return 0.88f + 0.16f * tile;
        }
        if (kind == Look::Ribs) {
            // `turn` counts 16 ribs around the body; `rib` is 0 on a whole number, where it is
            // darkest, and 0.5 between two. Nearly level surfaces have no ribs.
            const float turn = std::atan2(normal.y, normal.x) * 16 / 6.2831853f, rib = std::abs(turn - std::round(turn));
            return std::abs(normal.z) < 0.96f ? 0.93f + 0.14f * std::min(1.f, rib * 4) : 1;
        }
        if (kind == Look::Leaves) return 0.86f + 0.28f * noise(int(at.x * 0.9f), int((at.y + at.z) * 0.9f));
        return 1;
    }

    Vec3 surface(uint32_t index, Vec2 at, float depth, float& lamp, float share, Sky& sky) const {
        const Facet& facet = mesh_.facets[index];
        const Look& look = mesh_.looks[facet.look];
        const auto& [a, b, c] = corners_[index];
        // In samples of the whole picture, unlike the corners in see(), which begin at the band. A
        // negative area needs no swap here: its sign cancels in both shares.
        const float area = (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x);
        const float shareB = ((at.x - a.x) * (c.y - a.y) - (at.y - a.y) * (c.x - a.x)) / area,
                    shareC = ((at.y - a.y) * (b.x - a.x) - (at.x - a.x) * (b.y - a.y)) / area;
        Vec3 normal = glm::normalize(facet.normal[0] * (1 - shareB - shareC) + facet.normal[1] * shareB + facet.normal[2] * shareC);
        if (glm::dot(normal, eye) < 0) normal = -normal;
        const Vec3 place = fromScreen(pointAt(at.x, at.y), depth);
        if (look.light > 0) {
            lamp += look.light * share;
            const float low = std::min({facet.at[0].z, facet.at[1].z, facet.at[2].z}),
                        high = std::max({facet.at[0].z, facet.at[1].z, facet.at[2].z});
            return glm::mix(Vec3(look.tones.deep), Vec3(look.tones.light),
                            high > low ? std::clamp((place.z - low) / (high - low), 0.f, 1.f) : 1);
        }
        // sky.at stays where it was measured, so an old value is not carried on along a whole row.
        // Looking from 0.8 points off the surface keeps it from shading itself.
        if (sky.facet != index || std::abs(at.x - sky.at.x) >= Sky::reach || at.y != sky.at.y)
            sky = {index, at, openness(place + normal * 0.8f, normal)};
        const float open = sky.open, facing = std::max(0.f, glm::dot(normal, sun_.light()));
        const float sunlit = facing > 0 ? facing * sun_.reaches(place + normal * 0.8f, 1) : 0;
        const float side = 0.5f + 0.5f * glm::dot(normal, Vec3(-0.5f, 0.5f, 0.707f));  // the sky is brighter where the sun is
        // At most 0.03 + 0.4 + 0.78 = 1.21 before the grain. Up to 0.5 it runs from deep to mid,
        // above that from mid to light: 0.75 is halfway. The limit of 1.2 lets the brightest
        // places go a fifth beyond the light tone.
        float tone = 0.03f + 0.4f * open * side + 0.78f * sunlit;
        tone *= grain(look.grain, place, normal);
        Vec3 colour = tone < 0.5f ? glm::mix(Vec3(look.tones.deep), Vec3(look.tones.mid), tone * 2)
                                  : glm::mix(Vec3(look.tones.mid), Vec3(look.tones.light), std::min(1.2f, tone * 2 - 1));
        colour *= glm::mix(Vec3(0.55f, 0.42f, 0.66f), Vec3(1), std::min(1.f, open * 1.15f));
        if (look.grain == Look::Ribs || look.grain == Look::Water) {
            const float shine = std::pow(std::max(0.f, glm::dot(normal, glm::normalize(sun_.light() + eye))), 22.f);
            colour += Vec3(1, 0.94f, 0.8f) * (0.5f * shine * (0.35f + 0.65f * (sunlit > 0 ? 1.f : 0.f)));
        }
        return colour;
    }

    /// Lamps light the air and the walls around them.
    void shine(float radius, float strength) {
        std::vector<float> light = lamps_, next(light.size());
        const int reach = std::max(1, int(radius / 2));
        const auto blur = [&](int count, int lines, size_t step, size_t lineStep) {
            for (int line = 0; line < lines; ++line) {
                const float* from = &light[line * lineStep];
                float* to = &next[line * lineStep];
                // A running sum over the 2 * reach + 1 values around i, so the cost does not grow
                // with the radius. The loop begins at -reach to fill it before the first result.
                // Places past the ends count as dark.
                float sum = 0;
                for (int i = -reach; i < count; ++i) {
                    if (i + reach < count) sum += from[size_t(i + reach) * step];
                    if (i - reach - 1 >= 0) sum -= from[size_t(i - reach - 1) * step];
                    if (i >= 0) to[size_t(i) * step] = sum / float(2 * reach + 1);
                }
            }
            light.swap(next);
        };
        // Two averages of half the radius reach as far as the radius and fall off gradually, where
        // a single one would leave a visible box.
        for (int pass = 0; pass < 2; ++pass) {
            blur(width_, height_, 1, width_);
            blur(height_, width_, width_, 1);
        }
        // Alpha grows by just 12 percent of the light, so over empty ground the glow adds to what
        // is behind rather than covering it.
        for (size_t i = 0; i < colours_.size(); ++i)
            if (const float lit = std::min(1.f, light[i] * 1.6f) * strength; lit > 0.003f)
                colours_[i] += Vec4(Vec3(1, 0.5f, 0.16f) * lit, lit * 0.12f);
    }

    const ModelMesh& mesh_;
    Vec2 foot_;
    int width_, height_;
    float density_;
    LightMap sun_;
    std::vector<LightMap> sky_;
    std::vector<std::array<Vec3, 3>> corners_;
    std::vector<float> lamps_;
    std::vector<Vec4> colours_;
    std::vector<float> ground_;
    int columns_ = 0;
};
}  // namespace

// Points along the edges of the triangles are sorted into bands, keyed by their lower limit, so
// the result goes from the lowest up. The edges are enough, as a triangle's ends at a given height
// lie on them. Positions are from the model's origin, without the foot.
std::vector<Rect> bandsOf(const ModelMesh& mesh) {
    constexpr float height = 5;
    std::map<int, Rect> bands;
    for (const Facet& facet : mesh.facets)
        for (size_t i = 0; i < 3; ++i) {
            const Vec2 from(onScreen(facet.at[i])), to(onScreen(facet.at[(i + 1) % 3]));
            // At most half a band of height between two points, so that no band is passed over: 12
            // points of height make 1 + int(4.8) = 5 steps of 2.4. The end is left out, as the
            // next edge begins with it.
            const int steps = 1 + int(2 * std::abs(to.y - from.y) / height);
            for (int step = 0; step < steps; ++step) {
                const Vec2 at = glm::mix(from, to, float(step) / float(steps));
                const float low = std::floor(at.y / height) * height;
                Rect& band = bands.try_emplace(int(low), Rect{at.x, low, 0, height}).first->second;
                const float right = std::max(band.x + band.w, at.x);
                band.x = std::min(band.x, at.x), band.w = right - band.x;
            }
        }
    const auto all = std::views::values(bands);
    return {all.begin(), all.end()};
}

Bitmap paintModel(const ModelMesh& mesh, Vec2 foot, int width, int height, float pixelsPerPoint) {
    if (mesh.facets.empty()) return {width, height, std::vector<uint8_t>(size_t(width) * height * 4)};
    return ModelPainter(mesh, foot, width, height, pixelsPerPoint).paint();
}
}  // namespace engine
