#include <benchmark/benchmark.h>

#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/panels.h"
#include "app/testClient.h"

/// From the tap to the first step with every task listed. At most 8 ms.
static void openDailyTasks(benchmark::State& state) {
    TestClient client;
    client.command("cheat city 130");
    client.frames(30);
    for (auto _ : state) {
        VeskDOpenPanel("questView");
        engine::step();
        state.PauseTiming();
        if (const std::string open = client.panels(); !open.ends_with("questView"))
            return state.SkipWithError(("open are: " + open).c_str());
        VeskDRemoveAllPanelFromManager();
        engine::step();
        state.ResumeTiming();
    }
}
BENCHMARK(openDailyTasks)->Unit(benchmark::kMillisecond);
