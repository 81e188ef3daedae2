/*
 * Tests automatic hunting, which sends a troop preset after monsters again and again while the
 * clock moves on. The fixture starts a client, prepares a preset and a running hunting time, and
 * keeps a setup that tests change before they request it. A test then moves the clock or finishes
 * marches, lets some frames pass and looks at the marches, the stamina, the wounded and the setup
 * as the controller holds it. Most cases ask whether hunting goes on, waits or stops when stamina,
 * troops or beds run short.
 */
#include <gtest/gtest.h>

#include <ranges>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "base/constants/gameIDDef.h"
#include "state/army/army.h"
#include "state/army/hospitals.h"
#include "state/battle/battle.h"
#include "state/city/buffs.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/autokillCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/marches/prospects.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
struct AutoHunting : testing::Test {
    static constexpr ItemId smallDrink = 300401;
    static constexpr int attack = worldMapDefine::worldMapTipButtonType_gongji;
    // Members are built in this order: the client first, then the realm it runs, then the tutorial
    // step, and the lord's id last. Keep it when adding fields that depend on one another.
    TestClient client;
    Realm& realm = Realm::running();
    // Kept as a field and asserted in SetUp, because a fatal assertion can't be used while the
    // members are being built.
    const bool started = play::leadTo("member").ok;
    const Uid me = realm.uid();
    AutoHunt setup{.autoState = true, .compileIndex = 1, .minLevel = 1, .maxLevel = 5, .userQueueNum = 1};

    void SetUp() override {
        ASSERT_TRUE(started);
        realm.perform("test", [&](Realm&) {
            const TroopCounts army = troopsOf(realm, me);
            // A quarter of his first kind of soldier. The setup's compileIndex of 1 selects this
            // preset, and the buff below is the hunting time without which a request is refused.
            realm.player<Army>().presets[1].troops = {{army.begin()->first, army.begin()->second / 4}};
            startBuff(realm, buffFrom(huntingTimeBuff, gBuffSource::CITY));
            return 0;
        });
    }
    // Sets the count rather than adding to it: the difference is gained, and it is negative when
    // he holds more. With 30 in hand, a count of 20 takes 10 away.
    void give(ItemId id, int64_t count) {
        realm.perform("test", [&](Realm&) { return gain(realm, me, {{id, count - countOf(realm, me, id)}}), 0; });
    }
    /// How many of his marches are out to hunt.
    int64_t hunters() const {
        return std::ranges::count_if(marchesOf(realm, me),
                                     [](const MarchRecord* march) { return march->goal.type == gMapObjTypeDef::mapObjTypeNpc; });
    }
    // Returns the setup as the controller holds it a few frames later, so a refusal shows as
    // autoState false although true was asked for.
    AutoHunt request() {
        VeskDGetCtrl<autokillCtrl>().reqAutokillStart(setup);
        client.frames(3);
        return VeskDGetCtrl<autokillCtrl>().getSetData();
    }
};
}  // namespace

TEST_F(AutoHunting, UsesNoMoreStaminaItemsThanHeAllowed) {
    give(gIDDef::STAMINA, 20);
    give(smallDrink, 3);
    setup.autoUseItem = true;
    setup.itemList = {{smallDrink, 2}};
    ASSERT_TRUE(request().autoState);
    EXPECT_EQ(marchesOf(realm, me).size(), 1u);
    realm.moveClock(3600);
    client.frames(3);
    const AutoHunt after = VeskDGetCtrl<autokillCtrl>().getSetData();
    EXPECT_TRUE(after.autoState);
    // Both allowed drinks are used up and the third stays in his bag, yet hunting remains switched
    // on.
    EXPECT_EQ(after.itemList.at(smallDrink), 0);
    EXPECT_EQ(countOf(realm, me, smallDrink), 1);

    give(gIDDef::STAMINA, 50);
    setup.itemList = {{smallDrink, 1}};
    request();
    // With no drink left to take, the allowance of 1 must stay as it is: it counts what hunting
    // has used, not what has gone from the bag.
    for (const ItemId id : {ItemId(gIDDef::STAMINA), smallDrink}) give(id, 0);  // he has used them himself
    realm.moveClock(3600);
    client.frames(3);
    EXPECT_EQ(VeskDGetCtrl<autokillCtrl>().getSetData().itemList.at(smallDrink), 1);
}

