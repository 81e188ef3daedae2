#include <benchmark/benchmark.h>

#include "app/game/eventCenterView/EventCenterView.h"
#include "app/testClient.h"
#include "state/activities/activityTimeRead.h"

static void openEveryActivity(TestClient& client) {
    client.command("cheat city 130");
    for (const auto& row : activityTimeRead::rows()) client.command("cheat activity " + std::to_string(row.id) + " open 90000000");
    client.wait(5);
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
    auto& list = *dynamic_cast<engine::VirtualList*>(play::find("Top_Size_List_cards"));
    for (auto _ : state) {
        list.setOffset({0, list.offset().y + 45});  // a hard fling: 2,700 points a second
        engine::step();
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
    for (auto _ : state) {
        client.realm()->moveClock(1);
        engine::step();
    }
}
BENCHMARK(tickEventCentre)->Unit(benchmark::kMillisecond);
