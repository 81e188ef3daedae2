#include "engine/text/unicode.h"
#include "opening.h"
#include "screens/developer/textPattern.h"
#include "state/descriptions/publicRead.h"
#include "state/items/backpackltCtrl.h"
#include "ui/panels/panels.h"

/// The developers' console with all its buttons. At most 16 ms.
static void openConsole(benchmark::State& state) {
    TestClient client;
    measureOpening(state, client, [] { VeskDOpenPanel("cheatView"); });
    if (!client.sees("cheatView")) state.SkipWithError("it didn't open");
}
BENCHMARK(openConsole)->Apply(firstOpening);

/// Which of 10,000 names fit what was typed. At most 8 ms.
static void searchItems(benchmark::State& state) {
    TestClient client;
    std::vector<std::u32string> names;
    for (const std::vector<ItemId> items = backpackltCtrl::allItems(); names.size() < 10'000;)
        names.push_back(engine::toUtf32(publicRead::getName(items[names.size() % items.size()])));
    for (auto _ : state) {
        const TextPattern pattern("v.*p [0-9]+ p");
        benchmark::DoNotOptimize(std::ranges::count_if(names, [&](const std::u32string& name) { return pattern.isIn(name); }));
    }
}
BENCHMARK(searchItems)->Unit(benchmark::kMillisecond);

/// Ten groups of archers who meet and fight. At most 2 ms a frame.
static void autoFight(benchmark::State& state) {
    TestClient client;
    measureMovement(
        state, client, [] { VeskDOpenPanel("autoFightMapView"); }, [] {});
}
BENCHMARK(autoFight)->Apply(firstMovement);
