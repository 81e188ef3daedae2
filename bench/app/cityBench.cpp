#include <benchmark/benchmark.h>

#include "app/constdef/cityBuildConstDef.h"
#include "app/testClient.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"
#include "engine/store/files.h"
#include "engine/time/clock.h"
#include "startedClient.h"
#include "state/army/army.h"
#include "state/city/city.h"

constexpr std::string_view inSight = "the game is in sight";  // in the log

/// A city in which a building stands on every site, and troops on the whole parade ground.
static void fillCity() {
    City& city = Realm::running().player<City>();
    constexpr int64_t inner[] = {113, 105, 111, 112, 116, 117, 118, 119, 120, 121, 122, 115, 114};
    constexpr int64_t innerSites[] = {1051, 1056, 1057, 1058, 1059, 1060, 1061, 1062, 1063, 1064, 1065, 1066, 1067};
    for (size_t i = 0; i < std::size(inner); ++i)
        if (!city.at(innerSites[i])) city.cells.push_back({.index = innerSites[i], .bid = inner[i], .lv = 20});
    for (int64_t index = 1100; index < 1135; ++index)
        if (!city.at(index))
            city.cells.push_back(
                {.index = index, .bid = 201 + index % 6, .iid = index, .lv = int(index % 30), .curres = 500.0 * double(index % 7)});
    city.at(cityBuildConstDef::buildIndexDef::index_Castle)->lv = 20;
    city.openAreas = {1220, 1221, 1222, 1223};
    Realm::running().player<Army>().healthy = {{401, 9000}, {501, 9000}, {601, 9000}, {701, 9000}, {906, 900}};
}

/// A step, the batch of its frame, and the search for what that changes: all but the pixels.
static void cityFrame(benchmark::State& state) {
    TestClient client;
    fillCity();
    MyApp::login("full city");
    fillCity();
    MyApp::login("full city");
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

/// Gives the client a player with a full city, whose pictures were painted at an earlier start.
static bool settle(StartedClient& client) {
    {
        TestClient builder;
        fillCity();
        builder.command("give 500501 1");  // an accepted request is saved
        std::filesystem::copy(engine::playerFolder(), client.player(), std::filesystem::copy_options::recursive);
    }
    constexpr double quiet = 1.5;  // cores: below that no thread paints any more
    client.openWindow();
    if (!client.waitFor(inSight)) return false;
    for (int second = 0; second < 3 || (second < 20 && client.coresDuring(0.5) > quiet); ++second) client.coresDuring(1);
    client.close();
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
static void startToCity(benchmark::State& state) {
    StartedClient* const client = settledClient(state);
    if (!client) return;
    for (auto _ : state) {
        const double from = engine::steadySeconds();
        client->openWindow();
        if (!client->waitFor(inSight)) return state.SkipWithError("build/client could not show the city");
        state.SetIterationTime(engine::steadySeconds() - from);
        client->close();
    }
}
BENCHMARK(startToCity)->Unit(benchmark::kMillisecond)->UseManualTime()->Iterations(1);

/// The cores that a window takes while nobody touches it: the real loop, drawing and all threads.
static void measureRest(benchmark::State& state, const std::vector<std::string>& options) {
    constexpr double toComeToRest = 3, measured = 2;  // seconds
    StartedClient* const client = settledClient(state);
    if (!client) return;
    client->openWindow(options);
    client->coresDuring(toComeToRest);
    for (auto _ : state) {
        const auto cores = client->coresDuring(measured);
        if (!cores) return state.SkipWithError("build/client has ended");
        state.counters["cores"] = *cores;
    }
    client->close();
}
static void stillScreen(benchmark::State& state) { measureRest(state, {"--panel", "lordView"}); }
static void cityAtRest(benchmark::State& state) { measureRest(state, {}); }
BENCHMARK(stillScreen)->Iterations(1);
BENCHMARK(cityAtRest)->Iterations(1);

/// What the client holds with a full city and two screens drawn: its own memory, the textures and all of every library that it uses.
/// A third belongs to the software renderer, which compiles its programs.
static void memory(benchmark::State& state) {
    StartedClient* const client = settledClient(state);
    if (!client) return;
    for (auto _ : state) {
        const auto held = client->play("wait 1\ndraw\nopen bagView\nwait 1\ndraw\nopen soldiersCampView\nwait 1\ndraw\nwait 1\n");
        if (!held) return state.SkipWithError("build/client could not show its screens");
        state.counters["MB"] = *held;
    }
}
BENCHMARK(memory)->Iterations(1);
