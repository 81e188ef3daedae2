/*
 * Checks that a city can climb all the way up. Some tests only walk the configured tables: prices
 * against what can be obtained, conditions against what can be reached, each level against the one
 * below. The others play upgrades through beginUpgrade in the running realm and compare error
 * codes, the badge allowance and the gifts on sale. They begin with prepare, and the order of
 * their steps matters, since each upgrade or move of the clock changes what the next one meets.
 */
#include <gtest/gtest.h>

#include <set>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineItem.h"
#include "engine/store/table.h"
#include "state/army/armyltCtrl.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/city/construction.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/badgeExchangeCtrl.h"
#include "state/items/possessions.h"
#include "state/items/shopltCtrl.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/periods.h"
#include "state/purchases/privilegeGiftCtrl.h"
#include "state/research/technologyltCtrl.h"

namespace {
/// All that the city yields and the shop sells, and what comes of using, opening and merging that.
std::set<ItemId> obtainable() {
    constexpr ItemId drawing = 852501;  // the hall of masteries makes them
    std::set<ItemId> had = {gIDDef::GOLD, drawing};
    for (const auto& building : cityltCtrl::buildings()) had.insert(building.yields);
    // Goods with days set are passed over, so a price that they alone could meet fails the test.
    for (const auto& good : shopltCtrl::goods())
        if (!good.days) had.insert(good.itemId);
    // Runs until a pass adds nothing; before starts at 0 so that the first pass is made. Each pass
    // walks a copy, and what a gift yields in one pass is itself opened in the next. Ids are only
    // added, so items that yield each other in a circle cannot keep the loop going.
    for (size_t before = 0; before < had.size();) {
        before = had.size();
        for (const ItemId id : std::set(had)) {
            if (backpackltCtrl::canUse(id))
                for (const ItemStack& given : backpackltCtrl::getResult(id)) had.insert(stockOf(given.id));
            for (const Reward& drawn : backpackltCtrl::getRandomGiftShowItems(id)) had.insert(drawn.id);
            had.insert(backpackltCtrl::getItemIDByMaterial(id));
        }
    }
    return had;
}

struct WayUp : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();

    // The result of highest is dereferenced as it is, so the city must already have a building
    // with this bid.
    const BuildCell& cell(int64_t bid) const { return *realm.read<City>(realm.uid()).highest(bid); }
    ErrCode upgradeAtOnce(int64_t bid) {
        return realm.perform("upgrade", [&](Realm&) { return beginUpgrade(realm, cell(bid).index, OPERATE_MODE::IMMEDIATELY, bid); });
    }
    void prepare(int level) {
        client.command("cheat city " + std::to_string(level));
        client.realm().give(gIDDef::GOLD, 1'000'000'000);
    }
};
}  // namespace

TEST_F(WayUp, WhateverAPriceAsksForCanBeHad) {
    const std::set<ItemId> had = obtainable();
    const std::pair<const char*, std::vector<const char*>> prices[] = {{"buildingLevels", {"costRes", "costItems", "costWE"}},
                                                                       {"buildingStars", {"costRes", "costItems", "costWE"}},
                                                                       {"technologyLevels", {"resources", "wartool"}},
                                                                       {"masteryLevels", {"costs"}},
                                                                       {"cityAreas", {"costRes"}},
                                                                       {"armies", {"costRes"}},
                                                                       {"items", {"needs"}}};
    // The first table that names an id is kept, as emplace does not overwrite. Counts are dropped,
    // since the question is only whether an item can be had at all.
    std::map<ItemId, std::string> asked;
    for (const auto& [table, columns] : prices)
        engine::readTable(table, [&](const engine::Cells& cells, std::string_view) {
            for (const char* column : columns) {
                std::vector<std::pair<int64_t, int64_t>> price;
                cells(column, price);
                for (const auto& [id, count] : price) asked.emplace(id, table);
            }
        });
    for (const auto& troop : armyltCtrl::troops())
        if (troop.useElitePoint) asked.emplace(gIDDef::ELITE_POINT, "armies");
    // If the tables yielded no prices, the loop below would have nothing to check and would pass.
    EXPECT_GT(asked.size(), 15u);
    for (const auto& [id, table] : asked) EXPECT_TRUE(had.contains(id)) << table << " asks for " << id;
}