/// Else the next tick in a box would allow the used items once more.
TEST_F(AutoHunting, AnOpenSetupShowsWhatIsLeftOfTheAllowedItems) {
    give(gIDDef::STAMINA, 5);
    give(smallDrink, 5);
    setup.autoUseItem = true;
    setup.itemList = {{smallDrink, 4}};
    ASSERT_TRUE(request().autoState);
    client.open("autokillSetView");
    realm.moveClock(300);
    client.frames(3);
    const int64_t left = VeskDGetCtrl<autokillCtrl>().getSetData().itemList.at(smallDrink);
    // Without a drink used by now, the text below would look right even if the open view didn't
    // follow.
    ASSERT_LT(left, 4);
    EXPECT_EQ(client.text("Node_item_content/Text_num"), std::to_string(left) + "/" + std::to_string(countOf(realm, me, smallDrink)));
}

/// It rests until some is back: no more than the time gives, however often it is spent.
TEST_F(AutoHunting, LivesOnTheStaminaThatReturns) {
    constexpr int64_t begin = 100, hours = 8, perHunt = 5;
    // Ten points an hour, raised by a boost counted in thousandths. Without a boost, 8 hours give
    // 80.
    const int64_t returned = hours * 10 * (1000 + effectOf(realm, me, gBuffEffect::STAMINA_RECOVER_SPEED_BOOST)) / 1000;
    give(gIDDef::STAMINA, begin);
    client.command("cheat monsterLevel 5");
    setup.maxLevel = 1;  // all give the same
    ASSERT_TRUE(request().autoState);
    const int64_t before = countOf(realm, me, gIDDef::EXP);
    realm.moveClock(hours * 3600);
    client.frames(3);
    const int64_t hunts = (countOf(realm, me, gIDDef::EXP) - before) / 80;  // what a monster of level 1 gives
    // The last hour's share may still be unspent. Without a boost, the hunts must have used more
    // than 100 + 70 stamina, while spent and left together can't exceed 100 + 80.
    EXPECT_GT(hunts * perHunt, begin + returned * (hours - 1) / hours);
    EXPECT_LE(hunts * perHunt + countOf(realm, me, gIDDef::STAMINA), begin + returned);
}

/// A preset often takes all soldiers of its kinds, so each hunt's wounded are missing in the next.
TEST_F(AutoHunting, GoesOnWithoutItsWounded) {
    client.command("cheat monsterLevel 17");
    give(gIDDef::STAMINA, 100);
    setup.minLevel = setup.maxLevel = 17;
    const auto hurt = [&] { return battle::countOf(realm.read<Army>(me).wounded); };
    realm.perform("test", [&](Realm&) {
        TroopCounts army = troopsOf(realm, me);
        // Keeps his first two kinds with all their soldiers, so none stay at home to replace the
        // wounded.
        army.erase(std::next(army.begin(), 2), army.end());
        return realm.player<Army>().presets[1].troops = army, 0;
    });
    ASSERT_TRUE(request().autoState);
    const int64_t before = countOf(realm, me, gIDDef::EXP);
    // Time for a first hunt. Its wounded and its experience are noted, so that the later checks
    // prove a further hunt with fewer soldiers.
    realm.moveClock(900);
    client.frames(3);
    const int64_t afterFirst = countOf(realm, me, gIDDef::EXP), hurtByFirst = hurt();
    ASSERT_GT(hurtByFirst, 0);
    EXPECT_TRUE(VeskDGetCtrl<autokillCtrl>().getSetData().autoState);
    realm.moveClock(3600);
    client.frames(3);
    EXPECT_GT(afterFirst, before);
    EXPECT_GT(countOf(realm, me, gIDDef::EXP), afterFirst);
    EXPECT_GT(hurt(), hurtByFirst);
}

