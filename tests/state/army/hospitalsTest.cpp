#include "state/army/hospitals.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/mapDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/radianceWarDef.h"
#include "base/constants/wholeDefine.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/army/resurrectionCtrl.h"
#include "state/battle/fights.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/queues/queues.h"
#include "state/worldMap/marches/marchReports.h"
#include "state/worldMap/marches/raids.h"

namespace {
struct Hospitals : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid me = realm.uid();
    armyCtrl& army = VeskDGetCtrl<armyCtrl>();
    static constexpr ItemId veterans = 408, recruits = 401;

    Hospitals() {
        client.command("cheat city 20");
        client.command("cheat army 10");
        client.command("give 1001 100000");
    }
    int64_t healthy(ItemId id) { return troopsOf(realm, me)[id]; }
    int64_t soldiers() {
        int64_t sum = 0;
        for (const auto& [id, count] : troopsOf(realm, me)) sum += count;
        return sum;
    }
};

/// Wars by the cheat's name, their hospital and its queue.
struct War {
    const char* name;
    int hospital;
    int64_t queue;
};
const War wars[] = {{"pyramid", gKingdomClassType::pyramid, gQueueTypeDef::war_hospital_queue},
                    {"remains", gKingdomClassType::remains, gQueueTypeDef::war_hospital_queue},
                    {"trial", gKingdomClassType::newTrial, gQueueTypeDef::war_hospital_queue},
                    {"radiance", gKingdomClassType::radiance, gQueueTypeDef::radiance_war_hostpital_queue},
                    {"atlantis", gKingdomClassType::atlantis, gQueueTypeDef::atlantis_war_hostpital_queue},
                    {"nebula", gKingdomClassType::nebula, gQueueTypeDef::nebula_war_hostpital_queue}};
}  // namespace

TEST_F(Hospitals, EachWarHasItsOwnWithoutLimitAndItsWoundedComeHomeHealed) {
    realm.player<Queues>().start(gQueueTypeDef::hostpital_queue, span::day, {.bid = BUILDID::HOSTPITAL});  // the city's works, too
    client.command("cheat wound 7 401");
    for (const War& war : wars) {
        client.command(std::string("cheat mapMode ") + war.name);
        ASSERT_EQ(hospitalOf(realm, me), war.hospital) << war.name;
        const int64_t before = healthy(veterans), all = army.getTotalArmyCount();
        realm.perform("wound", [&](Realm&) { return admitWounded(realm, me, {{veterans, 5'000'000}}), ErrCode{0}; });
        EXPECT_EQ(army.getWoundedArmy(), (Army::Counts{{veterans, 5'000'000}})) << war.name;
        army.cureWoundedArmyReq({{veterans, 1000}}, OPERATE_MODE::NORMAL);
        client.frames(2);
        EXPECT_TRUE(realm.player<Queues>().find(war.queue)) << war.name;
        EXPECT_EQ(buildDescribeRead::getQueueType(BUILDID::HOSTPITAL), war.queue) << war.name;
        EXPECT_EQ(army.getTotalArmyCount(), all + 5'000'000) << war.name;
        realm.perform("fight", [&](Realm&) {
            reportMarch(realm, me, {.ending = MarchEnding::Defeat, .losses = {.wounded = 7}});
            return reportRaid(realm, me, {.losses = {.wounded = 7}}), ErrCode{0};
        });
        client.command("cheat mapMode home");
        EXPECT_EQ(healthy(veterans), before + 5'000'000) << war.name;
        EXPECT_FALSE(realm.player<Queues>().find(war.queue)) << war.name;
        EXPECT_FALSE(unreadMarchNews() || realm.has<CityRaids>(me)) << "nobody is wounded any more";
        EXPECT_EQ(army.getWoundedArmy(), (Army::Counts{{recruits, 7}})) << "those of the city stay in the city";
        EXPECT_TRUE(realm.player<Queues>().find(gQueueTypeDef::hostpital_queue)) << war.name;
        realm.perform("reset", [&](Realm&) { return changeTroops(realm, me, {{veterans, -5'000'000}}), ErrCode{0}; });
    }
}

TEST_F(Hospitals, ThePyramidWarsRestsAfterAQuickHealingAndTheRadianceWarTakesStones) {
    client.command("cheat mapMode pyramid");
    client.command("cheat wound 100 408");
    army.cureWoundedArmyReq({{veterans, 50}}, OPERATE_MODE::IMMEDIATELY);
    client.frames(2);
    EXPECT_GT(army.getHostpitalPyramidWarCDQueueTime(), 0);
    army.cureWoundedArmyReq({{veterans, 50}}, OPERATE_MODE::IMMEDIATELY);
    client.frames(2);
    EXPECT_EQ(army.getWoundedArmy().at(veterans), 50) << "the doctors rest";

    client.command("cheat mapMode radiance");
    client.command("cheat wound 100 408");
    const int64_t gold = client.realm().count(gIDDef::GOLD);
    army.cureWoundedArmyReq({{veterans, 100}}, OPERATE_MODE::IMMEDIATELY);
    client.frames(2);
    EXPECT_EQ(army.getWoundedArmy().at(veterans), 100) << "without stones";
    client.realm().give(radianceWarDef::RADIANCE_QUARRY, 500);
    army.cureWoundedArmyReq({{veterans, 100}}, OPERATE_MODE::IMMEDIATELY);
    client.frames(2);
    EXPECT_TRUE(army.getWoundedArmy().empty());
    EXPECT_LT(client.realm().count(radianceWarDef::RADIANCE_QUARRY), 500);
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), gold);
}

