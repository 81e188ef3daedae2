/*
 * Measures the opening and scrolling of a bag that fillBag() has filled before the panel opens.
 */
#include "opening.h"
#include "ui/panels/panels.h"

static void fillBag(TestClient& client) {
    constexpr int64_t kinds = 2000;
    // Ids go up in steps of 50, from 300101 to 400051, and amounts from 1 to 2,000, so no kind is
    // given twice or with none.
    for (int64_t i = 0; i < kinds; ++i) client.realm().give(300101 + i * 50, 1 + i);
}

/// With 2,000 kinds of items. At most 8 ms.
static void openBag(benchmark::State& state) {
    TestClient client;
    fillBag(client);
    measureOpening(state, client, [] { VeskDOpenPanel("bagView"); });
    expectRows(state, "Size_ScrollView_bag", 100);
}
BENCHMARK(openBag)->Apply(firstOpening);

/// At most 2 ms a frame.
static void scrollBag(benchmark::State& state) {
    TestClient client;
    fillBag(client);
    client.open("bagView");
    measureFling(state, client, "Size_ScrollView_bag");
}
BENCHMARK(scrollBag)->Apply(firstMovement);
