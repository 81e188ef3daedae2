#include <benchmark/benchmark.h>

#include "app/game/buildView/watchTowerView/watchTowerView.h"
#include "app/play.h"
#include "app/testClient.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"

namespace {
void writeTowerDown() {
    static engine::Batch batch;
    engine::writeDown(engine::scene(), engine::frameTarget(), batch);
}

void besiege(TestClient& client) {
    constexpr int marches = 200;
    play::leadTo("veteran");
    for (int i = 0; i < marches; ++i) client.command(i % 5 ? "cheat stageMarch 2 stranger me" : "cheat stageMarch 9 stranger me");
    client.command("draw");
    client.frames(3);
}

engine::Ref<watchTowerView> openTower(TestClient& client) {
    const auto screen = engine::create<watchTowerView>();
    screen->show();
    client.frames(1);
    writeTowerDown();
    return screen;
}
}  // namespace

/// The watch tower opens with 200 marches on their way. At most 8 ms.
static void openWatchTower(benchmark::State& state) {
    TestClient client;
    besiege(client);
    openTower(client)->closePanel();
    client.frames(30);
    for (auto _ : state) {
        const auto screen = openTower(client);
        state.PauseTiming();
        screen->closePanel();
        client.frames(1);
        state.ResumeTiming();
    }
}
BENCHMARK(openWatchTower)->Unit(benchmark::kMillisecond);

/// One step while it scrolls fast. At most 2 ms.
static void scrollWatchTower(benchmark::State& state) {
    TestClient client;
    besiege(client);
    const auto screen = openTower(client);
    auto& list = *screen->node().find<engine::ScrollView>("Top_Size_ScrollView_tower");
    for (auto _ : state) {
        list.setOffset({0, list.offset().y + 45});  // a hard fling: 2,700 points a second
        engine::step();
        writeTowerDown();
        if (list.offset().y >= 0) list.scrollTo(engine::ScrollView::Edge::Top);
    }
}
BENCHMARK(scrollWatchTower)->Unit(benchmark::kMillisecond);
