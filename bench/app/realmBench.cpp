#include <benchmark/benchmark.h>

#include "app/MyApp.h"

static void saveRealm(benchmark::State& state) {
    MyApp::run({.realm = {.clockByHand = true}});
    for (auto _ : state) Realm::running().perform("count", [](Realm& realm) { return realm.newId("bench"), ErrCode{0}; });
}
BENCHMARK(saveRealm)->Unit(benchmark::kMillisecond);