TEST_F(WayUp, NoLevelAndNoStarWaitsForItself) {
    std::map<int64_t, int> levels, stars;
    // A missing next level counts as closed, which ends the climb at the top of a table. A bid not
    // yet in the maps reads as 0.
    const auto isOpen = [&](const cityltCtrl::Level* next) {
        return next && std::ranges::all_of(next->preCond, [&](auto need) { return levels[need.first] >= need.second; }) &&
               std::ranges::all_of(next->prestart, [&](auto need) { return stars[need.first] >= need.second; });
    };
    // With isbuild at 1 a building starts one below its initlv, so an initlv of 1 gives 0 and the
    // first level has to be opened as well.
    for (const auto& building : cityltCtrl::buildings()) levels[building.bid] = building.initlv - building.isbuild;
    // Raises whatever is open until a whole pass raises nothing; rose is cleared as each pass
    // begins and set only after a real step. Conditions ask for at least a level, so a rise never
    // closes one and the order of buildings does not matter. Buildings that wait for each other
    // stay below their maximum and fail the checks that follow.
    for (bool rose = true; std::exchange(rose, false);)
        for (const auto& building : cityltCtrl::buildings()) {
            const int64_t bid = building.bid;
            for (; isOpen(cityltCtrl::level(bid, levels[bid] + 1)); rose = true) ++levels[bid];
            for (; isOpen(cityltCtrl::starLevel(bid, stars[bid] + 1)); rose = true) ++stars[bid];
        }
    for (const auto& building : cityltCtrl::buildings()) {
        EXPECT_GE(levels[building.bid], building.maxlv) << building.bid;
        EXPECT_GE(stars[building.bid], building.maxstarlv) << building.bid;
    }
}

TEST_F(WayUp, EachLevelStarAndStudyMakesHimStronger) {
    const std::set<int64_t> comeOneByOne = {gBuildGain::MARCHES, gBuildGain::WISHES, gBuildGain::HERO_LEVELS};
    const auto expectRising = [](int64_t id, int first, int last, auto levelOf) {
        for (int level = first + 1; level <= last; ++level)
            EXPECT_GT(levelOf(id, level)->power, levelOf(id, level - 1)->power) << id << " at " << level;
    };
    for (const auto& building : cityltCtrl::buildings()) {
        expectRising(building.bid, std::max(1, building.initlv), building.maxlv, cityltCtrl::level);
        expectRising(building.bid, 1, building.maxstarlv, cityltCtrl::starLevel);
        // Gains are taken from the lower level, so one that first appears at some level is
        // compared from the next level on.
        for (int level = std::max(1, building.initlv) + 1; level <= building.maxlv; ++level)
            for (const auto& [gain, before] : cityltCtrl::level(building.bid, level - 1)->gains) {
                const int64_t more = cityltCtrl::level(building.bid, level)->gain(int(gain)) - before;
                // The tax has to fall where other gains rise, so its sign is turned: from 20 to
                // 18, more is -2 and counts as 2. Gains in comeOneByOne may stay the same but not
                // drop.
                EXPECT_GE(gain == gBuildGain::MARKET_TAX ? -more : more, comeOneByOne.contains(gain) ? 0 : 1)
                    << "gain " << gain << " of " << building.bid << " at " << level;
            }
    }
    for (const auto& technology : technologyltCtrl::technologies())
        expectRising(technology.tid, 1, technology.maxLevel, technologyltCtrl::level);
}

