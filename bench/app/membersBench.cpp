#include "base/constants/allianceDef.h"
#include "opening.h"
#include "state/kingdom/alliances.h"
#include "ui/panels/panels.h"

/// An alliance of 100. At first only the group of his own rank is unfolded, so all but the leader have that.
static void joinHundredEquals(TestClient& client) {
    play::leadTo("veteran");
    client.command("cheat members 100");
    client.command("cheat rank " + std::to_string(gAllianceRank::R4));
    Realm::running().perform("makeEquals", [](Realm& realm) {
        for (const Uid member : membersOf(realm, allianceIdOf(realm, realm.uid())))
            if (membershipOf(realm, member).rank != gAllianceRank::R5) setRank(realm, member, gAllianceRank::R4);
        return 0;
    });
}

/// Until both answers have come: three steps. At most 8 ms.
static void openMembers(benchmark::State& state) {
    TestClient client;
    joinHundredEquals(client);
    measureOpening(
        state, client, [] { VeskDOpenPanel("allianceMemberList"); }, 3);
    expectRows(state, "Top_Size_ScrollView_member", 50);  // two in each
}
BENCHMARK(openMembers)->Apply(firstOpening);

/// At most 2 ms a frame.
static void scrollMembers(benchmark::State& state) {
    TestClient client;
    joinHundredEquals(client);
    client.open("allianceMemberList");
    measureFling(state, client, "Top_Size_ScrollView_member");
}
BENCHMARK(scrollMembers)->Apply(firstMovement);
