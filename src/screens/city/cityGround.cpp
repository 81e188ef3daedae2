#include "screens/city/cityGround.h"

#include "engine/loop/loop.h"
#include "engine/render/canvas.h"
#include "screens/city/groundPainter.h"
#include "screens/city/mainCityDefine.h"

#include <cmath>
#include <glm/geometric.hpp>

using namespace mainCityDefine;

constexpr int across = 12, down = 10;  // small ones, so that little is painted beyond the screen

static size_t bytesOf(const engine::Rect& area) { return size_t(area.w) * size_t(area.h) * 4; }
static std::vector<uint8_t> painted(const GroundPainter& painter, const engine::Rect& area) {
    return painter.paint(area, int(area.w), int(area.h));
}
static engine::Fingerprint about(const GroundPainter& painter, const engine::Rect& area) {
    engine::Fingerprint about = painter.about();
    about.mix(&area, sizeof area);
    return about;
}

cityGround::cityGround() {
    setSize({groundWidth, groundHeight});
    for (int i = 0; i < across * down; ++i) {
        const float w = groundWidth / across, h = groundHeight / down;
        tiles_.push_back({{float(i % across) * w, float(i / across) * h, w, h}, {}});
    }
}

/// What is seen and what lies close to it, the nearest first. The rest waits until it comes near, but is painted and kept meanwhile;
/// what is far off again goes.
void cityGround::paintTiles(const engine::Canvas& canvas) {
    const engine::Size screen = engine::screenSize();
    const engine::Vec2 middle = toLocal({screen.w / 2, screen.h / 2});
    std::vector<Tile*> near, far;
    for (Tile& tile : tiles_) {
        const auto within = [&](float share) {  // of a tile from the edges of the screen
            const auto& [x, y, w, h] = tile.area;
            return canvas.shows(*this, {x - w * share, y - h * share, w * (1 + 2 * share), h * (1 + 2 * share)});
        };
        if (!tile.asked) (within(0.5f) ? near : far).push_back(&tile);
        else if (tile.picture.texture && !within(1)) tile.picture.texture = {}, tile.asked = false;
    }
    if (near.empty()) return;
    const auto away = [&](const Tile* tile) {
        return glm::distance(middle, engine::Vec2(tile->area.x + tile->area.w / 2, tile->area.y + tile->area.h / 2));
    };
    std::ranges::sort(near, std::greater(), away);  // each is painted before all that wait: the last one first
    std::ranges::sort(far, {}, away);
    const auto painter = std::make_shared<const GroundPainter>();  // goes with the last tile
    for (Tile* tile : near) paint(*tile, painter);
    if (std::exchange(begun_, true)) return;
    for (const Tile* tile : far)
        engine::inBackground(id(),
                             [painter, area = tile->area] {
                                 engine::prepareWork(about(*painter, area), bytesOf(area), [&] { return painted(*painter, area); });
                             },
                             {});
}

void cityGround::paint(Tile& tile, const std::shared_ptr<const GroundPainter>& painter) {
    tile.asked = true;
    auto pixels = std::make_shared<std::vector<uint8_t>>();
    engine::inBackground(
        id(),
        [pixels, painter, area = tile.area] {
            *pixels = engine::keptWork(about(*painter, area), bytesOf(area), [&] { return painted(*painter, area); });
        },
        [pixels, &tile] {
            const engine::Size size{std::floor(tile.area.w), std::floor(tile.area.h)};
            tile.picture = {
                .texture = engine::create<engine::Texture>(size, pixels->data()), .uv = {0, 1, 1, -1}, .size = {tile.area.w, tile.area.h}};
        },
        true);
}

void cityGround::draw(engine::Canvas& canvas) {
    if (firstDraw_) std::exchange(firstDraw_, {})();
    paintTiles(canvas);
    for (const Tile& tile : tiles_) {
        if (!canvas.shows(*this, tile.area)) continue;
        if (tile.picture.texture) canvas.draw(*this, tile.picture, tile.area);
        else canvas.fill(*this, tile.area, engine::Colour::hex(0xf0b47c), engine::Colour::hex(0xe0a070), 1);
    }
}
