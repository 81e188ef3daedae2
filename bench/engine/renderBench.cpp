#include <benchmark/benchmark.h>
#include <GLES3/gl3.h>

#include "engine/dev/stage.h"
#include "engine/loop/loop.h"
#include "engine/render/target.h"
#include "engine/store/table.h"

using namespace engine;

namespace {
/// A panel with 40 goods, buttons, card, slider: what a large screen shows.
void fillScreen(Stage& stage) {
    const auto put = [&](const char* frame, float x, float y, float w, float h) {
        auto sprite = create<Sprite>(frame);
        sprite->setSize({w, h});
        sprite->setPosition({x, y});
        stage.root().add(sprite);
    };
    put("panel_blue", 320, 480, 616, 900);
    put("title_plate", 320, 930, 260, 52);
    const char* tiles[] = {"tile_green", "tile_blue", "tile_purple", "tile_orange", "tile_red", "tile_grey"};
    const char* goods[] = {"icon_food", "icon_wood", "icon_iron", "icon_time", "icon_gift", "icon_key", "icon_crown", "icon_scroll"};
    for (int i = 0; i < 40; ++i) {
        put(tiles[i % 6], 86 + i % 5 * 117.f, 860 - i / 5 * 90.f, 84, 84);
        put(goods[i % 8], 86 + i % 5 * 117.f, 862 - i / 5 * 90.f, 60, 60);
    }
    put("card", 320, 160, 580, 100);
    for (const float x : {180.f, 460.f}) put(x < 200 ? "btn_amber" : "btn_green", x, 70, 260, 62);
}

void drawn(benchmark::State& state) {
    Stage stage;
    fillScreen(stage);
    drawFrame();
    for (auto _ : state) {
        drawTree(stage.root(), frameTarget(), Vec4(0));
        glFinish();
    }
}
BENCHMARK(drawn)->Name("render/a screen of 90 sprites, drawn")->Unit(benchmark::kMillisecond);

void painted(benchmark::State& state) {
    Stage stage;
    fillScreen(stage);
    drawFrame();
    for (auto _ : state) {
        reloadTables();
        drawFrame();
        glFinish();
    }
}
BENCHMARK(painted)->Name("render/the same with all art painted anew")->Unit(benchmark::kMillisecond);

/// What the processor does for a frame, pixels apart.
void visited(benchmark::State& state) {
    Stage stage;
    for (int i = 0; i < 1000; ++i) {
        auto sprite = create<Sprite>(i % 2 ? "icon_food" : "btn_green");
        sprite->setSize({2, 2});
        sprite->setPosition({float(i % 100) * 6, float(i / 100) * 6});
        stage.root().add(sprite);
    }
    drawFrame();
    for (auto _ : state) drawFrame();
}
BENCHMARK(visited)->Name("render/1,000 tiny sprites, found unchanged")->Unit(benchmark::kMillisecond);
}  // namespace
