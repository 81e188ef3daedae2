#include "app/game/mainCity/cityGround.h"

#include "app/game/mainCity/groundPainter.h"
#include "app/game/mainCity/mainCityDefine.h"
#include "engine/loop/loop.h"
#include "engine/render/canvas.h"

#include <glm/geometric.hpp>
#include <numeric>

using namespace mainCityDefine;

constexpr int across = 6, down = 5;

cityGround::cityGround() {
    setSize({groundWidth, groundHeight});
    for (int i = 0; i < across * down; ++i) {
        const float w = groundWidth / across, h = groundHeight / down;
        tiles_.push_back({{float(i % across) * w, float(i / across) * h, w, h}, {}});
    }
}

void cityGround::paintAround(engine::Vec2 point) {
    const auto painter = std::make_shared<const GroundPainter>();  // goes with the last tile
    std::vector<int> order(tiles_.size());
    std::iota(order.begin(), order.end(), 0);
    const auto away = [&](int i) { return glm::distance(point, engine::Vec2(tiles_[size_t(i)].area.x + tiles_[size_t(i)].area.w / 2, tiles_[size_t(i)].area.y + tiles_[size_t(i)].area.h / 2)); };
    std::ranges::sort(order, {}, away);
    for (const int i : order) {
        const engine::Rect area = tiles_[size_t(i)].area;
        const int width = int(area.w), height = int(area.h);
        auto pixels = std::make_shared<std::vector<uint8_t>>();
        engine::inBackground(id(), [=] {
            engine::Fingerprint about = painter->about();
            about.mix(&area, sizeof area);
            *pixels = engine::keptPixels(about, size_t(width) * height * 4, [&] { return painter->paint(area, width, height); });
        }, [=, this] {
            const engine::Size size{float(width), float(height)};
            tiles_[size_t(i)].picture = {.texture = engine::create<engine::Texture>(size, pixels->data()), .uv = {0, 1, 1, -1}, .size = {area.w, area.h}};
        });
    }
}

void cityGround::draw(engine::Canvas& canvas) {
    if (!std::exchange(begun_, true)) {
        firstDraw_();
        const engine::Size screen = engine::screenSize();
        paintAround(toLocal({screen.w / 2, screen.h / 2}));
    }
    for (const Tile& tile : tiles_) {
        if (!canvas.shows(*this, tile.area)) continue;
        if (tile.picture.texture) canvas.draw(*this, tile.picture, tile.area);
        else canvas.fill(*this, tile.area, engine::Colour::hex(0xf0b47c), engine::Colour::hex(0xe0a070), 1);
    }
}
