#include <benchmark/benchmark.h>

#include "app/common/helpers/panels.h"
#include "app/game/buildView/castleView/castleChangeView.h"
#include "app/records/wardrobe.h"
#include "app/testClient.h"
#include "engine/list/virtualList.h"
#include "engine/loop/loop.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"
#include "engine/scene/part.h"
#include "engine/store/files.h"
#include "engine/store/table.h"

namespace {
constexpr int64_t firstCastle = 9002101;
constexpr int castles = 300, models = 56;

/// The wardrobe with 300 castles, each in four variants.
class FullWardrobe {
public:
    FullWardrobe() {
        std::string looks = "subType,kind,quality,sort,icon,model,own,use,collection\n", dresses = "id,subType,days,price\n";
        for (int i = 0; i < castles; ++i) {
            const std::string subType = std::to_string(10'000 + i), model = std::to_string(i % models + 1);
            looks += subType + ",1," + std::to_string(i % 5) + "," + std::to_string(i) + ",dress_castle_" + model + "," + model +
                     ",7:20|5:15|11:20|13:20,1:10|3:10|28:10|33:30,yes\n";
            for (int variant = 0; variant < 4; ++variant)
                dresses += std::to_string(firstCastle + i * 4 + variant) + "," + subType + "," + std::to_string(variant * 7) + ",500\n";
        }
        engine::writeFile("tables/dressLooks.csv", looks);
        engine::writeFile("tables/dresses.csv", dresses);
        engine::reloadTables();
    }
    ~FullWardrobe() {
        engine::removeFiles("tables");
        engine::reloadTables();
    }

    TestClient client;
};

/// With its first frame. At most 8 ms.
void openWardrobe(benchmark::State& state) {
    FullWardrobe wardrobe;
    engine::Batch batch;
    for (auto _ : state) {
        const auto view = engine::create<castleChangeView>();
        view->initData();
        view->show();
        engine::writeDown(view->node(), engine::frameTarget(), batch);
        state.PauseTiming();
        view->node().remove();
        engine::step();
        state.ResumeTiming();
    }
}
BENCHMARK(openWardrobe)->Unit(benchmark::kMillisecond);

/// From one castle to the next, all but the painting of a new one, which another thread does. At most 8 ms.
void tryDressOn(benchmark::State& state) {
    FullWardrobe wardrobe;
    const auto view = engine::create<castleChangeView>();
    view->initData();
    view->show();
    engine::Batch batch;
    constexpr int tried = 6;
    int64_t dress = 0;
    const auto next = [&] {
        VeskDSendMessage(MESSAGE_CASTLE_SKIN_CHANGE{.skinID = firstCastle + 4 * (++dress % tried)});
        engine::step();
        engine::writeDown(engine::scene(), engine::frameTarget(), batch);
    };
    for (int i = 0; i < tried; ++i) {
        next();
        wardrobe.client.wait(3);  // painted
    }
    for (auto _ : state) next();
}
BENCHMARK(tryDressOn)->Unit(benchmark::kMillisecond);

/// A screen's list goes on by so much in every frame. At most 2 ms.
void moveList(benchmark::State& state, const engine::Ref<baseView>& view, std::string_view name, engine::Vec2 by) {
    engine::step();
    auto& list = engine::part<engine::VirtualList>(view->node(), name);
    const engine::Vec2 from = list.offset();
    engine::Batch batch;
    for (auto _ : state) {
        const engine::Vec2 before = list.offset();
        list.setOffset(before + by);
        engine::step();
        engine::writeDown(view->node(), engine::frameTarget(), batch);
        if (list.offset() == before) list.setOffset(from);
    }
    state.counters["cells"] = double(list.cells().size());
}

void turnWardrobe(benchmark::State& state) {
    FullWardrobe wardrobe;
    moveList(state, VeskDOpenPanel("castleChangeView"), "Top_ScrollView_castle", {37, 0});
}
BENCHMARK(turnWardrobe)->Unit(benchmark::kMillisecond);

void scrollCollection(benchmark::State& state) {
    FullWardrobe wardrobe;
    moveList(state, VeskDOpenPanel("castleChangeIllustrated"), "ScrollView_Size", {0, 45});
}
BENCHMARK(scrollCollection)->Unit(benchmark::kMillisecond);
}  // namespace
