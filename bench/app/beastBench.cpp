#include <benchmark/benchmark.h>

#include "app/common/helpers/panelManager.h"
#include "app/common/helpers/panels.h"
#include "app/play.h"
#include "app/testClient.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"

/// From the tap to the frame in which the beast's record stands there: two steps. At most 8 ms.
static void openBeast(benchmark::State& state, const char* panel, const char* cheat, const char* shown) {
    TestClient client;
    play::leadTo("veteran");
    client.command(std::string("cheat beast ") + cheat);
    engine::Batch batch;
    const auto open = [&] {
        VeskDOpenPanel(panel);
        for (int step = 0; step < 2; ++step) {
            engine::step();
            engine::writeDown(engine::scene(), engine::frameTarget(), batch);
        }
    };
    const auto close = [&] {
        VeskDRemoveAllPanelFromManager();
        client.frames(5);
    };
    open();  // its pictures are painted once
    client.frames(30);
    close();
    for (auto _ : state) {
        open();
        state.PauseTiming();
        if (!client.sees(shown)) return state.SkipWithError(("open are: " + client.panels()).c_str());
        close();
        state.ResumeTiming();
    }
}
BENCHMARK_CAPTURE(openBeast, fed, "alliancePetMainView", "donate 5", "Text_curPoint")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openBeast, tried, "alliancePetMainView", "trial 10", "Button_call")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openBeast, awaited, "alliancePetReduceTimeView", "call 1 9000", "btn_donate")->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(openBeast, chosen, "alliancePetSelectView", "call 1 0", "Top_Size_ScrollView_pet")->Unit(benchmark::kMillisecond);
