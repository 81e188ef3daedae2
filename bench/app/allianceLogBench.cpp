#include <benchmark/benchmark.h>

#include "app/game/allianceView/allianceMainView/allianceMainScroll.h"
#include "app/game/allianceView/allianceMainView/allianceMainView.h"
#include "app/game/allianceView/allianceMainView/allianceMenuSingle.h"
#include "app/testClient.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"

namespace {
/// A step with its batch, in which texts are laid out; only its pixels don't count.
void stepAndWriteLogDown() {
    static engine::Batch batch;
    engine::step();
    engine::writeDown(engine::scene(), engine::frameTarget(), batch);
}

/// The alliance's main screen with a log of 2,000 entries, of which every page is loaded.
struct LongLog {
    LongLog() {
        client.command("cheat alliance OAS");
        client.command("cheat allianceLog 2000");
        client.command("draw");
        screen = engine::create<allianceMainView>();
        screen->show();
        client.frames(30);
        body = screen->node().find("CCS_allianceMainScroll_scroll")->attached<allianceMainScroll>();
        list = screen->node().find<engine::VirtualList>("ScrollView_log");
        body->showLog();
        for (int loaded = 0; std::exchange(loaded, list->count()) < list->count();) {
            list->scrollTo(engine::ScrollView::Edge::Bottom);
            client.command("drag 320 200 320 600");
            client.wait(1);
        }
    }
    TestClient client;
    engine::Ref<allianceMainView> screen;
    allianceMainScroll* body = nullptr;
    engine::VirtualList* list = nullptr;
};
}  // namespace

/// From the menu to the whole log. At most 8 ms.
static void openAllianceLog(benchmark::State& state) {
    LongLog log;
    for (auto _ : state) {
        state.PauseTiming();
        log.body->showMenu();
        engine::step();
        state.ResumeTiming();
        log.body->showLog();
        stepAndWriteLogDown();
    }
    state.counters["rows"] = log.list->count();
}
BENCHMARK(openAllianceLog)->Unit(benchmark::kMillisecond);

/// The main screen, until that log has arrived. At most 8 ms.
static void openAllianceMain(benchmark::State& state) {
    TestClient client;
    client.command("cheat alliance OAS");
    client.command("cheat allianceLog 2000");
    client.command("draw");
    for (auto _ : state) {
        const auto screen = engine::create<allianceMainView>();
        screen->show();
        stepAndWriteLogDown();
        screen->closePanel();
    }
}
BENCHMARK(openAllianceMain)->Unit(benchmark::kMillisecond);

/// One step of a hard fling. At most 2 ms.
static void scrollAllianceLog(benchmark::State& state) {
    LongLog log;
    for (auto _ : state) {
        if (log.list->offset().y >= 0) log.list->scrollTo(engine::ScrollView::Edge::Top);
        log.list->setOffset({0, log.list->offset().y + 45});
        stepAndWriteLogDown();
    }
    state.counters["rows"] = log.list->count();
}
BENCHMARK(scrollAllianceLog)->Unit(benchmark::kMillisecond);
