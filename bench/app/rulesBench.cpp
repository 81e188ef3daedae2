#include <benchmark/benchmark.h>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "state/battle/fights.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/ranking.h"

/// 25 armies a side, each of 16 kinds of troops and with a great lord's heroes and effects. At most 1 ms.
static void decideGreatBattle(benchmark::State& state) {
    TestClient client;
    const Realm& realm = Realm::running();
    battle::Battle great;
    for (const Uid lord : lordsOfSize(realm, 100, 50)) {
        battle::Force force = musterDefence(realm, lord);
        force.troops.clear();
        for (const ItemId armyClass : {400, 500, 600, 700})
            for (const ItemId level : {9, 10, 11, 12}) force.troops[armyClass + level] = 20'000;
        (great.attackers.size() < 25 ? great.attackers : great.defenders).push_back(force);
    }
    for (auto _ : state) benchmark::DoNotOptimize(battle::decide(great));
}
BENCHMARK(decideGreatBattle)->Unit(benchmark::kMillisecond);

/// One of those armies is mustered.
static void musterGreatLord(benchmark::State& state) {
    TestClient client;
    const Uid lord = lordsOfSize(Realm::running(), 100, 1).front();
    for (auto _ : state) benchmark::DoNotOptimize(musterDefence(Realm::running(), lord));
}
BENCHMARK(musterGreatLord)->Unit(benchmark::kMicrosecond);

/// One effect of the player, from all sources.
static void askEffect(benchmark::State& state) {
    TestClient client;
    for (auto _ : state) benchmark::DoNotOptimize(ownEffect(gBuffEffect::TROOP_ATTACK_BOOST));
}
BENCHMARK(askEffect)->Unit(benchmark::kMicrosecond);

static Leaderboard rankingOf5000(Realm& realm) {
    const Leaderboard board = Ranking{"bench"}.running(realm);
    std::vector<Leaderboard::Entry> entries;
    for (int64_t who = 1; who <= 5000; ++who) entries.push_back({who, 10 * (5000 - who)});
    realm.perform("fill", [&](Realm&) { return board.fill(realm, entries), ErrCode{0}; });
    return board;
}

/// The last page of a ranking of 5,000, with the own place at its end. At most 0.1 ms.
static void readRankingPage(benchmark::State& state) {
    TestClient client;
    const Leaderboard board = rankingOf5000(Realm::running());
    for (auto _ : state) {
        benchmark::DoNotOptimize(board.page(Realm::running(), 4981, 20));
        benchmark::DoNotOptimize(board.find(Realm::running(), 5000));
    }
}
BENCHMARK(readRankingPage)->Unit(benchmark::kMillisecond);

/// A request that gives points in it, with its saving. At most 1 ms.
static void scoreInRanking(benchmark::State& state) {
    TestClient client;
    const Leaderboard board = rankingOf5000(Realm::running());
    for (auto _ : state)
        Realm::running().perform("score", [&](Realm& realm) { return board.add(realm, realm.roll(1, 5000), 1000), ErrCode{0}; });
}
BENCHMARK(scoreInRanking)->Unit(benchmark::kMillisecond);
