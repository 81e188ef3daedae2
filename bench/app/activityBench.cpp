#include <benchmark/benchmark.h>

#include "app/game/eventCenterView/EventCenterView.h"
#include "app/testClient.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"
#include "state/activities/activityTimeRead.h"

static void openEveryActivity(TestClient& client) {
    client.command("cheat city 130");
    for (const auto& row : activityTimeRead::rows()) client.command("cheat activity " + std::to_string(row.id) + " open 90000000");
    client.wait(5);
}

/// A step with its batch, so that the texts are laid out: all but the pixels.
static void wholeFrame(engine::Batch& batch) {
    engine::step();
    engine::writeDown(engine::scene(), engine::frameTarget(), batch);
}

static void openEventCentre(benchmark::State& state) {
    TestClient client;
    openEveryActivity(client);
    for (auto _ : state) benchmark::DoNotOptimize(engine::create<EventCenterView>());
}
BENCHMARK(openEventCentre)->Unit(benchmark::kMillisecond);

static void scrollEventCentre(benchmark::State& state) {
    TestClient client;
    openEveryActivity(client);
    client.open("EventCenterView");
    client.frames(30);
    client.command("draw");
    engine::Batch batch;
    auto& list = *dynamic_cast<engine::VirtualList*>(play::find("Top_Size_List_cards"));
    for (auto _ : state) {
        list.setOffset({0, list.offset().y + 45});  // a hard fling: 2,700 points a second
        wholeFrame(batch);
        if (list.offset().y >= 0) list.scrollTo(engine::ScrollView::Edge::Top);
    }
}
BENCHMARK(scrollEventCentre)->Unit(benchmark::kMillisecond);

/// Every frame is one in which the second changes.
static void tickEventCentre(benchmark::State& state) {
    TestClient client;
    openEveryActivity(client);
    client.open("EventCenterView");
    client.frames(30);
    client.command("draw");
    engine::Batch batch;
    for (auto _ : state) {
        client.realm()->moveClock(1);
        wholeFrame(batch);
    }
}
BENCHMARK(tickEventCentre)->Unit(benchmark::kMillisecond);
