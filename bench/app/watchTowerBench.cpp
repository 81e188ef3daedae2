/*
 * Measures the watch tower's list with 200 marches against the player, while it opens and while it
 * scrolls. The marches are staged before the panel opens in both cases, so staging them is not
 * part of the opening.
 */
#include "engine/list/scrollView.h"
#include "opening.h"
#include "ui/panels/panels.h"

/// 200 marches are on their way to him.
static void besiege(TestClient& client) {
    constexpr int marches = 200;
    play::leadTo("veteran");
    // Every fifth command, 40 in all, stages the other kind, so the two are mixed throughout the
    // list.
    for (int i = 0; i < marches; ++i) client.command(i % 5 ? "cheat stageMarch 2 stranger me" : "cheat stageMarch 9 stranger me");
}

/// At most 8 ms.
static void openWatchTower(benchmark::State& state) {
    TestClient client;
    besiege(client);
    measureOpening(state, client, [] { VeskDOpenPanel("watchTowerView"); });
    state.counters["height"] = engine::scene().find<engine::ScrollView>("Top_Size_ScrollView_tower")->contentSize().h;
}
BENCHMARK(openWatchTower)->Apply(firstOpening);

/// At most 2 ms a frame.
static void scrollWatchTower(benchmark::State& state) {
    TestClient client;
    besiege(client);
    client.open("watchTowerView");
    measureFling(state, client, "Top_Size_ScrollView_tower");
}
BENCHMARK(scrollWatchTower)->Apply(firstMovement);
