/*
 * Times single frames of a hunt's battle: cheats and taps bring it to its countdown, then each
 * iteration steps the engine and writes the scene down.
 */
#include <benchmark/benchmark.h>

#include "app/testClient.h"
#include "engine/loop/loop.h"
#include "engine/render/target.h"
#include "screens/alliance/hunt/allianceHuntPrey.h"

/// Rapid fire, with 30 prey on the field. At most 2 ms a frame.
static void huntInStrafeMode(benchmark::State& state) {
    TestClient client;
    play::leadTo("member");
    client.command("cheat huntHerd 1400 1 70");
    client.open("allianceHuntBattleView");
    client.wait(20);
    while (!client.sees("bm_font_strafe_count_down")) {
        client.command("tap 300 375");
        client.wait(1);
    }
    // Kept across the iterations, so that a frame can use again the room that earlier ones needed.
    engine::Batch batch;
    for (auto _ : state) {
        engine::step();
        engine::writeDown(engine::scene(), engine::frameTarget(), batch);
    }
}
BENCHMARK(huntInStrafeMode)->Unit(benchmark::kMillisecond)->Iterations(280);
