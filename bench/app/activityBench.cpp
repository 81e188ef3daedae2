/*
 * Measures the event centre with the activities opened by cheats: its opening, a fling through its
 * cards, and frames in which the clock moves on. The benchmarks don't share a client; each makes
 * its own and opens the activities before the panel, so that the panel is built from the full set.
 */
#include "opening.h"
#include "state/activities/activityTimeRead.h"
#include "state/realm/realm.h"
#include "ui/panels/panels.h"

static void openEveryActivity(TestClient& client) {
    client.command("cheat city 130");
    for (const auto& row : activityTimeRead::rows()) client.command("cheat activity " + std::to_string(row.id) + " open 90000000");
    client.wait(5);
}

/// With a card for each of them. At most 8 ms.
static void openEventCentre(benchmark::State& state) {
    TestClient client;
    openEveryActivity(client);
    measureOpening(state, client, [] { VeskDOpenPanel("EventCenterView"); });
    expectRows(state, "Top_Size_List_cards", 40);
}
BENCHMARK(openEventCentre)->Apply(firstOpening);

static void scrollEventCentre(benchmark::State& state) {
    TestClient client;
    openEveryActivity(client);
    client.open("EventCenterView");
    measureFling(state, client, "Top_Size_List_cards");
}
BENCHMARK(scrollEventCentre)->Apply(firstMovement);

/// Every frame is one in which the second changes.
static void tickEventCentre(benchmark::State& state) {
    TestClient client;
    openEveryActivity(client);
    client.open("EventCenterView");
    // The one step is passed both as the beginning and as the work of a frame, and moves the
    // realm's clock by a second.
    const auto tick = [&] { client.realm()->moveClock(1); };
    measureMovement(state, client, tick, tick);
}
BENCHMARK(tickEventCentre)->Apply(firstMovement);
