#include "state/battle/fights.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "base/constants/gameIDDef.h"
#include "state/army/armyCtrl.h"
#include "state/army/hospitals.h"
#include "state/heroes/heroes.h"
#include "state/items/possessions.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"

namespace {
int heard = 0;
const FightListener listener([](Realm&, const Fought& fought) { heard += fought.occasion.kind == "testRaid"; });
const FightBonus ambush([](const Realm&, Occasion occasion, battle::Battle& battle) {
    if (occasion.kind == "testAmbush") battle.attackers.front().effects[gBuffEffect::TROOP_ATTACK_BOOST] += 500;
});

struct Fights : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid me = realm.uid();
    Fights() { client.command("cheat city 20"); }
};
}  // namespace

TEST_F(Fights, ARaidOnALordLeavesItsTracesOnBoth) {
    const Uid victim = lordsOfSize(realm, 12, 1).front();
    const int64_t garrison = battle::countOf(troopsOf(realm, victim)), home = battle::countOf(troopsOf(realm, me));
    const int64_t food = client.realm().count(gIDDef::FOOD), room = hospitalRoomOf(realm, me);
    battle::Result result;
    heard = 0;
    realm.perform("raid", [&](Realm&) {
        result = fight(realm, {"testRaid"},
                       {.attackers = {musterForce(realm, me, {{408, 2 * garrison}}, bestHeroesOf(realm, me))},
                        .defenders = {musterDefence(realm, victim)},
                        .stock = {{gIDDef::FOOD, 500}}});
        sufferAtHome(realm, result.defenders.front());
        bringHome(realm, result.attackers.front());
        return ErrCode{0};
    });
    const battle::Outcome mine = result.of(me);
    ASSERT_TRUE(result.attackersWon);
    EXPECT_EQ(heard, 1);
    EXPECT_EQ(battle::countOf(troopsOf(realm, victim)), garrison - mine.killed);
    EXPECT_EQ(battle::countOf(troopsOf(realm, me)), home + battle::countOf(mine.survivors));
    EXPECT_GT(battle::countOf(mine.wounded), 0);
    EXPECT_EQ(hospitalRoomOf(realm, me), room - battle::countOf(mine.wounded));
    EXPECT_EQ(client.realm().count(gIDDef::FOOD), food + 500);
    EXPECT_EQ(deedCount(realm, me, gDeed::KILL), mine.killed);
}

TEST_F(Fights, ABonusCountsOnItsOccasionOnly) {
    const battle::Battle even{.attackers = {{.troops = {{401, 100}}}}, .defenders = {{.troops = {{401, 100}}}}};
    realm.perform("fights", [&](Realm&) {
        EXPECT_TRUE(fight(realm, {"testAmbush"}, even).attackersWon);
        EXPECT_FALSE(fight(realm, {"testRaid"}, even).attackersWon);
        return ErrCode{0};
    });
}

/// Meanwhile he has stopped a healing, or his alliance has lost a stronghold with its beds.
TEST_F(Fights, WhoeverWasCarriedFromTheBattleLivesThoughTheHospitalIsFullerByNow) {
    const int64_t room = hospitalRoomOf(realm, me);
    realm.perform("home", [&](Realm&) {
        addWounded(realm, me, 0, {{401, room}});
        admitWounded(realm, me, {{408, 100}});
        return ErrCode{0};
    });
    EXPECT_EQ(VeskDGetCtrl<armyCtrl>().getWoundedArmy(), (battle::Troops{{401, room}, {408, 100}}));
}

TEST_F(Fights, InAWarNobodyWithABedDies) {
    const auto dead = [&] {
        return battle::countOf(battle::decide({.attackers = {musterForce(realm, me, {{408, 10'000}})},
                                               .defenders = {{.troops = {{401, 100}}, .hospitalRoom = 100}}})
                                   .defenders.front()
                                   .dead);
    };
    client.command("cheat mapMode remains");
    client.command(fmt::format("cheat remainsBoost me {} 500 600", gBuffEffect::MASSACRE));
    EXPECT_EQ(dead(), 0);
}

TEST_F(Fights, ASimulatedLordBringsHisOwnResearchAndHeroes) {
    const Uid great = lordsOfSize(realm, 100, 1).front();
    const battle::Force force = musterDefence(realm, great);
    EXPECT_EQ(force.heroes.size(), 5u);
    EXPECT_GT(effectOf(realm, great, gBuffEffect::TROOP_ATTACK_BOOST, gBuffSource::TECHNOLOGY), 0);
    EXPECT_EQ(effectOf(realm, me, gBuffEffect::TROOP_ATTACK_BOOST, gBuffSource::TECHNOLOGY), 0);
    EXPECT_NE(force.effects, effectsOf(realm, great));
}

TEST_F(Fights, TheTowerShootsForItsOwnCity) {
    const battle::Battle storm{.attackers = {{.troops = {{401, 130}}}}, .defenders = {{.troops = {{401, 100}}}}};
    realm.perform("fights", [&](Realm&) {
        EXPECT_TRUE(fight(realm, {"testRaid", me}, storm).attackersWon);
        EXPECT_FALSE(fight(realm, {"city", me}, storm).attackersWon);
        return ErrCode{0};
    });
}