TEST_F(Hospitals, HealingTheStrongestAtOnceTakesThemFromATreatmentToo) {
    client.command("cheat mapMode atlantis");
    client.command("cheat wound 4000 408");
    client.command("cheat wound 100 401");
    army.cureWoundedArmyReq({{veterans, 4000}}, OPERATE_MODE::NORMAL);
    client.frames(2);
    const auto treatment = [&] { return realm.player<Queues>().find(gQueueTypeDef::atlantis_war_hostpital_queue); };
    ASSERT_TRUE(treatment());
    const int64_t before = healthy(veterans), recruitsBefore = healthy(recruits), seconds = treatment()->remaining();
    bool wereAny = true;
    const auto heal = [&] { realm.perform("heal", [&](Realm&) { return wereAny = healStrongest(realm, 3000), ErrCode{0}; }); };
    heal();
    EXPECT_EQ(healthy(veterans), before + 3000);
    EXPECT_EQ(healthy(recruits), recruitsBefore);
    EXPECT_EQ(treatment()->data.army, (Army::Counts{{veterans, 1000}}));
    EXPECT_NEAR(double(treatment()->remaining()), double(seconds) / 4, 2);
    heal();
    EXPECT_EQ(healthy(veterans), before + 4000);
    EXPECT_EQ(healthy(recruits), recruitsBefore + 100);
    EXPECT_FALSE(treatment());
    EXPECT_TRUE(wereAny);
    heal();
    EXPECT_FALSE(wereAny);
}

TEST_F(Hospitals, WhatIsWonInAWarSpeedsItsHospitalWhileItLasts) {
    for (const auto& [war, boost] : {std::pair{"remains", "remainsBoost me"}, std::pair{"atlantis", "atlantisBoost team"}}) {
        client.command(std::string("cheat mapMode ") + war);
        client.command("cheat wound 100 408");
        const double before = armyLogic::getArmyCureTime(veterans);
        client.open("hospitalView");
        client.tap("Button_Allselect");
        client.command(fmt::format("cheat {} {} 1000 60", boost, int{gBuffEffect::TROOP_ATTACK_BOOST}));
        client.frames(3);
        EXPECT_NE(client.text("Text_healTime"), "00:00:00") << war << ": nobody heals faster by that";
        client.command(fmt::format("cheat {} {} 1000 60", boost, int{gBuffEffect::CURE_SOLDIER_SPEED_BOOST}));
        client.frames(3);
        EXPECT_EQ(client.text("Text_healTime"), "00:00:00") << war << ": the choice is made anew";
        EXPECT_LT(armyLogic::getArmyCureTime(veterans), before * 0.7) << war;
        client.command("clock 61");
        client.frames(3);
        EXPECT_DOUBLE_EQ(armyLogic::getArmyCureTime(veterans), before) << war;
        client.command("back");
    }
}

TEST_F(Hospitals, NobodyIsRevivedTwiceAndTheQuickRevivalCountsOnlyWhoWaits) {
    revivalCtrl &tree = VeskDGetCtrl<resurrectionCtrl>(), &springs = VeskDGetCtrl<lifeWaterCtrl>();
    const int64_t before = soldiers();
    client.command("cheat kill 100");
    const int64_t dead = before - soldiers();
    EXPECT_EQ(tree.getTotalArmy(), dead);
    client.command("cheat revival tree");
    client.command("cheat revival springs");
    client.realm().give(treeItem, 500);
    client.realm().give(springsItem, 500);
    for (int turn = 0; turn < 200 && tree.getUnResurrectionArmyCount() + springs.getUnResurrectionArmyCount(); ++turn) {
        revivalCtrl& event = turn % 2 ? springs : static_cast<revivalCtrl&>(tree);
        const auto quick = event.getQuickResurrectionInfo();
        EXPECT_LE(quick.resurrectionCount, event.getUnResurrectionArmyCount());
        turn % 3 ? event.reqResurrection() : event.reqQuickResurrection();
        client.frames(2);
    }
    EXPECT_EQ(soldiers(), before);
}

TEST_F(Hospitals, ABloodyBattleOpensTheSpringsForADayAndTheTreeOpensAtTheWeeksEnd) {
    auto& springs = VeskDGetCtrl<lifeWaterCtrl>();
    auto& tree = VeskDGetCtrl<resurrectionCtrl>();
    const int64_t all = soldiers();
    realm.perform("slaughter", [&](Realm&) {
        const battle::Force mine{.owner = me, .troops = troopsOf(realm, me)};  // no bed for anyone
        const auto result = fight(realm, {"testSlaughter"}, {.attackers = {mine}, .defenders = {{.troops = {{413, 50 * all}}}}});
        sufferAtHome(realm, result.attackers.front());
        return ErrCode{0};
    });
    EXPECT_EQ(springs.getResurrectionState(), 2);
    EXPECT_EQ(springs.getUnResurrectionArmyCount(), all - soldiers());
    realm.moveClock(span::day + 1);
    client.frames(3);
    EXPECT_EQ(springs.getResurrectionState(), 1);
    EXPECT_EQ(springs.getTotalArmy(), 0);

    const int64_t weekend = nextTurn(Period::Week, realm.now()) - 2 * span::day;
    if (weekend > realm.now()) {
        EXPECT_EQ(tree.getResurrectionState(), 1);
        realm.moveClock(weekend - realm.now() + 1);
        client.frames(3);
    }
    EXPECT_EQ(tree.getResurrectionState(), 2);
    EXPECT_LE(tree.getOpenLefttime(), 2 * span::day);
    realm.moveClock(2 * span::day);
    client.frames(3);
    EXPECT_EQ(tree.getResurrectionState(), 1);
    EXPECT_EQ(tree.getTotalArmy(), 0) << "a new week";
}
