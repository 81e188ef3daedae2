/*
 * Measures the opening of the daily tasks in a city raised by a cheat, and reports an error unless
 * that panel is the last of those open.
 */
#include "opening.h"
#include "ui/panels/panels.h"

/// With every task listed. At most 8 ms.
static void openDailyTasks(benchmark::State& state) {
    TestClient client;
    client.command("cheat city 130");
    measureOpening(state, client, [] { VeskDOpenPanel("questView"); });
    if (const std::string open = client.panels(); !open.ends_with("questView")) state.SkipWithError(("open are: " + open).c_str());
}
BENCHMARK(openDailyTasks)->Apply(firstOpening);
