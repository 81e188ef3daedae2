/*
 * Checks how an attack turns into entries on two enemy lists, the player's own and his alliance's,
 * and how those entries age, pay out and vanish. The fixture sets up a city, an army and an
 * alliance by commands. The tests then pick a stranger, stage fights through attack and read the
 * lists back, mostly with entryOf. Fights go straight to the battle code, with no march before
 * them.
 */
#include "state/alliance/enemies/enemies.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "state/battle/fights.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/lords.h"

namespace {
struct Enemies : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid player = realm.uid();

    Enemies() {
        client.command("cheat city 16");
        client.command("cheat army");
        client.command("cheat alliance OAS 2");
    }
    // Gives the first simulated lord outside the player's alliance whose castle is high enough, or
    // 0 if there is none.
    Uid stranger(int leastCastle = 20) const {
        for (const Uid lord : lordsOf(realm))
            if (!areAllies(realm, lord, player) && isSimulated(lord) && castleLevelOf(realm, lord) >= leastCastle) return lord;
        return 0;
    }
    /// Gives what the defender lost.
    int64_t attack(Uid attacker, Uid defender) {
        // Filled from within the callback, whose own return value is just the 0 it gives to
        // perform.
        int64_t lost = 0;
        realm.perform("test", [&](Realm& realm) {
            const auto result = fight(realm, {"city", defender},
                                      {.attackers = {musterForce(realm, attacker, troopsOf(realm, attacker))},
                                       .defenders = {musterDefence(realm, defender)},
                                       .stock = {{gIDDef::FOOD, 5000}}});
            lost = result.of(defender).powerLost;
            return 0;
        });
        return lost;
    }
    // Reads the list afresh on each call, so a test has to call it again to see a change.
    std::optional<CounterEnemy> entryOf(Uid enemy, bool isOwn) const {
        for (const CounterEnemy& each : isOwn ? enemiesOf(realm, player) : enemiesOfAlliance(realm, player))
            if (each.uid == enemy) return each;
        return {};
    }
};
}  // namespace

TEST_F(Enemies, AnAttackEntersBothListsWithItsRealLosses) {
    const Uid foe = stranger();
    const int64_t lost = attack(foe, player);
    ASSERT_GT(lost, 0);
    const auto own = entryOf(foe, true), listed = entryOf(foe, false);
    ASSERT_TRUE(own && listed);
    EXPECT_EQ(own->losePower, lost);
    EXPECT_EQ(own->attackTimes, 1);
    // Whole thousands lost are added to the one attack: a loss of 2500 gives 1 + 2 = 3.
    EXPECT_EQ(own->hostile, 1 + lost / 1000);
    EXPECT_EQ(listed->attackList.front().uid, player);
    EXPECT_EQ(listed->targetPower, 500 + lost);
    EXPECT_FALSE(isEnemySeen(realm, player, foe));
    // The two steps stop one second short of the limit and then one past it; only the alliance's
    // list drops the entry.
    client.command("clock " + std::to_string(enemyIsListedFor - 1));
    EXPECT_TRUE(entryOf(foe, false)) << "older ones have gone";
    client.command("clock 2");
    EXPECT_FALSE(entryOf(foe, false));
    EXPECT_TRUE(entryOf(foe, true));
}

TEST_F(Enemies, WhoAttacksHimInABattleIsNoneAtHome) {
    const Uid foe = stranger();
    client.command("cheat mapMode atlantis");
    EXPECT_GT(attack(foe, player), 0);
    EXPECT_FALSE(entryOf(foe, true) || entryOf(foe, false));
}

TEST_F(Enemies, StrikingBackFillsTheTargetWhichPaysOnce) {
    const Uid foe = stranger();
    attack(foe, player);
    client.command("cheat army 5");
    const int64_t honour = ownCount(gIDDef::ALLIANCE_HONOR);
    const int64_t taken = attack(player, foe);
    ASSERT_GT(taken, 0);
    EXPECT_EQ(entryOf(foe, false)->completedPower, std::min(taken, entryOf(foe, false)->targetPower));
    // With a target of 2500 and 900 taken, 1600 are left: 1599 more pay nothing, the last one
    // pays, and the surplus after it pays nothing again.
    const int64_t left = entryOf(foe, false)->targetPower - taken;
    ASSERT_GT(left, 1);
    client.command("cheat counterPower " + std::to_string(left - 1));
    EXPECT_EQ(ownCount(gIDDef::ALLIANCE_HONOR), honour);
    client.command("cheat counterPower 1");
    const int64_t paid = ownCount(gIDDef::ALLIANCE_HONOR);
    EXPECT_GT(paid, honour);
    client.command("cheat counterPower 1000000000");
    EXPECT_EQ(ownCount(gIDDef::ALLIANCE_HONOR), paid);
}

TEST_F(Enemies, ACallForHelpIsAnsweredOnceADay) {
    const Uid foe = stranger(8);
    attack(foe, player);
    // A set keeps equal figures once, so a size of 1 means that the second call added nothing,
    // though both calls return 0.
    std::set<int64_t> answers;
    for (int call = 0; call < 2; ++call) {
        EXPECT_EQ(realm.perform("test", [&](Realm&) { return callAgainstEnemy(realm, player, foe); }), 0);
        client.command("clock 300");
        answers.insert(realm.read<OwnEnemies>(player).enemies.at(foe).avenged);
    }
    EXPECT_EQ(answers.size(), 1);
    EXPECT_GT(*answers.begin(), 0);
}

TEST_F(Enemies, WhoeverJoinsTheAllianceIsNoEnemyAnyMore) {
    const Uid foe = stranger();
    attack(foe, player);
    ASSERT_TRUE(entryOf(foe, true) && entryOf(foe, false));
    // The comma operator gives the callback its 0, whatever addMember returns.
    realm.perform("test", [&](Realm& realm) { return addMember(realm, allianceIdOf(realm, player), foe), 0; });
    EXPECT_FALSE(entryOf(foe, true) || entryOf(foe, false));
}
