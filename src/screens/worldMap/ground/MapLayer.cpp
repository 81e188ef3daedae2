#include "screens/worldMap/ground/MapLayer.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/loop/loop.h"
#include "engine/time/clock.h"
#include "screens/worldMap/ground/landPainter.h"
#include "screens/worldMap/mapProjection.h"

using engine::Rect;
using engine::Vec2;
using mapProjection::grown;

namespace {
constexpr int side = 256;                 // of a piece, in points
constexpr int paintedSide = side + 1;     // neighbours share a row of pixels, so that no seam shows between them
constexpr float ahead = 128, kept = 200;  // points around the view
constexpr int mostAtOnce = 48;            // being painted: a fling leaves no long queue behind
constexpr int rippleSide = 128;
constexpr uint64_t stepsPerRipple = 6;  // water needs no more than ten pictures a second
constexpr uint16_t quad[] = {0, 1, 2, 2, 1, 3};

/// Two nets of light drift through each other.
constexpr struct {
    Vec2 size, drift;  // points; its own sizes a second
    float alpha;
} rippleNets[] = {{{210, 96}, {0.035f, 0.02f}, 1}, {{150, 74}, {-0.04f, 0.03f}, 0.5f}};

Rect areaOf(std::pair<int, int> key) { return {float(key.first * side), float(key.second * side), side, side}; }
bool overlap(const Rect& a, const Rect& b) { return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h; }
Vec2 middleOf(const Rect& box) { return {box.x + box.w / 2, box.y + box.h / 2}; }

std::vector<std::pair<int, int>> keysUnder(const Rect& box) {
    std::vector<std::pair<int, int>> keys;
    for (int row = int(std::floor(box.y / side)); float(row * side) < box.y + box.h; ++row)
        for (int column = int(std::floor(box.x / side)); float(column * side) < box.x + box.w; ++column) keys.emplace_back(column, row);
    return keys;
}

std::array<engine::Canvas::Vertex, 4> cornersOf(const Rect& area, const Rect& uv, float alpha = 1) {
    std::array<engine::Canvas::Vertex, 4> corners;
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec2 corner(i % 2, i / 2);
        corners[i] = {Vec2(area.x, area.y) + corner * Vec2(area.w, area.h), Vec2(uv.x, uv.y) + corner * Vec2(uv.w, uv.h), {}, alpha};
    }
    return corners;
}
}  // namespace

MapLayer::MapLayer(int64_t mapId) : painter_(std::make_shared<const LandPainter>(mapId)) { name = "mapLayer"; }

void MapLayer::draw(engine::Canvas& canvas) {
    forgetFarPieces();
    paintNearPieces();
    std::vector<std::pair<Rect, const Piece*>> painted;
    for (const Key& key : keysUnder(view_)) {
        const auto piece = pieces_.find(key);
        if (piece != pieces_.end() && piece->second.texture) painted.emplace_back(areaOf(key), &piece->second);
    }
    for (const auto& [area, piece] : painted)
        if (piece->water && overlap(*piece->water, view_)) drawWater(canvas, *piece->water);
    constexpr float texel = 1.f / paintedSide;
    for (const auto& [area, piece] : painted)
        canvas.draw(*this, piece->texture.get(), cornersOf(area, {texel / 2, texel / 2, 1 - texel, 1 - texel}), quad);
    for (const Key& key : keysUnder(view_))
        if (const auto piece = pieces_.find(key); piece == pieces_.end() || !piece->second.texture) drawSketch(canvas, areaOf(key));
}

void MapLayer::forgetFarPieces() {
    std::erase_if(pieces_, [&](const auto& piece) { return !overlap(areaOf(piece.first), grown(view_, kept)); });
}

/// From the middle of the view outwards.
void MapLayer::paintNearPieces() {
    std::vector<Key> missing = keysUnder(grown(view_, ahead));
    std::erase_if(missing, [&](const Key& key) { return pieces_.contains(key); });
    std::ranges::sort(missing, {}, [&](const Key& key) { return glm::distance(middleOf(areaOf(key)), middleOf(view_)); });
    for (const Key& key : missing)
        if (beingPainted_ < mostAtOnce) paint(key);
}

void MapLayer::paint(Key key) {
    pieces_[key] = {};
    ++beingPainted_;
    const auto result = std::make_shared<LandPainter::Piece>();
    engine::inBackground(
        id(),
        [result, painter = painter_, area = areaOf(key)] {
            *result = painter->paint({area.x, area.y}, paintedSide);
        },
        [this, result, key] {
            --beingPainted_;
            if (const auto piece = pieces_.find(key); piece != pieces_.end())
                piece->second = {engine::create<engine::Texture>(engine::Size{paintedSide, paintedSide}, result->pixels.data()),
                                 result->water};
        });
}

void MapLayer::drawWater(engine::Canvas& canvas, const Rect& area) {
    if (!ripples_) ripples_ = engine::create<engine::Texture>(engine::Size{rippleSide, rippleSide}, paintRipples(rippleSide).data(), true);
    const double seconds = waterMoves_ ? double(engine::stepCount() / stepsPerRipple * stepsPerRipple) * engine::stepSeconds : 0;
    for (const auto& [size, drift, alpha] : rippleNets) {
        const Vec2 from = glm::fract(glm::dvec2(area.x, area.y) / glm::dvec2(size) + glm::dvec2(drift) * seconds);
        canvas.draw(*this, ripples_.get(), cornersOf(area, {from.x, from.y, area.w / size.x, area.h / size.y}, alpha), quad);
    }
}

void MapLayer::drawSketch(engine::Canvas& canvas, const Rect& area) {
    constexpr int parts = 3;
    for (int i = 0; i < parts * parts; ++i) {
        const float w = area.w / parts, h = area.h / parts;
        auto corners = cornersOf({area.x + float(i % parts) * w, area.y + float(i / parts) * h, w, h}, {});
        for (auto& corner : corners) corner.colour = painter_->sketch(corner.at);
        canvas.draw(*this, nullptr, corners, quad);
    }
}
