#include <benchmark/benchmark.h>

#include "app/constdef/arenaDef.h"
#include "app/game/buildView/arenaView/arenaRankView.h"
#include "app/game/buildView/arenaView/arenaTeamSetView.h"
#include "app/testClient.h"
#include "engine/list/virtualList.h"
#include "engine/render/damage.h"
#include "engine/render/target.h"
#include "state/army/armyltCtrl.h"

/// A ranking of 5,000. At most 2 ms a frame.
static void scrollArenaRanking(benchmark::State& state) {
    constexpr int players = 5000;
    TestClient client;
    play::leadTo("veteran");
    client.open("arenaRankView");
    client.frames(5);
    MESSAGE_SERVER_ARENA_GROUPRANK answer{7, gArenaBattleType::ARENA_LOCAL, {}};
    for (int rank = 1; rank <= players; ++rank)
        answer.rankList.push_back({.uid = rank,
                                   .kid = 1 + rank % 3,
                                   .nickName = "Lord " + std::to_string(rank),
                                   .abbr = "OAS",
                                   .iconID = 1 + rank % 12,
                                   .fightCapacity = 1'000'000 - rank,
                                   .rank = rank});
    VeskDSendMessage(answer);
    client.frames(5);
    auto* list = engine::scene().find<engine::VirtualList>("Top_Size_ScrollView_rank");
    if (!list || list->count() != players) return state.SkipWithError(("open are: " + client.panels()).c_str());
    engine::Batch batch;
    for (auto _ : state) {
        list->setOffset({0, list->offset().y + 45});  // a hard fling
        engine::step();
        engine::writeDown(engine::scene(), engine::frameTarget(), batch);
        if (list->offset().y >= 0) list->scrollTo(engine::ScrollView::Edge::Top);
    }
}
BENCHMARK(scrollArenaRanking)->Unit(benchmark::kMillisecond);

/// From the tap to the first frame, with soldiers of every kind that there is. At most 8 ms.
static void openArenaTeam(benchmark::State& state) {
    TestClient client;
    play::leadTo("veteran");
    for (const auto& troop : armyltCtrl::troops()) client.command("cheat troops " + std::to_string(troop.armyID) + " 1000");
    for (auto _ : state) {
        const auto team = engine::create<arenaTeamSetView>();
        team->req4result(gArenaBattleType::ARENA_LOCAL);
        team->show();
        client.frames(1);
        state.PauseTiming();
        team->closePanel();
        client.frames(30);
        state.ResumeTiming();
    }
}
BENCHMARK(openArenaTeam)->Unit(benchmark::kMillisecond);
