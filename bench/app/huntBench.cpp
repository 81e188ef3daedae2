#include <benchmark/benchmark.h>

#include "app/game/allianceView/allianceHuntView/allianceHuntPrey.h"
#include "app/testClient.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"

/// Rapid fire, with 30 prey on the field. At most 2 ms a frame.
static void huntInStrafeMode(benchmark::State& state) {
    constexpr int prey = 30;
    TestClient client;
    play::leadTo("member");
    client.command("cheat huntHerd 1400 1");
    client.open("allianceHuntBattleView");
    client.wait(3.5f + prey * 0.2f);
    while (!client.sees("bm_font_strafe_count_down")) {
        client.command("tap 300 375");
        client.wait(1);
    }
    engine::Batch batch;
    for (auto _ : state) {
        engine::step();
        engine::writeDown(engine::scene(), engine::frameTarget(), batch);
    }
}
/// As many frames as rapid fire lasts, less those of the first second.
BENCHMARK(huntInStrafeMode)->Unit(benchmark::kMillisecond)->Iterations(280);