TEST_F(AutoHunting, GoesOnWhileHalfOfThePresetIsLeft) {
    give(gIDDef::STAMINA, 100);
    const TroopCounts army = troopsOf(realm, me);
    const ItemId soldier = army.begin()->first, other = army.rbegin()->first;
    // The preset counts 100 soldiers, so 50 are just half of it and 49 are too few.
    for (const int64_t left : {50, 49}) {
        const auto keep = [&](const TroopCounts& kept) { realm.of<Army>(me).healthy = kept; };
        realm.perform("test", [&](Realm&) {
            const TroopCounts preset{{soldier, 99}, {other, 1}};
            return realm.player<Army>().presets[1].troops = preset, keep(preset), 0;
        });
        ASSERT_TRUE(request().autoState);
        client.command("cheat finishMarches mine");
        ASSERT_EQ(hunters(), 1);
        realm.perform("test", [&](Realm&) {
            // The march is still listed after its first stage, so its losses can be written into
            // it. Nobody is left at home, which makes these the only soldiers he has when it
            // returns.
            changeMarch(realm, marchesOf(realm, me).front()->id).troops = {{soldier, left}};
            return keep({}), 0;
        });
        client.command("cheat finishMarches mine");
        client.frames(3);
        EXPECT_EQ(hunters(), left == 50);
        // Switches hunting off and brings the marches home, so the second round starts without
        // any.
        setup.autoState = false, request(), setup.autoState = true;
        while (!marchesOf(realm, me).empty()) client.command("cheat finishMarches mine");
    }
}

TEST_F(AutoHunting, WaitsForTroopsThatAreOutForSomethingElse) {
    // Exactly one march, and with this purpose.
    const auto leads = [&](int purpose) { return marchesOf(realm, me).size() == 1 && marchesOf(realm, me).front()->purpose == purpose; };
    // At ten points an hour the 5 for a hunt need 1800 seconds, so a little more has them back.
    constexpr int64_t untilStaminaIsBack = 1900;
    // The preset takes all his troops, so a gathering march and a hunt can't be out together.
    realm.perform("test", [&](Realm&) { return realm.player<Army>().presets[1].troops = troopsOf(realm, me), 0; });
    give(gIDDef::STAMINA, 5);
    setup.maxLevel = 1;
    ASSERT_TRUE(request().autoState);
    while (!marchesOf(realm, me).empty()) client.command("cheat finishMarches mine");
    client.command("cheat marchTo me gather food");
    realm.moveClock(untilStaminaIsBack);
    client.frames(3);
    EXPECT_TRUE(VeskDGetCtrl<autokillCtrl>().getSetData().autoState);
    ASSERT_TRUE(leads(worldMapDefine::worldMapTipButtonType_caiji));
    // Finishes stage after stage of the gathering, three at most, until the troops are free and
    // the hunt sets out by itself.
    for (int stage = 0; stage < 3 && !leads(worldMapDefine::worldMapTipButtonType_gongji); ++stage) {
        client.command("cheat finishMarches mine");
        client.frames(3);
    }
    EXPECT_TRUE(leads(worldMapDefine::worldMapTipButtonType_gongji));
}

TEST_F(AutoHunting, LooksAroundAnewOnceHisCityHasMoved) {
    constexpr double farthest = 100;  // tiles
    give(gIDDef::STAMINA, 100);
    ASSERT_TRUE(request().autoState);
    client.command("cheat mapCity me 300 300");
    client.frames(3);
    ASSERT_EQ(hunters(), 1);
    // Measured from where the city stands now, so prey chosen around the old place would be too
    // far off.
    EXPECT_LT(distanceBetween(tileOf(realm, me), marchesOf(realm, me).front()->goal.getTilePoint()), farthest);
}

