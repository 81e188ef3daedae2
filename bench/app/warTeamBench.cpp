#include "opening.h"
#include "state/city/city.h"
#include "state/player/lord.h"
#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "ui/panels/panels.h"
#include "ui/widgets/controls/commonTabBtn.h"

/// 150 fighters: a new kingdom has a third of them, so others found cities like the player's.
static void gatherWarTeam(TestClient& client) {
    play::leadTo("veteran");
    constexpr int newcomers = 110;
    Realm& realm = Realm::running();
    const City city = realm.player<City>();
    for (int i = 0; i < newcomers; ++i) {
        realm.login("fighter " + std::to_string(i));
        realm.perform("settle", [&](Realm& realm) {
            realm.player<City>() = city;
            realm.player<Lord>().nickName = "Lord " + std::to_string(i);
            return 0;
        });
    }
    client.command("login");
    client.command("cheat season setteam");
}

/// With his kingdom's marches, three steps after the tap. At most 8 ms.
static void openWarTeam(benchmark::State& state) {
    TestClient client;
    gatherWarTeam(client);
    measureOpening(
        state, client, [] { VeskDOpenPanel("atlantisWarTeamView"); }, 3);
}
BENCHMARK(openWarTeam)->Apply(firstOpening);

/// From there to its 150 players, with the strongest unfolded. At most 8 ms.
static void openWarTeamPlayers(benchmark::State& state) {
    TestClient client;
    gatherWarTeam(client);
    client.open("atlantisWarTeamView");
    measureOpening(state, client, [] { play::find("Top_CCS_commonTabBtn_tab")->attached<commonTabBtn>()->clickByTag(1); });
    state.counters["players"] = double(VeskDGetCtrl<atlantisWarCtrl>().getCampPlayerList().size());
}
BENCHMARK(openWarTeamPlayers)->Apply(firstOpening);
