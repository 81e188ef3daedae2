/*
 * Measures two arena screens for a veteran player: a fling through a long ranking, and the opening
 * of the team screen with a thousand soldiers of every kind. The ranking doesn't come from the
 * realm: the benchmark writes the server's answer itself and sends it once the view is open and
 * has had a few frames.
 */
#include "base/constants/arenaDef.h"
#include "base/records/arena.h"
#include "opening.h"
#include "state/army/armyltCtrl.h"
#include "ui/panels/panels.h"

/// A ranking of 5,000. At most 2 ms a frame.
static void scrollArenaRanking(benchmark::State& state) {
    constexpr int players = 5000;
    TestClient client;
    play::leadTo("veteran");
    client.open("arenaRankView");
    client.frames(5);
    MESSAGE_SERVER_ARENA_GROUPRANK answer{7, gArenaBattleType::ARENA_LOCAL, {}};
    // Ranks count from 1 and strength falls as they rise, 999,999 for the first and 995,000 for
    // the last, so the rows arrive in order.
    for (int rank = 1; rank <= players; ++rank)
        answer.rankList.push_back({.uid = rank,
                                   .kid = 1 + rank % 3,
                                   .nickName = "Lord " + std::to_string(rank),
                                   .abbr = "OAS",
                                   .iconID = 1 + rank % 12,
                                   .fightCapacity = 1'000'000 - rank,
                                   .rank = rank});
    VeskDSendMessage(answer);
    measureFling(state, client, "Top_Size_ScrollView_rank");
    expectRows(state, "Top_Size_ScrollView_rank", players);
}
BENCHMARK(scrollArenaRanking)->Apply(firstMovement);

/// With soldiers of every kind that there is. At most 8 ms.
static void openArenaTeam(benchmark::State& state) {
    TestClient client;
    play::leadTo("veteran");
    for (const auto& troop : armyltCtrl::troops()) client.command("cheat troops " + std::to_string(troop.armyID) + " 1000");
    measureOpening(state, client, [] { VeskDOpenPanel("arenaTeamSetView", {{"battleType", gArenaBattleType::ARENA_LOCAL}}); });
    expectRows(state, "Top_Size_ScrollView_go", 40);
}
BENCHMARK(openArenaTeam)->Apply(firstOpening);
