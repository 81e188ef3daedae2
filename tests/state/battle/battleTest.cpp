#include "state/battle/battle.h"

#include <gtest/gtest.h>

#include "base/constants/armyDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/gameIDDef.h"
#include "state/developer/virtualBuff.h"

using namespace battle;

namespace {
constexpr ItemId infantry = 405, cavalry = 505, archers = 605, chariots = 705, veterans = 410, rockfall = 803;
constexpr int64_t manyBeds = 1'000'000;

Force force(Uid owner, Troops troops, Effects effects = {}, int64_t beds = manyBeds) {
    return {.owner = owner, .troops = std::move(troops), .effects = std::move(effects), .hospitalRoom = beds};
}
Result duel(Force attacker, Force defender) { return decide({.attackers = {std::move(attacker)}, .defenders = {std::move(defender)}}); }
}  // namespace

TEST(Battle, EachClassBeatsAsManyOfTheNextWhoeverAttacks) {
    for (const auto& [winner, loser] : {std::pair{infantry, cavalry}, {cavalry, archers}, {archers, infantry}}) {
        EXPECT_TRUE(duel(force(1, {{winner, 1000}}), force(2, {{loser, 1000}})).attackersWon) << winner;
        EXPECT_FALSE(duel(force(1, {{loser, 1000}}), force(2, {{winner, 1000}})).attackersWon) << winner;
    }
}

