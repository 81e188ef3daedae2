#include "engine/render/canvas.h"

#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

#include "engine/loop/loop.h"
#include "engine/render/batch.h"
#include "engine/render/renderer.h"
#include "engine/render/target.h"
#include "engine/texture/silhouette.h"
#include "engine/time/clock.h"

namespace engine {
namespace {
constexpr uint16_t quad[] = {0, 1, 2, 2, 1, 3};     // lower left, lower right, upper left, upper right
constexpr uint16_t quadFan[] = {0, 1, 2, 0, 2, 3};  // around the corners

/// `m * Vec4(at, 0, 1)`, without what comes to nothing: every corner of every frame goes this way.
Vec3 through(const glm::mat4& m, Vec2 at) { return Vec3(m[0]) * at.x + Vec3(m[1]) * at.y + Vec3(m[3]); }
bool upright(const glm::mat4& m) { return m[0][1] == 0 && m[1][0] == 0 && m[0][2] == 0 && m[1][2] == 0 && m[0][3] == 0 && m[1][3] == 0; }
bool flat(const glm::mat4& m) { return m[0][2] == 0 && m[1][2] == 0 && m[3][2] == 0; }
uint8_t byte(float share) { return uint8_t(std::clamp(share, 0.f, 1.f) * 255 + 0.5f); }

/// Where one direction of a picture is cut: two stiff ends around a middle that stretches.
struct Cuts {
    std::array<float, 4> at, of;  // in the node's space, and as shares of the picture
    int count = 2;
};
Cuts cuts(float from, float length, float natural, float middle, float middleLength, float bleed) {
    const float whole = natural + 2 * bleed;
    Cuts cuts{{from - bleed, from + length + bleed}, {0, 1}, 2};
    if (middleLength <= 0 || length == natural) return cuts;
    float low = middle, high = natural - middle - middleLength;
    const float squeeze = std::min(1.f, length / std::max(low + high, 0.001f));  // shorter than both ends together
    cuts.at = {from - bleed, from + low * squeeze, from + length - high * squeeze, from + length + bleed};
    cuts.of = {0, (low + bleed) / whole, (natural - high + bleed) / whole, 1};
    cuts.count = 4;
    return cuts;
}

/// A triangle list that can be cut by straight lines.
struct Triangles {
    std::vector<Canvas::Vertex> vertices;
    std::vector<uint16_t> indices;
};

/// Keeps what lies to the left of the line from `a` to `b`.
Triangles cut(const Triangles& from, Vec2 a, Vec2 b) {
    const Vec2 inward(a.y - b.y, b.x - a.x);
    Triangles kept;
    for (size_t i = 0; i + 2 < from.indices.size(); i += 3) {
        std::vector<Canvas::Vertex> left;
        for (int corner = 0; corner < 3; ++corner) {
            const auto& one = from.vertices[from.indices[i + corner]];
            const auto& next = from.vertices[from.indices[i + (corner + 1) % 3]];
            const float here = glm::dot(one.at - a, inward), there = glm::dot(next.at - a, inward);
            if (here >= 0) left.push_back(one);
            if ((here >= 0) != (there >= 0)) {
                const float t = here / (here - there);
                left.push_back({glm::mix(one.at, next.at, t), glm::mix(one.uv, next.uv, t), one.colour, one.alpha});
            }
        }
        const auto first = uint16_t(kept.vertices.size());
        for (size_t corner = 2; corner < left.size(); ++corner)
            kept.indices.insert(kept.indices.end(), {first, uint16_t(first + corner - 1), uint16_t(first + corner)});
        kept.vertices.insert(kept.vertices.end(), left.begin(), left.end());
    }
    return kept;
}

/// The picture's up to nine parts. Flips mirror all of them within `area`.
Triangles parts(const Node& node, const Picture& picture, Rect area) {
    const Cuts x = cuts(area.x, area.w, picture.size.w, picture.centre.x, picture.centre.w, picture.bleed);
    const Cuts y = cuts(area.y, area.h, picture.size.h, picture.centre.y, picture.centre.h, picture.bleed);
    Triangles all;
    for (int row = 0; row < y.count; ++row)
        for (int column = 0; column < x.count; ++column) {
            Vec2 at(x.at[column], y.at[row]);
            if (node.flippedX()) at.x = 2 * area.x + area.w - at.x;
            if (node.flippedY()) at.y = 2 * area.y + area.h - at.y;
            all.vertices.push_back({at, {picture.uv.x + x.of[column] * picture.uv.w, picture.uv.y + y.of[row] * picture.uv.h}});
            if (row + 1 == y.count || column + 1 == x.count) continue;
            const int corners[] = {row * x.count + column, row * x.count + column + 1, (row + 1) * x.count + column,
                                   (row + 1) * x.count + column + 1};
            for (const uint16_t corner : quad) all.indices.push_back(uint16_t(corners[corner]));
        }
    return all;
}

/// The same without the air around what it shows, where that is known.
Triangles shownParts(const Node& node, const Picture& picture, Rect area) {
    Triangles all = parts(node, picture, area);
    const auto* silhouette = static_cast<const Silhouette*>(picture.hold.get());
    if (!silhouette || silhouette->bands.empty() || all.vertices.size() != 4 || node.effect || !upright(node.worldMatrix())) return all;
    const Canvas::Vertex low = all.vertices.front(), high = all.vertices.back();
    all.vertices.clear(), all.indices.clear();
    for (const Rect& band : silhouette->bands) {
        for (const uint16_t corner : quad) all.indices.push_back(uint16_t(all.vertices.size() + corner));
        for (const float y : {band.y, band.y + band.h})
            for (const float x : {band.x, band.x + band.w})
                all.vertices.push_back({glm::mix(low.at, high.at, Vec2(x, y)), glm::mix(low.uv, high.uv, Vec2(x, y))});
    }
    return all;
}

/// Whether each texel lies on one pixel: letters mostly do.
bool fallsOnPixels(const Node& node, const Texture& texture, std::span<const Canvas::Vertex> vertices, const Target& target) {
    const glm::mat4& world = node.worldMatrix();
    if (!upright(world) || vertices.size() % 4 != 0) return false;
    const Vec2 scale(target.area.w / target.part.w, target.area.h / target.part.h), origin(target.part.x, target.part.y);
    const Vec2 texels(texture.pixels().w, texture.pixels().h);
    const auto whole = [](Vec2 at) { return std::abs(at.x - std::round(at.x)) < 0.02f && std::abs(at.y - std::round(at.y)) < 0.02f; };
    for (size_t i = 0; i < vertices.size(); i += 4) {  // two opposite corners say all
        const auto pixel = [&](size_t corner) { return (Vec2(through(world, vertices[i + corner].at)) - origin) * scale; };
        const Vec2 from = pixel(0), to = pixel(2), uv = vertices[i].uv * texels, span = (vertices[i + 2].uv - vertices[i].uv) * texels;
        if (!whole(from) || !whole(uv) || !whole(to) || std::abs(std::abs(span.x) - std::abs(to.x - from.x)) > 0.02f ||
            std::abs(std::abs(span.y) - std::abs(to.y - from.y)) > 0.02f)
            return false;
    }
    return true;
}

/// Where a share of the picture comes to lie.
float along(const Cuts& cuts, float share) {
    int cut = 1;
    while (cut + 1 < cuts.count && share > cuts.of[cut]) ++cut;
    const float part = (share - cuts.of[cut - 1]) / std::max(cuts.of[cut] - cuts.of[cut - 1], 1e-6f);
    return glm::mix(cuts.at[cut - 1], cuts.at[cut], std::clamp(part, 0.f, 1.f));
}

/// What of `area` the picture's solid part fills.
Rect solidPart(const Node& node, const Picture& picture, Rect area) {
    const Cuts x = cuts(area.x, area.w, picture.size.w, picture.centre.x, picture.centre.w, picture.bleed);
    const Cuts y = cuts(area.y, area.h, picture.size.h, picture.centre.y, picture.centre.h, picture.bleed);
    const float left = along(x, picture.solid.x), right = along(x, picture.solid.x + picture.solid.w);
    const float low = along(y, picture.solid.y), high = along(y, picture.solid.y + picture.solid.h);
    return {node.flippedX() ? 2 * area.x + area.w - right : left, node.flippedY() ? 2 * area.y + area.h - high : low, right - left,
            high - low};
}

/// The pixels that lie wholly in an area of an upright node, less its soft edges. At the target's own edges nobody looks behind those.
PixelRect pixelsWithin(const Node& node, Rect area, Vec2 blur, const Target& target) {
    const Vec2 size(target.area.w, target.area.h), scale = size / Vec2(target.part.w, target.part.h), origin(target.part.x, target.part.y);
    const Vec2 one = (node.toWorld({area.x, area.y}) - origin) * scale;
    const Vec2 other = (node.toWorld({area.x + area.w, area.y + area.h}) - origin) * scale;
    const Vec2 soft = glm::abs(blur * Vec2(node.worldMatrix()[0][0], node.worldMatrix()[1][1])) * scale;
    Vec2 low = glm::min(one, other), high = glm::max(one, other);
    for (const int axis : {0, 1}) {
        low[axis] = low[axis] < 0.4f ? 0 : std::min(size[axis], std::ceil(low[axis] + soft[axis]));
        high[axis] = high[axis] > size[axis] - 0.4f ? size[axis] : std::max(0.f, std::floor(high[axis] - soft[axis]));
    }
    return {target.area.x + int(low.x), target.area.y + int(low.y), int(high.x - low.x), int(high.y - low.y)};
}

/// The pixels that triangles may touch, in perspective when they are turned in space.
PixelRect pixelsUnder(std::span<const Batch::Vertex> vertices, const Target& target) {
    const Vec2 middle(target.part.x + target.part.w / 2, target.part.y + target.part.h / 2);
    Vec2 low(1e9f), high(-1e9f);
    for (const Batch::Vertex& vertex : vertices) {
        const float distance = 1 - vertex.at.z / target.eye();
        if (distance < 0.01f) return target.area;  // beside or behind the eye
        const Vec2 seen = vertex.at.z == 0 ? Vec2(vertex.at) : middle + (Vec2(vertex.at) - middle) / distance;
        low = glm::min(low, seen), high = glm::max(high, seen);
    }
    const Vec2 reach(target.part.w, target.part.h);  // what lies farther out doesn't matter, and might not fit a whole number
    low = glm::clamp(low, middle - reach, middle + reach), high = glm::clamp(high, middle - reach, middle + reach);
    return target.pixels({low.x, low.y, high.x - low.x, high.y - low.y});
}

float pixelsIn(const Picture& picture) {
    return std::abs(picture.uv.w) * picture.texture->pixels().w / std::max(0.01f, picture.size.w + 2 * picture.bleed);
}

/// How large one of the picture's pixels is at its edges when it fills `area`.
Vec2 texelIn(const Picture& picture, Rect area) {
    const auto stretch = [](float length, float natural, float middle) { return middle > 0 && middle < natural ? 1 : length / natural; };
    return Vec2(stretch(area.w, picture.size.w, picture.centre.w), stretch(area.h, picture.size.h, picture.centre.h)) / pixelsIn(picture);
}
}  // namespace

struct Canvas::State {
    struct Lifted {
        Ref<Node> node;
        PixelRect clip;
    };
    std::vector<Batch::State> clips;  // what held before each of them
    std::vector<Lifted> lifted;
};
Canvas::Canvas(Batch& batch) : batch_(batch), state_(std::make_unique<State>()) {}
Canvas::~Canvas() = default;

void Canvas::draw(const Node& node, const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices) {
    place(node, texture, vertices, indices, !texture || fallsOnPixels(node, *texture, vertices, batch_.target()));
}

void Canvas::place(const Node& node, const Texture* texture, std::span<const Vertex> vertices, std::span<const uint16_t> indices,
                   bool exact, const std::optional<Solid>& solid) {
    static std::vector<Batch::Vertex> placed;
    const glm::mat4& world = node.worldMatrix();
    const Vec4 tint = node.shade().tint;
    const bool grey = node.shade().grey, adds = node.blend() == Blend::Additive;
    const bool plain = adds && !grey && !node.effect;  // light without alpha covers nothing: that needs no program for special looks
    const std::array<uint8_t, 4> look{uint8_t(grey ? 255 : 0), uint8_t(adds && !plain ? 0 : 255),
                                      uint8_t(node.blend() == Blend::Straight ? 255 : 0), 0};
    placed.clear();
    for (const Vertex& vertex : vertices) {
        const Vec3 at = through(world, vertex.at);
        const float alpha = tint.a * vertex.alpha;
        placed.push_back({at,
                          vertex.uv,
                          {byte(vertex.colour.r / 255.f * tint.r * alpha), byte(vertex.colour.g / 255.f * tint.g * alpha),
                           byte(vertex.colour.b / 255.f * tint.b * alpha), plain ? uint8_t(0) : byte(alpha)},
                          look});
    }
    const Target& target = batch_.target();
    Batch::Surface surface{.texture = texture, .effect = node.effect.get(), .exact = exact};
    surface.covered = node.effect && node.effect->movesVertices ? target.area : pixelsUnder(placed, target);
    if (solid && tint.a >= 1 && node.blend() != Blend::Additive && upright(world) && flat(world)) {
        surface.solid = pixelsWithin(node, solid->area, solid->blur, target);
        surface.opaque = solid->whole;
    }
    batch_.add(surface, placed, indices);
}

void Canvas::draw(const Node& node, const Picture& picture, Rect area) {
    if (!picture.texture || !shows(node, area)) return;
    if (node.effect) node.effect->frame = picture.uv, node.effect->texture = picture.texture->pixels();
    Triangles all = shownParts(node, picture, area);
    const bool exact = settle(node, picture, area, all.vertices);
    std::optional<Solid> solid;
    if (picture.texture->opaque()) solid = {.area = area, .whole = true};
    else if (picture.solid.w > 0) solid = {.area = solidPart(node, picture, area), .blur = texelIn(picture, area) * (exact ? 1.f : 2.f)};
    place(node, picture.texture.get(), all.vertices, all.indices, exact, solid);
}

bool Canvas::settle(const Node& node, const Picture& picture, Rect area, std::vector<Vertex>& vertices) const {
    const Vec2 pixels = density(node);
    if (std::abs(pixels.x / pixelsIn(picture) - 1) > 0.005f || std::abs(pixels.y / pixels.x - 1) > 0.005f || !upright(node.worldMatrix()))
        return false;
    for (Vertex& vertex : vertices) vertex.at = snap(node, vertex.at);
    const auto fits = [](float length, float natural, float middle, float pixels) {
        return middle > 0 || std::abs(length - natural) * pixels < 0.5f;
    };
    const bool painted = picture.hold != nullptr;  // those have a middle that is the same all along
    return (painted || picture.centre.w <= 0) && fits(area.w, picture.size.w, picture.centre.w, pixels.x) &&
           fits(area.h, picture.size.h, picture.centre.h, pixels.y);
}

void Canvas::draw(const Node& node, std::string_view frame, Rect area) {
    if (!shows(node, area)) return;
    const Vec2 pixels = density(node);
    draw(node, findPicture(frame, {area.w, area.h}, std::max(pixels.x, pixels.y) / pixelsPerPoint()), area);
}

void Canvas::drawPart(const Node& node, const Picture& picture, Rect area, Rect part) {
    if (!picture.texture || part.w <= 0 || part.h <= 0 || !shows(node, area)) return;
    const Vec2 corners[] = {{part.x, part.y}, {part.x + part.w, part.y}, {part.x + part.w, part.y + part.h}, {part.x, part.y + part.h}};
    Triangles left = parts(node, picture, area);
    const bool exact = settle(node, picture, area, left.vertices);
    for (int side = 0; side < 4; ++side) left = cut(left, corners[side], corners[(side + 1) % 4]);
    place(node, picture.texture.get(), left.vertices, left.indices, exact);
}

void Canvas::drawSector(const Node& node, const Picture& picture, Rect area, float degrees) {
    if (!picture.texture || degrees == 0 || !shows(node, area)) return;
    const Vec2 centre(area.x + area.w / 2, area.y + area.h / 2);
    const Triangles whole = parts(node, picture, area);
    if (std::abs(degrees) >= 360) return draw(node, picture.texture.get(), whole.vertices, whole.indices);
    const auto hand = [&](float angle) { return centre + Vec2(std::sin(glm::radians(angle)), std::cos(glm::radians(angle))); };
    const float sign = degrees < 0 ? -1 : 1;
    for (float from = 0; from < std::abs(degrees); from += 90) {  // a quarter at a time, since only convex pieces can be cut out
        const float to = std::min(from + 90, std::abs(degrees));
        const float first = sign > 0 ? from : -to, last = sign > 0 ? to : -from;
        const Triangles piece = cut(cut(whole, hand(first), centre), centre, hand(last));
        draw(node, picture.texture.get(), piece.vertices, piece.indices);
    }
}

void Canvas::tile(const Node& node, const Picture& picture, Rect area) {
    if (!picture.texture || picture.size.w <= 0 || picture.size.h <= 0 || !shows(node, area)) return;
    Picture plain = picture;
    plain.centre = {};
    for (float top = area.y + area.h; top > area.y; top -= picture.size.h)
        for (float x = area.x; x < area.x + area.w; x += picture.size.w) {
            const Rect whole{x, top - picture.size.h, picture.size.w, picture.size.h};
            if (x + whole.w <= area.x + area.w && whole.y >= area.y) draw(node, plain, whole);
            else
                drawPart(node, plain, whole,
                         {x, std::max(area.y, whole.y), std::min(whole.w, area.x + area.w - x), top - std::max(area.y, whole.y)});
        }
}

void Canvas::fill(const Node& node, Rect area, Colour top, Colour bottom, float alpha) {
    const Vertex corners[] = {{{area.x, area.y}, {}, bottom, alpha},
                              {{area.x + area.w, area.y}, {}, bottom, alpha},
                              {{area.x, area.y + area.h}, {}, top, alpha},
                              {{area.x + area.w, area.y + area.h}, {}, top, alpha}};
    place(node, nullptr, corners, quad, true, alpha >= 1 ? std::optional(Solid{area}) : std::nullopt);
}

void Canvas::polygon(const Node& node, std::span<const Vec2> outline, std::span<const uint16_t> triangles, Colour colour, float alpha) {
    const size_t count = outline.size();
    if (count < 3) return;
    float area = 0;
    for (size_t i = 0; i < count; ++i) {
        const Vec2 a = outline[i], b = outline[(i + 1) % count];
        area += a.x * b.y - b.x * a.y;
    }
    const Vec2 pixels = density(node);
    const float half = (area > 0 ? 0.5f : -0.5f) / std::max(0.01f, std::max(pixels.x, pixels.y));  // the edge fades across one pixel
    const auto normal = [&](size_t i) {
        const Vec2 along = outline[(i + 1) % count] - outline[i];
        const float length = glm::length(along);
        return length > 0 ? Vec2(along.y, -along.x) / length : Vec2(0);
    };
    std::vector<Vertex> vertices(count * 2);
    std::vector<uint16_t> indices(triangles.begin(), triangles.end());
    Vec2 before = normal(count - 1);
    for (size_t i = 0; i < count; ++i) {
        const Vec2 after = normal(i), out = (before + after) / std::max(0.5f, 1 + glm::dot(before, after)) * half;
        vertices[i] = {outline[i] - out, {}, colour, alpha}, vertices[count + i] = {outline[i] + out, {}, colour, 0};
        const size_t next = (i + 1) % count;
        for (const size_t corner : {i, next, count + i, count + i, next, count + next}) indices.push_back(uint16_t(corner));
        before = after;
    }
    draw(node, nullptr, vertices, indices);
}

bool Canvas::shows(const Node& node, Rect area) const {
    const glm::mat4& world = node.worldMatrix();
    if (!node.culls() || !flat(world)) return true;
    constexpr float reach = 32;  // shadows and glows
    Vec2 low(1e9f), high(-1e9f);
    for (const Vec2 corner : {Vec2(area.x - reach, area.y - reach), Vec2(area.x + area.w + reach, area.y - reach),
                              Vec2(area.x - reach, area.y + area.h + reach), Vec2(area.x + area.w + reach, area.y + area.h + reach)}) {
        const Vec2 at = through(world, corner);
        low = glm::min(low, at), high = glm::max(high, at);
    }
    return !batch_.target().pixels({low.x, low.y, high.x - low.x, high.y - low.y}).cut(batch_.state.clip).empty();
}

Vec2 Canvas::density(const Node& node) const {
    const glm::mat4& world = node.worldMatrix();
    const Target& target = batch_.target();
    return {glm::length(Vec3(world[0])) * target.area.w / target.part.w, glm::length(Vec3(world[1])) * target.area.h / target.part.h};
}

Vec2 Canvas::snap(const Node& node, Vec2 local) const {
    const glm::mat4& world = node.worldMatrix();
    if (!upright(world) || world[0][0] == 0 || world[1][1] == 0) return local;
    const Target& target = batch_.target();
    const Vec2 scale(target.area.w / target.part.w, target.area.h / target.part.h), origin(target.part.x, target.part.y);
    const Vec2 pixel = glm::round((Vec2(through(world, local)) - origin) * scale + 0.001f);
    return (pixel / scale + origin - Vec2(world[3])) / Vec2(world[0][0], world[1][1]);
}

namespace {
/// Masks of the clips that hold now; the last may be drawn through the one before.
class Masks {
public:
    /// Draws a shape into a mask and leaves that in force.
    void push(Batch& to, bool inverted, const std::function<void()>& draw) {
        const Batch::State outer = to.state;
        const PixelRect before = to.covered;
        const Layer& layer = nextLayer(outer.target.area);
        to.state.target.framebuffer = layer.framebuffer();
        const size_t clearing = to.pieces.size();
        to.addClearing();
        if (inverted) {
            fillTarget(to);
            to.state.mask = nullptr, to.state.erases = true;
        }
        to.covered = {};
        draw();
        to.state = outer;
        to.state.mask = &layer;
        if (!inverted) to.pieces[clearing].covered = to.state.clip = outer.clip.cut(to.covered);
        to.covered = before;
    }
    void pop() { --used_; }

