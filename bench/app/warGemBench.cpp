#include <benchmark/benchmark.h>

#include "app/constdef/warGemDef.h"
#include "app/game/buildView/wargemView/wargemView.h"
#include "app/testClient.h"
#include "engine/list/virtualList.h"
#include "state/warGems/warGemltCtrl.h"

/// As many piles as the bag shows cells at most.
static void fillGemBag(TestClient& client) {
    const auto& families = warGemltCtrl::families();
    for (int64_t i = 0; i < WAR_GEM_BAG_CELL_MAX; ++i) {
        const ItemId family = families[size_t(i) % families.size()].family;
        const int64_t level = i / std::ssize(families) % warGemltCtrl::highestLevel() + 1;
        client.realm().give(family + level, WAR_GEM_BAG_CELL_OVERLAP_MAX);
    }
}

/// The gem bag opens with 500 entries, up to its first frame. At most 8 ms.
static void openGemBag(benchmark::State& state) {
    TestClient client;
    client.command("cheat tutorials");
    fillGemBag(client);
    for (auto _ : state) {
        state.PauseTiming();
        const auto view = engine::create<wargemView>();
        view->show();
        client.frames(30);
        state.ResumeTiming();
        view->initShowBtn(true);
        engine::step();
        state.PauseTiming();
        view->closePanel();
        client.frames(2);
        state.ResumeTiming();
    }
}
BENCHMARK(openGemBag)->Unit(benchmark::kMillisecond);

/// One step while it scrolls fast. At most 2 ms.
static void scrollGemBag(benchmark::State& state) {
    TestClient client;
    client.command("cheat tutorials");
    fillGemBag(client);
    const auto view = engine::create<wargemView>();
    view->initShowBtn(true);
    view->show();
    client.frames(30);
    auto& list = *view->node().find<engine::VirtualList>("Size_ScrollView_bag");
    for (auto _ : state) {
        list.setOffset({0, list.offset().y + 45});
        engine::step();
        if (list.offset().y >= 0) list.scrollTo(engine::ScrollView::Edge::Top);
    }
}
BENCHMARK(scrollGemBag)->Unit(benchmark::kMillisecond);
