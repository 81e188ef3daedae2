#include <benchmark/benchmark.h>

#include "app/game/seasonalWar/team/atlantisWarTeamView.h"
#include "app/play.h"
#include "app/testClient.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"

/// The war team opens and is filled: three steps, with all that is drawn first. At most 8 ms with 150 players, of whom a new realm has a
/// third.
static void openWarTeam(benchmark::State& state) {
    static engine::Batch batch;
    TestClient client;
    play::leadTo("veteran");
    client.command("cheat season setteam");
    client.frames(60);
    for (auto _ : state) {
        const auto screen = engine::create<atlantisWarTeamView>();
        screen->show();
        client.frames(3);
        engine::writeDown(engine::scene(), engine::frameTarget(), batch);
        state.PauseTiming();
        state.counters["players"] = double(VeskDGetCtrl<atlantisWarCtrl>().getCampPlayerList().size());
        screen->closePanel();
        client.frames(1);
        state.ResumeTiming();
    }
}
BENCHMARK(openWarTeam)->Unit(benchmark::kMillisecond);
