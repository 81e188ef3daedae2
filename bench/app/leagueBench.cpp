#include <benchmark/benchmark.h>

#include "app/testClient.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"

/// A frame of the pinnacle season's bracket with all of its legions and ways. At most 2 ms.
static void showFullBracket(benchmark::State& state) {
    TestClient client;
    client.command("draw");
    client.open("alliancePBLMatchView");  // of the last season, which is over
    client.frames(60);
    engine::Batch batch;
    for (auto _ : state) {
        engine::step();
        engine::writeDown(engine::scene(), engine::frameTarget(), batch);
    }
}
BENCHMARK(showFullBracket)->Unit(benchmark::kMillisecond);
