#include <benchmark/benchmark.h>

#include "app/game/allianceView/allianceTaskView/allianceTaskLogScrollView.h"
#include "app/testClient.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"
#include "state/alliance/mobilization/playerMobilizationCtrl.h"

/// One step of a hard fling through 2,000 lines, with its batch, in which texts are laid out. At most 2 ms.
static void scrollMobilizationLog(benchmark::State& state) {
    constexpr int lines = 2000;
    TestClient client;
    client.command("cheat city 16");
    client.command("cheat alliance OAS");
    client.command("cheat mobilizationLog 2000");
    client.command("draw");
    const auto log = engine::create<allianceTaskLogScrollView>();
    log->show();
    log->init();
    VeskDGetCtrl<playerMobilizationCtrl>().reqOperateLog(lines - 20);
    client.frames(30);
    auto& list = *log->node().find<engine::VirtualList>("Size_ScrollView_Log");
    engine::Batch batch;
    for (auto _ : state) {
        if (list.offset().y >= 0) list.scrollTo(engine::ScrollView::Edge::Top);
        list.setOffset({0, list.offset().y + 45});
        engine::step();
        engine::writeDown(engine::scene(), engine::frameTarget(), batch);
    }
    state.counters["rows"] = list.count();
}
BENCHMARK(scrollMobilizationLog)->Unit(benchmark::kMillisecond);
