#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "app/play/script.h"
#include "app/testClient.h"
#include "engine/loop/loop.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"
#include "engine/time/clock.h"
#include "startedClient.h"
#include "ui/viewClass.h"

constexpr std::string_view inSight = "the game is in sight";  // in the log

/// A step, the batch of its frame, and the search for what that changes: all but the pixels.
static void cityFrame(benchmark::State& state) {
    TestClient client;
    play::leadTo("veteran");
    client.wait(2);
    if (!client.sees("build_1120")) state.SkipWithError("the city is not full");
    client.command("draw");
    engine::finishBackground();
    client.command("draw");
    engine::Batch batch;
    engine::Damage damage;
    for (auto _ : state) {
        engine::step();
        engine::writeDown(engine::scene(), engine::frameTarget(), batch);
        damage.compare(batch);
    }
}
BENCHMARK(cityFrame)->Unit(benchmark::kMicrosecond);

/// Gives the client a player with a full city who left it that long ago.
static bool foundCity(StartedClient& client, std::chrono::seconds ago, std::string_view more = "") {
    constexpr int64_t scriptsBegin = 1'750'000'000;  // the clock of a script, see engine::startHandClock()
    std::filesystem::remove_all(client.player() / "realm");
    const int64_t left = int64_t(engine::wallSeconds()) - ago.count();
    return client.play(fmt::format("start veteran\nclock {}\n{}", left - scriptsBegin, more)).has_value();
}

/// Its pictures were painted, and the day's pop-ups, which may hide the city from its painters, were seen at earlier starts.
static bool settle(StartedClient& client) {
    if (!foundCity(client, {})) return false;
    constexpr double quiet = 1.5;  // cores: below that no thread paints any more
    for (int start = 0; start < 2; ++start) {
        client.openWindow();
        if (!client.waitFor(inSight)) return false;
        for (int second = 0; second < 3 || (second < 20 && client.coresDuring(0.5) > quiet); ++second) client.coresDuring(1);
        client.close();
    }
    return true;
}

/// The same for all measurements; null when it doesn't run.
static StartedClient* settledClient(benchmark::State& state) {
    static StartedClient client;
    static const bool runs = settle(client);
    if (!runs) state.SkipWithError("build/client could not show the city");
    return runs ? &client : nullptr;
}

/// By the clock: from the start of the program, through the login, until the login's picture has faded from the city.
static void measureStart(benchmark::State& state, bool afterAbsence) {
    StartedClient* const client = settledClient(state);
    if (!client) return;
    for (auto _ : state) {
        if (afterAbsence && !foundCity(*client, std::chrono::days(30), "habits all\n"))
            return state.SkipWithError("build/client could not found a realm");
        const double from = engine::steadySeconds();
        client->openWindow();
        if (!client->waitFor(inSight)) return state.SkipWithError("build/client could not show the city");
        state.SetIterationTime(engine::steadySeconds() - from);
        state.counters["ms used"] = 1000 * client->processorSeconds().value_or(0);
        client->close();
    }
}
static void startToCity(benchmark::State& state) { measureStart(state, false); }
BENCHMARK(startToCity)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);
static void startAfterAnAbsence(benchmark::State& state) { measureStart(state, true); }
BENCHMARK(startAfterAnAbsence)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

/// The cores that a window takes while nobody touches it: the real loop, drawing and all threads.
static void measureRest(benchmark::State& state, const std::vector<std::string>& options, std::optional<int> hour = {}) {
    constexpr double toComeToRest = 5, measured = 2;  // seconds: music is made, and what will soon be seen is painted
    StartedClient* const client = settledClient(state);
    if (!client) return;
    client->openWindow(options, hour);
    client->coresDuring(toComeToRest);
    for (auto _ : state) {
        const auto cores = client->coresDuring(measured);
        if (!cores) return state.SkipWithError("build/client has ended");
        state.counters["cores"] = *cores;
    }
    client->close();
}
static void stillScreen(benchmark::State& state) { measureRest(state, {"--panel", "lordView"}); }
/// In a fresh realm, since a login of the player's own opens each day's pop-ups over the city.
static void restInCity(benchmark::State& state, int hour) {
    StartedClient* const client = settledClient(state);
    if (!client) return;
    const auto saved = client->player() / "realm", aside = client->player() / "aside";
    std::filesystem::rename(saved, aside);
    measureRest(state, {"--start", "veteran"}, hour);
    std::filesystem::remove_all(saved);
    std::filesystem::rename(aside, saved);
}
static void cityAtRest(benchmark::State& state) { restInCity(state, 12); }
static void cityAtNight(benchmark::State& state) { restInCity(state, 0); }
BENCHMARK(stillScreen)->Iterations(1);
BENCHMARK(cityAtRest)->Iterations(1);
BENCHMARK(cityAtNight)->Iterations(1);

/// What the client holds with a full city and two screens drawn: its own memory, the textures and all of every library that it uses.
/// A third belongs to the software renderer, which compiles its programs.
static void memory(benchmark::State& state) {
    StartedClient* const client = settledClient(state);
    if (!client) return;
    for (auto _ : state) {
        const auto held = client->play("wait 1\ndraw\nopen bagView\nwait 1\ndraw\nopen soldiersCampView\nwait 1\ndraw\nsettle\nwait 1\n");
        if (!held) return state.SkipWithError("build/client could not show its screens");
        state.counters["MB"] = *held;
    }
}
BENCHMARK(memory)->Iterations(1);

/// The same after every screen was opened once, as by somebody in a hurry who then looks at his city for a while.
static void memoryAfterEveryScreen(benchmark::State& state) {
    StartedClient* const client = settledClient(state);
    if (!client) return;
    std::string script = "wait 1\ndraw\n";
    for (const std::string_view name : registeredScreens()) script += fmt::format("open {}\nwait 0.3\ndraw\nlogin player\n", name);
    for (int look = 0; look < 24; ++look) script += "wait 0.5\ndraw\nsettle\n";
    for (auto _ : state) {
        const auto held = client->play(script);
        if (!held) return state.SkipWithError("build/client could not show its screens");
        state.counters["MB"] = *held;
    }
}
BENCHMARK(memoryAfterEveryScreen)->Iterations(1);
