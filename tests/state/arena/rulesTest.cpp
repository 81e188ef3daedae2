#include "base/constants/activityDef.h"
#include "base/constants/arenaDef.h"
#include "base/constants/gameIDDef.h"
#include "state/activities/timetable.h"
#include "state/arena/arenaCtrl.h"
#include "state/arena/arenaltCtrl.h"
#include "state/arena/fighters.h"
#include "state/heroes/heroes.h"
#include "state/ruleBook.h"
#include "state/worldMap/marches/limits.h"

TEST_F(RuleBook, OfTheArena) {
    constexpr int local = gArenaBattleType::ARENA_LOCAL, global = gArenaBattleType::AREAN_GLOBAL;
    for (const char* cheat : {"city 16", "army", "troops 401 100000", "tutorials", "arenaJoin"})
        client->command(std::string("cheat ") + cheat);
    client->realm().give(gIDDef::GOLD, 20'000);
    const Uid me = Realm::running().uid();
    auto& arena = VeskDGetCtrl<arenaCtrl>();
    also["Challenges"] = [&] { return arenaRules::challengesLeft(Realm::seen(), me, local); };
    const auto times = [](int count, std::function<void()> ask) {
        return [=] {
            for (int i = 0; i < count; ++i) ask();
        };
    };
    std::string threeWeeks = "arenaRank 1";
    for (int day = 0; day < 21; ++day) threeWeeks += "; arenaReward";
    const HeroList heroes = bestHeroesOf(Realm::seen(), me);
    const int64_t most = marchCapacityOf(Realm::seen(), me, heroes, {});
    const auto defend = [&](int64_t soldiers, int64_t kind = 401) {
        return [&, soldiers, kind] { arena.req2setMyArmy(local, {{kind, soldiers}}, heroes, {}); };
    };
    const auto fight = [&](int section, bool atItsRank = true) {
        return [&, section, atItsRank] {
            const ArenaPlayer weakest = arenaRules::opponentsOf(Realm::seen(), me, local).back();
            ArenaChallenge wish{.heroMergeList = heroes};
            wish.uid = weakest.uid, wish.rank = weakest.rank + !atItsRank, wish.battleType = local, wish.blockID = section;
            wish.dispatchArmyList = {{401, 100}};
            arena.reqChallengePlayer(wish);
        };
    };
    check({
        {"a further challenge",
         "arenaChallenges 0",
         [&] { arena.req2buyCounts(local); },
         {"+1 Challenges, -20 Gold; after 1: That can't be done now.", "19 Gold: You don't have enough gold.",
          "arenaChallenges 1: That can't be done now.", "city 20: That can't be done now."},
         "arenaChallenges 1; city 20"},
        {"two of them, each when none is left",
         "",
         times(2,
               [&] {
                   client->command("cheat arenaChallenges 0");
                   arena.req2buyCounts(local);
               }),
         {"-4 Challenges, -50 Gold ... -800 Gold", "49 Gold: You don't have enough gold."}},
        {"two draws of blessings",
         "",
         times(2, [&] { arena.reqRefreshBuff(local); }),
         {"-10 Gold ... -300 Gold", "9 Gold: You don't have enough gold.", "city 15: Raise your castle's level first.",
          "building 121 15: That can't be done now."},
         "city 15; building 121 15"},
        {"ten draws",
         "",
         times(10, [&] { arena.reqRefreshBuff(local); }),
         {"-610 Gold ... -1500 Gold; after 14: You don't have enough gold.", "609 Gold: You don't have enough gold.",
          "clock 86400: -610 Gold"},
         "clock 86400"},
        {"ten draws in the global arena",
         "",
         times(10, [&] { arena.reqRefreshBuff(global); }),
         {"-1040 Gold ... -2500 Gold; after 8: You don't have enough gold.", "1039 Gold: You don't have enough gold.",
          "arenaLock yes: This event isn't open now."},
         "arenaLock yes"},
        {"the full defence", "", defend(most), {"free", "city 15: Raise your castle's level first."}, "city 15"},
        {"one more", "", defend(most + 1), {"That can't be done now."}},
        {"more than he has", "", defend(90'000'000), {"That can't be done now."}},
        {"nobody", "", defend(0), {"That can't be done now."}},
        {"the only one of a kind", "troops 402 1", defend(1, 402), {"free"}},
        {"two, where there is one", "troops 402 1", defend(2, 402), {"That can't be done now."}},
        {"the first one's reward",
         "arenaRank 1; arenaReward",
         [&] { arena.req2gainReward(local); },
         {"+100 Arena Vouchers, +4 100 Gold, +5 Lord's Scroll, +3 100 VIP Points, +6 Speed-up: 15 minutes; after 1: That can't be done "
          "now."}},
        {"the fourth one's",
         "arenaRank 4; arenaReward",
         [&] { arena.req2gainReward(local); },
         {"+60 Arena Vouchers, +2 100 Gold, +2 100 VIP Points, +4 Speed-up: 15 minutes; after 1: That can't be done now."}},
        {"three weeks' rewards",
         threeWeeks,
         [&] { arena.req2gainReward(local); },
         {"+2000 Arena Vouchers, +80 100 Gold, +100 Lord's Scroll, +60 100 VIP Points, +120 Speed-up: 15 minutes; after 1: That can't be "
          "done now."}},
        {"two days' rewards",
         "arenaRank 10; arenaReward; arenaRank 11; arenaReward",
         [&] { arena.req2gainReward(local); },
         {"+105 Arena Vouchers, +4 100 Gold, +2 100 VIP Points, +7 Speed-up: 15 minutes; after 1: That can't be done now."}},
        {"a fight against who has moved",
         "",
         fight(1, false),
         {"The arena's ranks have changed.", "arenaChallenges 0: You have no challenges left today."},
         "arenaChallenges 0"},
        {"a fight in another section", "", fight(2), {"The arena's ranks have changed."}},
        {"a report that is gone", "", [&] { arena.req4detailReport(local, 1); }, {"That can't be done now."}},
        {"records of an arena that there isn't", "", [&] { arena.req4battleReport(3); }, {"That can't be done now."}},
        {"a fight without a defence",
         "",
         [&] {
             change([&](Realm& realm) { realm.of<ArenaFighter>(me).in(local).troops.clear(); });
             fight(1)();
         },
         {"You don't meet the requirements yet."}},
    });
    const auto hourOfReward = [&](int where) {
        return [&, where] {
            const int64_t left = arena.getRewardTime(where);
            return left ? (Realm::seen().now() + left) % span::day / span::hour : 0;
        };
    };
    const auto advantages = [](int where) {
        return [=] {
            int64_t sum = 0;
            for (const auto& advantage : arenaltCtrl::getRestraintList(where)) sum += advantage.Buffdigit;
            return sum;
        };
    };
    const auto bestOffered = [&] { return int64_t(arenaRules::opponentsOf(Realm::seen(), me, local).front().rank); };
    change([](Realm& realm) { timetable::bringTo(realm, globalArenaPhases, gActivityState::OPEN); });
    checkFigures({
        {"the hour of the next reward", hourOfReward(local), {{"", 21}, {"clock 43200", 21}, {"SET_ARENA_GLOBAL_TIME 3600", 21}}},
        {"that in the global arena", hourOfReward(global), {{"", 21}, {"SET_ARENA_GLOBAL_TIME 3600", 0}, {"arenaLock yes", 0}}},
        {"seconds until the global arena closes, or opens on Monday at 1:00",
         [&] { return arena.getGlobalQueueTimer().value_or(-1); },
         {{"", 417660}, {"SET_ARENA_GLOBAL_TIME 3600", 3600}, {"activity 9009611 close", 35599}}},
        {"the soldiers favoured in four weeks",
         [] { return arenaRules::favouredTypes(Realm::seen(), local).front(); },
         {{"", 3}, {"clock 604800", 4}, {"clock 1209600", 1}, {"clock 1814400", 2}}},
        {"those in the global arena", [] { return arenaRules::favouredTypes(Realm::seen(), global).front(); }, {{"", 1}}},
        {"by how much more kinds hurt whom they beat", advantages(local), {{"", 325}}},
        {"there", advantages(global), {{"", 505}}},
        {"the best rank that the second one may fight for", bestOffered, {{"arenaRank 2", 1}}},
    });
}
