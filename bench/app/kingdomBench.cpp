#include <benchmark/benchmark.h>
#include <malloc.h>

#include "app/testClient.h"
#include "engine/loop/loop.h"
#include "engine/store/table.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/population.h"
#include "state/kingdom/stature.h"

/// With what suits each size of castle, and the tables that both read.
static void foundKingdoms(benchmark::State& state) {
    TestClient client;
    for (auto _ : state) {
        engine::reloadTables();
        benchmark::DoNotOptimize(foundPopulation(1, client.realm()->founded()));
        benchmark::DoNotOptimize(statureOf(highestCastle));
    }
}
BENCHMARK(foundKingdoms)->Unit(benchmark::kMillisecond);

/// What the heap grows by, also once every lord's card was asked for.
static void populationMemory(benchmark::State& state) {
    TestClient client;
    engine::finishBackground();  // what is painted meanwhile also takes and returns memory
    const auto held = [] { return double(mallinfo2().uordblks + mallinfo2().hblkhd); };
    for (auto _ : state) {
        const double before = held();
        const Population population = foundPopulation(1, client.realm()->founded());
        for (const SeededLord& lord : population.lords) benchmark::DoNotOptimize(cardOf(Realm::running(), lord.uid));
        state.counters["MB"] = (held() - before) / 1e6;
    }
}
BENCHMARK(populationMemory)->Iterations(1);

static void cardsOfAKingdom(benchmark::State& state) {
    TestClient client;
    for (auto _ : state)
        for (const Uid lord : lordsOf(Realm::running())) benchmark::DoNotOptimize(cardOf(Realm::running(), lord));
}
BENCHMARK(cardsOfAKingdom)->Unit(benchmark::kMillisecond);

/// A veteran's realm, with every habit awake.
static Realm& livelyRealm(TestClient& client) {
    play::leadTo("veteran");
    client.command("habits all");
    return Realm::running();
}

static void catchUpAMonth(benchmark::State& state) {
    TestClient client;
    Realm& realm = livelyRealm(client);
    for (auto _ : state) {
        realm.moveClock(30 * span::day);
        realm.step();
    }
}
BENCHMARK(catchUpAMonth)->Unit(benchmark::kMillisecond);

static void realmAtRest(benchmark::State& state) {
    TestClient client;
    Realm& realm = livelyRealm(client);
    for (auto _ : state) realm.step();
}
BENCHMARK(realmAtRest);