TEST_F(WayUp, GoldStandsInForBadgesUpToTheDaysLimit) {
    const auto& exchange = VeskDGetCtrl<badgeExchangeCtrl>();
    constexpr int common = gBadgeExchangeType::COMMON_BADGE_TYPE;
    prepare(30);
    ASSERT_EQ(upgradeAtOnce(BUILDID::CASTLE), gErrDef::Err_None);
    EXPECT_EQ(exchange.getLeftCanBuyNum(common), exchange.getMostLimit(common) - 2);
    EXPECT_EQ(deedCount(realm, realm.uid(), gDeed::BUILD, BUILDID::CASTLE), 1);
    EXPECT_GT(deedCount(realm, realm.uid(), gDeed::SPEND, gIDDef::GOLD), 0);

    realm.perform("exchange", [&](Realm&) {
        // Leaves an allowance of one. The comma drops the result of exchangeBadges, and the lambda
        // returns zero.
        return exchangeBadges(realm, realm.uid(), {gBadgeItemID::COMMON_BADGE_ID, exchange.getLeftCanBuyNum(common) - 1}), ErrCode{0};
    });
    EXPECT_EQ(upgradeAtOnce(BUILDID::WALLS), gErrDef::Err_TOOLS_NOT_REACH);
    // One badge in hand and one paid in gold meet the price. That uses up the allowance, so the
    // depot is refused until a day has passed.
    client.realm().give(gBadgeItemID::COMMON_BADGE_ID, 1);
    EXPECT_EQ(upgradeAtOnce(BUILDID::WALLS), gErrDef::Err_None) << "gold stands in for the other one alone";
    EXPECT_EQ(upgradeAtOnce(BUILDID::DEPOT), gErrDef::Err_TOOLS_NOT_REACH);
    realm.moveClock(span::day);
    EXPECT_EQ(upgradeAtOnce(BUILDID::DEPOT), gErrDef::Err_None);
}

TEST_F(WayUp, TheNebulaPalaceWaitsForTheTowerAndForBlueprints) {
    constexpr ItemId blueprint = 203801;
    prepare(130);
    client.command("cheat building 305 1");
    // Conditions are answered before tools: the blueprints are lacking here too, yet the error
    // names the condition.
    EXPECT_EQ(upgradeAtOnce(BUILDID::NEBULA_PALACE), gErrDef::Err_PRECOND_NOT_REACH);
    realm.moveClock(span::week);
    client.frames(2);
    EXPECT_EQ(upgradeAtOnce(BUILDID::NEBULA_PALACE), gErrDef::Err_TOOLS_NOT_REACH);
    EXPECT_EQ(buildLogic::isCanUpgrade(BUILDID::NEBULA_PALACE, 0).requirement->_retCostTools.at(0).toolid, blueprint);
    client.realm().give(blueprint, 2);
    EXPECT_EQ(upgradeAtOnce(BUILDID::NEBULA_PALACE), gErrDef::Err_None);
    EXPECT_EQ(client.realm().count(blueprint), 0);

    client.command("cheat nebulaTower 10");
    client.command("cheat building 101 120");
    client.command("cheat bag 900");
    for (const ItemId id : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::CRYSTAL}) client.realm().give(id, 1'000'000'000);
    ASSERT_EQ(realm.perform("rise", [&](Realm&) { return beginUpgrade(realm, cell(305).index, OPERATE_MODE::NORMAL, 305); }),
              gErrDef::Err_None);
    // Another building can still be upgraded meanwhile, so the refusal that follows comes from the
    // palace's own state.
    ASSERT_EQ(upgradeAtOnce(BUILDID::CASTLE), gErrDef::Err_None);
    EXPECT_EQ(upgradeAtOnce(BUILDID::NEBULA_PALACE), gErrDef::Err_BUILDSTATE_NOT_NORMAL) << "it is still rising";
}

TEST_F(WayUp, AGiftForALevelStaysForSaleBesideTheNextOne) {
    prepare(9);
    const auto& gifts = VeskDGetCtrl<privilegeGiftCtrl>();
    EXPECT_EQ(gifts.getCurCanBuyRechargeID(), std::vector<int64_t>{7101005});
    ASSERT_EQ(upgradeAtOnce(BUILDID::CASTLE), gErrDef::Err_None);
    // Comparing vectors checks the order too: the new gift stands ahead of the one already on
    // sale.
    EXPECT_EQ(gifts.getCurCanBuyRechargeID(), (std::vector<int64_t>{7101010, 7101005}));
}
