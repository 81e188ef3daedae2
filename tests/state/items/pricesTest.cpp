#include <gtest/gtest.h>

#include <map>
#include <set>

#include "app/constdef/buildDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/wholeDefineItem.h"
#include "app/core/prices.h"
#include "app/testClient.h"
#include "engine/store/table.h"
#include "state/city/buffCtrl.h"
#include "state/city/buildLogic.h"
#include "state/city/cityltCtrl.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopltCtrl.h"
#include "state/texts/itemDesRead.h"

// What the realm sells is worth its price, and no dearer than the same thing elsewhere.

namespace {
using Worth = double (*)(ItemId id, double count);
using Stacks = std::vector<std::pair<int64_t, int64_t>>;

bool isResource(ItemId id) {
    using namespace gIDDef;
    return std::set<ItemId>{FOOD, WOOD, IRON, MITHRIL, CRYSTAL, METEOR_CRYSTAL}.contains(id);
}

/// What treasure maps lead to, on average.
double worthOfTreasure(Worth worth) {
    double sum = 0, weights = 0;
    engine::readTable("treasureQualities", [&](const engine::Cells& cells, std::string_view) {
        double weight = 0;
        Stacks rewards;
        cells("weight", weight);
        cells("rewards", rewards);
        weights += weight;
        for (const auto& [id, count] : rewards) sum += weight * worth(id, double(count));
    });
    return sum / weights;
}

/// What using one brings on average, less the key that it takes.
double worthOfContents(ItemId id, Worth worth) {
    const int effect = backpackltCtrl::getResultType(id);
    if (effect == gItemEffectDef::TREASUREMAP) return worthOfTreasure(worth);
    double sum = 0, drawn = 0, weights = 0;
    if (effect == gItemEffectDef::ITEM || effect == gItemEffectDef::GIVE_ITEM)
        for (const ItemStack& each : backpackltCtrl::getResult(id)) sum += worth(each.id, double(each.count));
    for (const Reward& each : backpackltCtrl::getRandomGiftShowItems(id)) {
        const double weight = double(each.weight.value_or(1));
        weights += weight, drawn += weight * worth(each.id, double(each.count));
    }
    if (weights > 0) sum += drawn / weights * (effect == gItemEffectDef::PANDORABOX ? 3 : 1);
    for (const ItemStack& key : backpackltCtrl::getUseCondition(id, gItemUseCondType::ITEM)) sum -= worth(key.id, double(key.count));
    return sum;
}

double goldIn(ItemId id, double count) { return id == gIDDef::GOLD ? count : count * worthOfContents(id, goldIn); }

/// 0 for what nobody sells.
int64_t priceOf(ItemId id) {
    for (const auto& good : shopltCtrl::goods())
        if (good.itemId == id && good.currency == gIDDef::GOLD) return good.price;
    return 0;
}
double worthOf(ItemId id, double count) {
    if (id == gIDDef::GOLD) return count;
    if (isResource(id)) return double(serviceFunctions::resConvertToGold(id, int64_t(count)));
    const int64_t price = priceOf(id);
    return count * (price ? double(price) : worthOfContents(id, worthOf));
}

struct FairPrices : testing::Test {
    const TestClient client;
    static std::vector<shopltCtrl::Good> soldForGold() {
        std::vector<shopltCtrl::Good> goods = shopltCtrl::goods();
        std::erase_if(goods, [](const auto& good) { return good.currency != gIDDef::GOLD; });
        return goods;
    }
};
}  // namespace

TEST_F(FairPrices, AGoodIsWorthItsPriceAndBringsNoMoreGoldBack) {
    for (const auto& good : soldForGold()) {
        const std::string name = itemDesRead::getName(good.itemId);
        EXPECT_LE(goldIn(good.itemId, 1), good.price) << name;
        const bool isWelcome = good.limitNum == 1;
        const bool isBox = !backpackltCtrl::getRandomGiftShowItems(good.itemId).empty() ||
                           backpackltCtrl::getResultType(good.itemId) == gItemEffectDef::TREASUREMAP;
        const double held = isBox && !isWelcome ? worthOfContents(good.itemId, worthOf) : 0;
        if (held == 0) continue;  // gems and stones have no other price
        EXPECT_GE(held, good.price / 2.) << name;
        EXPECT_LE(held, good.price * 4.) << name;
    }
}

TEST_F(FairPrices, APackIsNoDearerThanWhatIsMissingAndASpecialSpeedUpThanAGeneralOne) {
    std::map<int64_t, int64_t> general;  // by the time that they save
    for (const auto& good : soldForGold())
        if (backpackltCtrl::getItemType(good.itemId) == gItemType::ABBR_GENERAL_SPEED_UP)
            general[backpackltCtrl::getResult(good.itemId).front().count] = good.price;
    ASSERT_FALSE(general.empty());
    for (const auto& good : soldForGold()) {
        const auto& brings = backpackltCtrl::getResult(good.itemId);
        if (brings.size() != 1) continue;
        const auto [id, count] = std::pair(brings.front().id, brings.front().count);
        const std::string name = itemDesRead::getName(good.itemId);
        if (isResource(id)) EXPECT_LE(good.price, serviceFunctions::resConvertToGold(id, count)) << name;
        if (backpackltCtrl::getSpeedUpType(good.itemId) && general.contains(count)) EXPECT_LE(good.price, general[count]) << name;
    }
}

TEST_F(FairPrices, AFieldsBoostCostsTheSameInTheShopAndAtTheField) {
    for (const int64_t field : {BUILDID::FARM, BUILDID::SAWMILL, BUILDID::IRON_MINE, BUILDID::STEEL, BUILDID::CRYSTAL_MINE})
        for (const ItemId item : VeskDGetCtrl<buffCtrl>().getBuffItemArray(buildLogic::getOutputEffect(field)))
            EXPECT_EQ(priceOf(item), cityltCtrl::getBoostGold(field, 1, 0)) << itemDesRead::getName(item);
}

TEST_F(FairPrices, AMissingBadgeCostsTheSameInTheShopAndOnTheSpot) {
    for (const ItemId badge : {gBadgeItemID::COMMON_BADGE_ID, gBadgeItemID::ADVANCED_BADGE_ID})
        EXPECT_EQ(priceOf(badge), serviceFunctions::itemConvertToGold(badge, 1)) << itemDesRead::getName(badge);
}

TEST_F(FairPrices, AStruckOutPriceIsTheShopsAndTheOfferLiesBelowIt) {
    struct Sale {
        const char *table, *item, *count, *price, *before;
    };
    for (const Sale& sale : {Sale{"discounts", "itemId", nullptr, "price", "originalPrice"},
                             {"dailyChestOffers", "item", "num", "offPrice", "price"},
                             {"merchantOffers", "itemId", "itemNum", "price", "primeprice"}})
        engine::readTable(sale.table, [&](const engine::Cells& cells, std::string_view key) {
            int64_t item = 0, count = 1, price = 0, before = 0;
            cells(sale.item, item);
            if (sale.count) cells(sale.count, count);
            cells(sale.price, price);
            cells(sale.before, before);
            if (!before) return;
            EXPECT_EQ(before, worthOf(item, double(count))) << sale.table << " " << key;
            EXPECT_TRUE(isResource(item) || priceOf(item)) << sale.table << " " << key << " is sold nowhere else";
            EXPECT_LT(price, before) << sale.table << " " << key;
        });
}
