/*
 * Sets the city wall on fire through cheats or a staged defeat, moves the realm's clock and reads
 * back from the client's controller how much defence is gone. After a move of the clock or a
 * request through a controller, the tests run client frames before they compare.
 */
#include "state/city/walls.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "state/army/armyCtrl.h"
#include "state/battle/fights.h"
#include "state/city/wallsCtrl.h"
#include "state/heroes/heroes.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/periods.h"

namespace {
struct CityWall : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid me = realm.uid();
    wallsCtrl& wall = VeskDGetCtrl<wallsCtrl>();

    CityWall() {
        client.command("cheat city 16");
        client.command("give 1001 1000");
    }
    void pass(int64_t seconds) {
        realm.moveClock(seconds);
        client.frames(3);
    }
    int64_t lost() { return wall.getMaxDefence() - wall.getCurDefence(); }
};
}  // namespace

TEST_F(CityWall, BurnsAfterALostDefenceAndLosesAPointEvery18Seconds) {
    const auto loseDefence = [&] {
        realm.perform("storm", [&](Realm&) {
            // A million attackers are sent against whatever the city musters. The lambda returns
            // zero whatever the outcome, so the burning time checked afterwards is what shows the
            // defeat.
            fight(realm, {"city", me}, {.attackers = {{.troops = {{413, 1'000'000}}}}, .defenders = {musterDefence(realm, me)}});
            return ErrCode{0};
        });
    };
    loseDefence();
    EXPECT_EQ(wall.getBurningTime(), 30 * span::minute);
    pass(180);
    EXPECT_EQ(lost(), 10);
    loseDefence();
    // A second defeat adds to the time left: 1800 - 180 + 1800 = 3420 seconds.
    EXPECT_EQ(wall.getBurningTime(), 60 * span::minute - 180);
    pass(2 * span::hour);
    EXPECT_EQ(lost(), 60 * span::minute / 18) << "the fire has burnt out";

    wall.addDefence();
    client.frames(2);
    EXPECT_EQ(lost(), 120);
    wall.addDefence();
    client.frames(2);
    EXPECT_EQ(lost(), 120) << "only after half an hour";
    pass(30 * span::minute + 1);
    wall.addDefence();
    client.frames(2);
    // A repair that takes effect gives back 80 points: 200 to 120 before, 120 to 40 here.
    EXPECT_EQ(lost(), 40);
    const int64_t gold = client.realm().count(gIDDef::GOLD);
    client.command("cheat wallFire");
    pass(180);
    wall.wallsFire();
    client.frames(2);
    EXPECT_EQ(wall.getBurningTime(), 0);
    EXPECT_EQ(lost(), 50) << "what has burnt stays burnt";
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), gold - WALL_PUT_OUT_FIRE_GOLD);
}

TEST_F(CityWall, WhatHasBurntAtHomeCountsAsAtHomeAlsoInABattle) {
    client.command("cheat wallFire");
    pass(180);
    client.command("cheat mapMode pyramid");
    // Still 180 / 18 = 10. At the pyramid's rate, a point every 5 seconds, it would be 36.
    EXPECT_EQ(lost(), 10);
    pass(50);
    EXPECT_EQ(lost(), 20) << "the fire takes more there";
    client.command("cheat mapMode home");
    EXPECT_EQ(lost(), 20);
}

TEST_F(CityWall, FallsAtNothingAndTheCityHasToMove) {
    const CityPlace before = cityPlaceOf(realm, me);
    client.command("cheat wallDefence 5");
    client.command("cheat wallFire");
    // 85 / 18 gives 4 whole points, so 1 of 5 remains; ten seconds later 95 / 18 gives 5 and the
    // wall is down.
    pass(85);
    EXPECT_EQ(wall.getCurDefence(), 1);
    EXPECT_EQ(cityPlaceOf(realm, me), before);
    pass(10);
    EXPECT_EQ(wall.getCurDefence(), wall.getMaxDefence());
    EXPECT_EQ(wall.getBurningTime(), 0);
    EXPECT_NE(cityPlaceOf(realm, me), before);
}

TEST_F(CityWall, ASavedLineUpBecomesTheActiveOneAndFights) {
    HeroList best = bestHeroesOf(realm, me);
    ASSERT_FALSE(best.empty());
    best.resize(1);
    VeskDGetCtrl<armyCtrl>().setDefendCompileInfo(3, {}, best);
    client.frames(2);
    EXPECT_EQ(VeskDGetCtrl<armyCtrl>().getActiveDefCompile(), 3);
    // The muster is taken from the realm, so this looks beyond what the controller reports.
    EXPECT_EQ(musterDefence(realm, me).heroes.at(0).heroID, best.front().heroID);
}