    void rest() {
        constexpr uint64_t idle = 5 * 60;  // steps
        if (neededAt_ + idle < stepCount()) layers_.clear();
    }

private:
    /// They only grow: a batch that is not drawn yet may need them too.
    const Layer& nextLayer(const PixelRect& area) {
        neededAt_ = stepCount();
        if (used_ == layers_.size()) layers_.push_back(std::make_unique<Layer>());
        Layer& layer = *layers_[used_++];
        const Size has = layer.texture() ? layer.texture()->pixels() : Size{};
        layer.resize(std::max(int(has.w), area.x + area.w), std::max(int(has.h), area.y + area.h));
        return layer;
    }
    static void fillTarget(Batch& to) {
        const Rect& part = to.target().part;
        const std::array<uint8_t, 4> white{255, 255, 255, 255};
        std::array<Batch::Vertex, 4> corners;
        for (int i = 0; i < 4; ++i)
            corners[i] = {Vec3(part.x + (i & 1 ? part.w : 0), part.y + (i & 2 ? part.h : 0), 0), Vec2(0), white, Batch::plainLook};
        to.add({.covered = to.target().area}, corners, quad);
    }
    std::vector<std::unique_ptr<Layer>> layers_;
    size_t used_ = 0;
    uint64_t neededAt_ = 0;  // step
};
Masks& masks() {
    static Masks& only = *new Masks;
    return only;
}
}  // namespace

void restMasks() { masks().rest(); }

void Canvas::pushClip(const Node& node, Rect area) {
    state_->clips.push_back(batch_.state);
    if (!upright(node.worldMatrix())) {
        const Vec2 corners[] = {{area.x, area.y}, {area.x + area.w, area.y}, {area.x + area.w, area.y + area.h}, {area.x, area.y + area.h}};
        const float whole = 1 / std::max(0.001f, node.shade().tint.a);  // its children fade with it already
        return masks().push(batch_, false, [&] { polygon(node, corners, quadFan, {}, whole); });
    }
    const Vec2 one = node.toWorld({area.x, area.y}), other = node.toWorld({area.x + area.w, area.y + area.h});
    const Vec2 low = glm::min(one, other), high = glm::max(one, other);
    const Target& target = batch_.target();
    const Vec2 scale(target.area.w / target.part.w, target.area.h / target.part.h), origin(target.part.x, target.part.y);
    const Vec2 from = glm::round((low - origin) * scale + 0.001f), to = glm::round((high - origin) * scale + 0.001f);
    batch_.state.clip =
        batch_.state.clip.cut({target.area.x + int(from.x), target.area.y + int(from.y), int(to.x - from.x), int(to.y - from.y)});
}

void Canvas::pushClip(Node& shape, bool inverted) {
    state_->clips.push_back(batch_.state);
    masks().push(batch_, inverted, [&] { shape.visit(*this); });
}

void Canvas::popClip() {
    const Batch::State before = state_->clips.back();
    state_->clips.pop_back();
    if (before.mask != batch_.state.mask) masks().pop();
    batch_.state = before;
}

void Canvas::capture(Layer& into, Node& root) {
    const Batch::State outer = batch_.state;
    const PixelRect before = batch_.covered, &area = outer.target.area;
    if (into.texture() && area != frameTarget().area) return;  // a picture of another size shows what the last frame saw there
    const State own = std::exchange(*state_, {});
    into.resize(area.x + area.w, area.y + area.h);
    into.texture()->changed();  // who looks through it may look far, where nothing else tells of a change
    batch_.state = {.target = outer.target, .clip = area};
    batch_.state.target.framebuffer = into.framebuffer();
    batch_.addClearing();
    root.visit(*this);
    finish();
    *state_ = own;
    batch_.state = outer, batch_.covered = before;
}

// A mask may be gone by then, so only the box around it counts.
void Canvas::lift(Node& node) { state_->lifted.push_back({&node, batch_.state.clip}); }

void Canvas::finish() {
    while (!state_->lifted.empty()) {
        const auto next = std::min_element(state_->lifted.begin(), state_->lifted.end(),
                                           [](auto& a, auto& b) { return a.node->globalZ() < b.node->globalZ(); });
        const State::Lifted lifted = *next;
        state_->lifted.erase(next);
        batch_.state.clip = lifted.clip;
        lifted.node->visit(*this);
    }
}
}  // namespace engine
