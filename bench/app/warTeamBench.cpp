#include <benchmark/benchmark.h>

#include "app/game/seasonalWar/team/atlantisWarTeamView.h"
#include "app/play.h"
#include "app/testClient.h"
#include "opening.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"

/// The war team opens and is filled: three steps. At most 8 ms with 150 players, of whom a new realm has a third.
static void openWarTeam(benchmark::State& state) {
    TestClient client;
    play::leadTo("veteran");
    client.command("cheat season setteam");
    constexpr int steps = 3;
    measureOpening(
        state, client, [] { engine::create<atlantisWarTeamView>()->show(); }, steps);
    state.counters["players"] = double(VeskDGetCtrl<atlantisWarCtrl>().getCampPlayerList().size());
}
BENCHMARK(openWarTeam)->Apply(firstOpening);