TEST_F(AutoHunting, PassesOverPreyThatWouldBeatIt) {
    client.command("cheat monsterLevel 25");
    give(gIDDef::STAMINA, 100);
    setup.maxLevel = 25;
    setup.attackMaxLev = true;
    ASSERT_TRUE(request().autoState);
    const int64_t before = countOf(realm, me, gIDDef::EXP);
    for (int hunt = 0; hunt < 10; ++hunt) {
        ASSERT_EQ(marchesOf(realm, me).size(), 1u);
        const MarchRecord& march = *marchesOf(realm, me).front();
        // Asks for the prospect of the same troops against the same goal before the clock moves,
        // while the march is still listed.
        EXPECT_TRUE(prospectOf(realm, me, {.purpose = march.purpose, .goal = march.goal.id, .troops = march.troops}).wins);
        // Jumps to the very end of the march's current stage. The next turn of the loop then
        // expects one march again.
        realm.moveClock(march.ends - realm.now());
        client.frames(3);
    }
    EXPECT_GT(countOf(realm, me, gIDDef::EXP), before);

    setup.autoState = false;
    request();
    setup.autoState = true;
    // With level 25 as the lowest too, there is no weaker prey to turn to, and the request itself
    // is refused.
    setup.minLevel = 25;
    EXPECT_FALSE(request().autoState);
}

TEST_F(AutoHunting, StopsBeforeTheFallenFindNoBed) {
    client.command("cheat monsterLevel 12");
    setup.minLevel = 8, setup.maxLevel = 12;
    realm.perform("test", [&](Realm&) {
        const ItemId soldier = realm.read<Army>(me).presets.at(1).troops.begin()->first;
        // Fills all beds with wounded, so any further loss would find none. The request has to be
        // refused with its message before a march leaves.
        return addWounded(realm, me, 0, {{soldier, bedsOf(realm, me).all()}}), 0;
    });
    EXPECT_FALSE(request().autoState);
    EXPECT_TRUE(client.sees("key:err_text_91135"));
    EXPECT_TRUE(marchesOf(realm, me).empty());
}

TEST_F(AutoHunting, WaitsForBedsThatARaidMayNeedAndGoesOnOnceThatIsRecalled) {
    client.command("cheat monsterLevel 12");
    setup.minLevel = 8, setup.maxLevel = 12;
    give(gIDDef::STAMINA, 100);
    ASSERT_TRUE(request().autoState);
    const auto pass = [&](int64_t seconds) { realm.moveClock(seconds), client.frames(3); };
    const auto lords = lordsNear(realm, me, 900) | std::views::reverse;
    // Takes the first match from the end of the list. There must be one, as the result is
    // dereferenced without a check.
    const Uid foe = *std::ranges::find_if(lords, [&](Uid lord) { return castleLevelOf(realm, lord) >= 12 && !areAllies(realm, lord, me); });
    // Once he raids and once he is raided, for either may bring him wounded who need beds.
    for (const auto& [raider, victim] : {std::pair(me, foe), {foe, me}}) {
        int64_t raid = 0;
        realm.perform("test", [&](Realm&) {
            setShield(realm, victim, 0);
            // Writes the new march's id to raid. It stays 0 if none has set out, which the
            // assertion below catches.
            sendBestTroops(realm, raider, {.purpose = attack, .goal = cityObjectOf(realm, victim).id}, 0.5, &raid);
            // Fills the beds that are still counted as left, so a hunt has to wait for them.
            return addWounded(realm, me, 0, {{troopsOf(realm, me).begin()->first, bedsLeftOf(realm, me)}}), 0;
        });
        ASSERT_TRUE(raid);
        EXPECT_EQ(hunters(), 1);
        pass(1200);
        // The hunt that was out has come home and no other follows, but hunting stays switched on,
        // unlike when it is refused at the start for want of beds.
        EXPECT_EQ(hunters(), 0);
        EXPECT_TRUE(VeskDGetCtrl<autokillCtrl>().getSetData().autoState);
        realm.perform("test", [&](Realm&) { return fetchHome(realm, {findMarch(realm, raid)}), 0; });
        // A minute after the recall is enough for the next hunt to leave.
        pass(60);
        EXPECT_EQ(hunters(), 1);
    }
}