TEST(Battle, TheStrongerWinsWithAnyLuckAndANearThingCostsBoth) {
    std::set<int64_t> tolls, losersTolls;
    for (uint64_t seed = 0; seed < 50; ++seed) {
        const Result near =
            decide({.attackers = {force(1, {{infantry, 1001}})}, .defenders = {force(2, {{infantry, 1000}})}, .seed = seed});
        ASSERT_TRUE(near.attackersWon);
        EXPECT_NEAR(double(countOf(near.of(1).fallen)), 400, 21);
        tolls.insert(countOf(near.of(1).fallen));
        EXPECT_NEAR(double(countOf(near.of(2).fallen)), 500, 26);
        losersTolls.insert(countOf(near.of(2).fallen));
    }
    EXPECT_TRUE(*tolls.begin() < 390 && *tolls.rbegin() > 410) << "luck helps some and harms others";
    EXPECT_TRUE(*losersTolls.begin() < 490 && *losersTolls.rbegin() > 510);
    const Battle clear{.attackers = {force(1, {{infantry, 2000}})}, .defenders = {force(2, {{infantry, 1000}})}};
    EXPECT_EQ(countOf(decide(clear).of(1).fallen), 50);
    EXPECT_EQ(countOf(decide(clear).of(2).fallen), 750);
    const Result rout = duel(force(1, {{infantry, 100'000}}), force(2, {{infantry, 1000}}));
    EXPECT_LT(countOf(rout.of(1).fallen), 10);
    EXPECT_GT(countOf(rout.of(2).fallen), 990);
    const Result tie = duel(force(1, {{infantry, 1000}}), force(2, {{infantry, 1000}}));
    EXPECT_FALSE(tie.attackersWon);
    EXPECT_EQ(countOf(tie.of(1).fallen), 500);
    EXPECT_EQ(countOf(tie.of(2).fallen), 400);
    const Battle raid{.attackers = clear.attackers, .defenders = clear.defenders, .yieldsAt = 0.25};
    EXPECT_EQ(countOf(decide(raid).of(1).fallen), 17) << "a third of what the whole fight costs";
    EXPECT_EQ(countOf(decide(raid).of(2).fallen), 250);
}

TEST(Battle, AnEffectOfOneClassHelpsThatClassOnly) {
    const Effects lances = {{gBuffEffect::ofClass(gBuffEffect::INFANTRY_ATTACK_BOOST, gArmyClass::cavalry), 100}};
    EXPECT_TRUE(duel(force(1, {{cavalry, 1000}}, lances), force(2, {{cavalry, 1000}})).attackersWon);
    EXPECT_FALSE(duel(force(1, {{infantry, 1000}}, lances), force(2, {{infantry, 1000}})).attackersWon);
}

TEST(Battle, EachEffectIsWorthAsManySoldiers) {
    using namespace gBuffEffect;
    // Strength is the root of attack and toughness: 21 % more of one is 10 % more soldiers.
    const struct {
        Effects effects;
        int64_t asMany;  // without them
        Effects enemys = {};
    } rows[] = {
        {{{TROOP_ATTACK_BOOST, 210}}, 1100},
        {{{INFANTRY_ATTACK_BOOST, 210}}, 1100},
        {{{DAMAGE_BOOST, 210}}, 1100},
        {{{INFANTRY_DAMAGE_BOOST, 210}}, 1100},
        {{{TROOP_DEFENSE_BOOST, 210}, {TROOP_HP_BOOST, 210}}, 1100},
        {{{INFANTRY_DEFENSE_BOOST, 210}, {INFANTRY_HP_BOOST, 210}}, 1100},
        {{{TROOP_ATTACK_REDUCE, 190}}, 900},
        {{{TROOP_DEFENSE_REDUCE, 190}, {TROOP_HP_BOOST, -190}}, 900},
        {{{TROOP_HP_BOOST, -190}}, 900, {{ARMY_DEFENCE_REDUCE, 190}}},
        {{{TROOP_ATTACK_REDUCE, 2000}}, 316},  // a tenth of an attack is always left
    };
    for (const auto& [effects, asMany, enemys] : rows) {
        const auto beats = [&](int64_t others) {
            return duel(force(1, {{infantry, 1000}}, effects), force(2, {{infantry, others}}, enemys)).attackersWon;
        };
        EXPECT_TRUE(beats(asMany - 1) && !beats(asMany + 1)) << effects.begin()->first;
    }
    const auto ridersBeatenBy = [](int64_t soldiers, Effects effects) {
        return countOf(duel(force(1, {{infantry, soldiers}}, std::move(effects)), force(2, {{cavalry, 500}})).of(2).fallen);
    };
    EXPECT_EQ(ridersBeatenBy(1000, {{INFANTRY_RESTRAINT_BOOST, 315}}), ridersBeatenBy(1100, {}));
}

TEST(Battle, TheHighestLevelsGetTheBedsWhichAnOwnersForcesShare) {
    const Result result =
        decide({.attackers = {force(1, {{veterans, 10'000'000}})},
                .defenders = {force(2, {{infantry, 100}, {veterans, 100}, {rockfall, 10}}, {}, 150), force(2, {{archers, 100}}, {}, 150)}});
    EXPECT_EQ(result.of(2).wounded, (Troops{{infantry, 50}, {veterans, 100}}));
    EXPECT_EQ(result.of(2).dead, (Troops{{infantry, 50}, {archers, 100}, {rockfall, 10}}));
    EXPECT_EQ(result.of(1).killed, 310);
}

TEST(Battle, RescueSavesAShareOfThoseWithoutABedWhichDeadlinessLessens) {
    const auto beaten = [](int64_t deadliness) {
        return decide({.attackers = {force(1, {{veterans, 10'000'000}}, {{gBuffEffect::MASSACRE, deadliness}})},
                       .defenders = {force(2, {{infantry, 1000}}, {{gBuffEffect::SALVATION, 200}}, 100)}})
            .of(2);
    };
    EXPECT_EQ(beaten(0).survivors, (Troops{{infantry, 180}}));
    EXPECT_EQ(countOf(beaten(0).dead), 720);
    EXPECT_EQ(countOf(beaten(100).dead), 810);
    EXPECT_EQ(beaten(300).wounded, (Troops{{infantry, 100}}));
    EXPECT_EQ(countOf(beaten(300).dead), 900);
}

TEST(Battle, NoSoldierAndNoKillIsLostAmongManyForces) {
    Battle battle;
    for (int64_t i = 1; i <= 7; ++i) {
        battle.attackers.push_back(force(i, {{infantry, 333 * i}, {chariots, 77}}, {}, 100));
        battle.defenders.push_back(force(10 + i, {{cavalry, 201 * i}, {archers, 555}}, {}, 100));
    }
    const Result result = decide(battle);
    int64_t killed = 0, fallen = 0;
    for (size_t i = 0; i < battle.attackers.size(); ++i) {
        const Outcome& own = result.attackers[i];
        EXPECT_EQ(countOf(own.survivors) + countOf(own.wounded) + countOf(own.dead), countOf(battle.attackers[i].troops));
        killed += own.killed;
        fallen += countOf(result.defenders[i].fallen);
    }
    EXPECT_EQ(killed, fallen);
    EXPECT_GT(result.attackers.back().killed, result.attackers.front().killed);
}

TEST(Battle, PlunderIsLimitedByLoadAndByStock) {
    Battle raid{.attackers = {force(1, {{infantry, 100}}), force(2, {{infantry, 300}})},
                .stock = {{gIDDef::FOOD, 1'000'000}, {gIDDef::WOOD, 1'000'000}}};
    const int64_t load = loadOf({{infantry, 100}});
    EXPECT_EQ(decide(raid).of(1).plunder, (std::vector<ItemStack>{{gIDDef::FOOD, load / 2}, {gIDDef::WOOD, load / 2}}));
    raid.stock = {{gIDDef::FOOD, 400}};
    EXPECT_EQ(decide(raid).plunder, raid.stock);
    EXPECT_EQ(decide(raid).of(2).plunder, (std::vector<ItemStack>{{gIDDef::FOOD, 300}}));
    raid.defenders = {force(3, {{veterans, 5000}})};
    EXPECT_TRUE(decide(raid).plunder.empty());
}

TEST(Battle, AMonsterIsWornDownAndCostsFewSoldiers) {
    Battle hunt{.attackers = {force(1, {{infantry, 1000}})}, .monster = monsterLike(infantry, 1500)};
    int fights = 0;
    for (; hunt.monster->life > 0 && fights < 20; ++fights) {
        const Result result = decide(hunt);
        EXPECT_EQ(result.of(1).damage, hunt.monster->life - result.monsterLife);
        EXPECT_LT(countOf(result.of(1).fallen), 100);
        hunt.monster->life = result.monsterLife;
    }
    EXPECT_EQ(fights, 5);
    const Battle easy{.attackers = {force(1, {{infantry, 2000}})}, .monster = monsterLike(infantry, 1000)};
    EXPECT_EQ(countOf(decide(easy).of(1).fallen), 20);
}

TEST(Battle, ChariotsBreakABuildingThatStandsAgainstOthers) {
    Monster wall = monsterLike(chariots, 1100);
    EXPECT_FALSE(decide({.attackers = {force(1, {{chariots, 1000}})}, .monster = wall}).attackersWon);
    wall.isBuilding = true;
    EXPECT_TRUE(decide({.attackers = {force(1, {{chariots, 1000}})}, .monster = wall}).attackersWon);
}

TEST(Battle, WithoutLossesAllGetUpAgain) {
    const Result result =
        decide({.attackers = {force(1, {{infantry, 900}})}, .defenders = {force(2, {{infantry, 1000}})}, .withoutLosses = true});
    EXPECT_GT(result.of(2).killed, 0);
    EXPECT_EQ(result.of(1).survivors, (Troops{{infantry, 900}}));
    EXPECT_TRUE(result.of(1).wounded.empty() && result.of(1).dead.empty());
    EXPECT_EQ(result.of(1).powerLost, 0);
}
