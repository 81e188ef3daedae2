#include <benchmark/benchmark.h>

#include "app/game/bagView/bagView.h"
#include "app/testClient.h"
#include "engine/list/virtualList.h"

/// One step while the bag scrolls fast, with so many different items. At most 2 ms.
static void scrollBag(benchmark::State& state) {
    TestClient client;
    for (int64_t i = 0; i < state.range(0); ++i) client.realm().give(300101 + i * 50, 1 + i);
    const auto bag = engine::create<bagView>();
    bag->show();
    client.frames(30);
    auto& list = *bag->node().find<engine::VirtualList>("Size_ScrollView_bag");
    for (auto _ : state) {
        list.setOffset({0, list.offset().y + 45});  // a hard fling: 2,700 points a second
        engine::step();
        if (list.offset().y >= 0) list.scrollTo(engine::ScrollView::Edge::Top);
    }
}
BENCHMARK(scrollBag)->Arg(20)->Arg(2000)->Unit(benchmark::kMillisecond);

/// The bag opens.
static void openBag(benchmark::State& state) {
    TestClient client;
    for (int64_t i = 0; i < state.range(0); ++i) client.realm().give(300101 + i * 50, 1 + i);
    for (auto _ : state) benchmark::DoNotOptimize(engine::create<bagView>());
}
BENCHMARK(openBag)->Arg(20)->Arg(2000)->Unit(benchmark::kMillisecond);