TEST_F(AutoHunting, NobodyDiesWhileSeveralHuntAtOnce) {
    client.command("cheat monsterLevel 12");
    setup.minLevel = 8, setup.maxLevel = 12;
    setup.userQueueNum = 3;
    const auto soldiers = [&] {
        // Counts everyone at home and away, healthy or wounded. Being hurt or healed moves
        // soldiers between these groups, so only a death lowers the sum.
        return battle::countOf(troopsOf(realm, me)) + battle::countOf(troopsAwayOf(realm, me)) + battle::countOf(woundedAwayOf(realm, me)) +
               battle::countOf(realm.read<Army>(me).wounded);
    };
    int64_t hurt = 0;
    for (const int64_t beds : {10, 20, 40, 80, 160}) {
        give(gIDDef::STAMINA, 60);
        // Leaves exactly this number of beds free, from very few to many, for three hunts that
        // share them.
        const int64_t taken = bedsOf(realm, me).all() - beds;
        realm.perform("test", [&](Realm&) {
            Army& army = realm.player<Army>();
            army.wounded = {{army.presets[1].troops.begin()->first, taken}};
            return 0;
        });
        const int64_t before = soldiers();
        request();
        realm.moveClock(7200);
        client.frames(3);
        EXPECT_EQ(soldiers(), before) << beds;
        hurt += battle::countOf(realm.read<Army>(me).wounded) - taken;
    }
    // Without any wounded over all rounds, the unchanged sums would prove nothing.
    EXPECT_GT(hurt, 0);
}

TEST_F(AutoHunting, ReachesAsHighAsHeMayHuntByNowUnlessHeWantsLess) {
    // Saves the setup without starting. Level 1 counts as the highest he may hunt so far, so the
    // maximum rises with that limit: with level 10 beaten it becomes 11.
    setup.autoState = false, setup.maxLevel = 1;
    EXPECT_EQ(request().maxLevel, 1);
    client.command("cheat monsterLevel 10");
    EXPECT_EQ(VeskDGetCtrl<autokillCtrl>().getSetData().maxLevel, 11);
    client.open("autokillSetView");
    EXPECT_EQ(client.text("TextField_upNum"), "11");
    client.command("cheat monsterLevel 12");
    // The open view still shows 11 while the limit is already 13. Saving another change from it
    // mustn't turn the old number into a wish for less.
    client.tap("CheckBox_autoitem");
    client.frames(3);
    EXPECT_EQ(VeskDGetCtrl<autokillCtrl>().getSetData().maxLevel, 13) << "he has changed something else";
    setup.maxLevel = 5;
    EXPECT_EQ(request().maxLevel, 5);
    // A maximum of 5 was below the limit when he chose it, so it stays there.
    client.command("cheat monsterLevel 20");
    EXPECT_EQ(VeskDGetCtrl<autokillCtrl>().getSetData().maxLevel, 5);
}

TEST_F(AutoHunting, IsRefusedWithoutWhatItNeeds) {
    // The order matters: an entry first makes good what the one before took away and then removes
    // its own, so a refusal has a single cause. Stamina of 4 is one short of a hunt's 5.
    const std::pair<std::string_view, std::function<void()>> lacks[] = {
        {"prey on the ice", [&] { setup.mapType = 44; }},
        {"troops", [&] { setup.mapType.reset(), setup.compileIndex = 2; }},
        {"stamina", [&] { setup.compileIndex = 1, give(gIDDef::STAMINA, 4); }},
        {"time", [&] {
             give(gIDDef::STAMINA, 50);
             realm.perform("test", [&](Realm&) { return endBuffs(realm, buffFrom(huntingTimeBuff, 0).effectType), 0; });
         }}};
    for (const auto& [what, lack] : lacks) {
        lack();
        EXPECT_FALSE(request().autoState) << what;
    }
}
