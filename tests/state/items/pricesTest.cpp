#include <gtest/gtest.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/prices.h"
#include "engine/store/table.h"
#include "state/city/buffCtrl.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/city/grownHarvest.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopCtrl.h"
#include "state/items/shopltCtrl.h"
#include "state/items/storesCtrl.h"
#include "state/items/treasures/pandoraBox.h"
#include "state/items/treasures/treasureCrystalRead.h"
#include "state/warGems/warGemltCtrl.h"
#include "state/worldMap/mapTables.h"

// What the realm sells is worth its price, in whatever way one comes by it, and no dearer than elsewhere.

namespace {
using Worth = double (*)(ItemId id, double count);

bool isResource(ItemId id) {
    using namespace gIDDef;
    return std::set<ItemId>{FOOD, WOOD, IRON, MITHRIL, CRYSTAL, METEOR_CRYSTAL}.contains(id);
}

/// What using one brings at once, on average, less the key that it takes.
double worthOfContents(ItemId id, Worth worth) {
    const int effect = backpackltCtrl::getResultType(id);
    double sum = 0, drawn = 0, weights = 0;
    if (effect == gItemEffectDef::ITEM || effect == gItemEffectDef::GIVE_ITEM)
        for (const ItemStack& each : backpackltCtrl::getResult(id)) sum += worth(each.id, double(each.count));
    for (const Reward& each : backpackltCtrl::getRandomGiftShowItems(id)) {
        const double weight = double(each.weight.value_or(1));
        weights += weight, drawn += weight * worth(each.id, double(each.count));
    }
    if (weights > 0) sum += drawn / weights * (effect == gItemEffectDef::PANDORABOX ? 3 : 1);
    for (const ItemStack& key : backpackltCtrl::getUseCondition(id, gItemUseCondType::ITEM)) sum -= worth(key.id, double(key.count));
    return std::max(0., sum);
}

/// What it leads to on the map, on average: a treasure, or the chest at the end of a crystal's five tasks.
double worthOfQuest(ItemId id, Worth worth) {
    double sum = 0, weights = 0;
    const auto add = [&](double weight, const std::vector<ItemStack>& found) {
        weights += weight;
        for (const ItemStack& each : found) sum += weight * worth(each.id, double(each.count));
    };
    if (backpackltCtrl::getResultType(id) == gItemEffectDef::TREASUREMAP)
        engine::readTable("treasureQualities", [&](const engine::Cells& cells, std::string_view) {
            double weight = 0;
            std::vector<ItemStack> rewards;
            cells("weight, rewards", weight, rewards);
            add(weight, rewards);
        });
    if (backpackltCtrl::getResultType(id) == gItemEffectDef::PANDORABOX)
        for (const auto& [quality, share] : {std::pair(1, 1 - fineCrystals), {2, fineCrystals}}) {
            ItemId end = treasureCrystalRead::firstOf(quality);
            while (const ItemId next = treasureCrystalRead::getCrystalConfig(end).next) end = next;
            add(share, {{end, 1}});
        }
    return weights > 0 ? sum / weights : 0;
}

/// 0 for what nobody sells.
int64_t priceOf(ItemId id) {
    for (const auto& good : shopltCtrl::goods())
        if (good.itemId == id && good.currency == gIDDef::GOLD) return good.price;
    return 0;
}

/// In the treasures that free wishes bring, with the coins for further ones.
double goldInAWish() {
    constexpr double withTreasure = 1 / 8.;
    constexpr ItemId coin = 500301;
    double gold = 0, weights = 0;
    engine::readTable("endlessTreasures", [&](const engine::Cells& cells, std::string_view) {
        double weight = 0;
        std::vector<ItemStack> third;
        cells("weight", weight), cells("third", third);
        weights += weight;
        for (const ItemStack& each : third)
            if (each.id == gIDDef::GOLD || each.id == coin) gold += weight * double(each.count * (each.id == coin ? priceOf(coin) : 1));
    });
    return withTreasure * gold / weights;
}

double goldIn(ItemId id, double count) {
    if (id == gIDDef::GOLD) return count;
    if (id == gIDDef::FREE_WISH_TIMES) return count * goldInAWish();
    return count * std::max(worthOfContents(id, goldIn), worthOfQuest(id, goldIn));
}

/// Of what is sold in other sizes only: as cheap as in the best of them.
double priceOfAsMuch(ItemId id) {
    const auto& brings = backpackltCtrl::getResult(id);
    double best = 0;
    if (brings.size() != 1) return best;
    for (const auto& good : shopltCtrl::goods()) {
        const auto& other = backpackltCtrl::getResult(good.itemId);
        if (backpackltCtrl::getItemType(good.itemId) != backpackltCtrl::getItemType(id) || other.size() != 1 || other[0].id != brings[0].id)
            continue;
        const double price = double(good.price * brings[0].count) / double(other[0].count);
        best = best > 0 ? std::min(best, price) : price;
    }
    return best;
}

double worthOf(ItemId id, double count) {
    if (id == gIDDef::GOLD) return count;
    if (isResource(id)) return double(serviceFunctions::resConvertToGold(id, int64_t(count)));
    if (warGemltCtrl::gemFamily(id)) {
        constexpr double ofTheLowest = 50;  // about what the smallest chest of gems takes for one
        const auto parts = warGemltCtrl::getGemMaterialList(id);
        return count * (parts.empty() ? ofTheLowest : worthOf(parts[0].id, double(parts[0].count)));
    }
    if (const int64_t price = priceOf(id)) return count * double(price);
    const double asMuch = priceOfAsMuch(id);
    return count * (asMuch > 0 ? asMuch : worthOfContents(id, worthOf));
}

/// The columns in which a table says what it sells. Without one for the count it is 1, without one for the currency it is `paid`.
struct Sale {
    std::string_view table, item, count, currency, price;
    ItemId paid = gIDDef::GOLD;
};
constexpr Sale sales[] = {
    {"shop", "itemId", "", "currency", "price"},
    {"discounts", "itemId", "", "", "price"},
    {"dailyChestOffers", "item", "num", "", "offPrice"},
    {"auctionLots", "item", "count", "res", "worth"},
    {"exchangeMall", "shopitem", "shopitemnum", "exchangeitem", "exchangenum"},
    {"leagueShop", "item", "count", "season", "point"},  // each season has points of its own
    {"allianceGoods", "item", "", "", "honor", gIDDef::ALLIANCE_HONOR},
    {"huntGoods", "item", "count", "", "price", gIDDef::ALLIANCE_HUNTING_POINT},
};
constexpr Sale exchanges[] = {{"exchanges", "result", "", "useItem", ""}, {"warframeExchange", "shopItem", "", "exchangeItem", ""}};

/// One way to buy something. What multiplies a lord's own harvest, as boosts, songs and wishes do, is none: it costs what he gladly pays
/// now and then, though the same food would cost a great castle a thousand times as much in the shop.
struct Way {
    std::string where;
    ItemStack gained, paid;
    double worth = worthOf(gained.id, double(gained.count));  // to his castle as it is then
};

std::vector<Way> waysInTables() {
    std::vector<Way> ways;
    for (const Sale& sale : sales)
        engine::readTable(sale.table, [&](const engine::Cells& cells, std::string_view key) {
            ItemStack gained{0, 1}, paid{sale.paid, 0};
            cells(sale.item, gained.id);
            if (!sale.count.empty()) cells(sale.count, gained.count);
            if (!sale.currency.empty()) cells(sale.currency, paid.id);
            cells(sale.price, paid.count);
            ways.push_back({std::string(sale.table) + " " + std::string(key), gained, paid});
        });
    for (const Sale& exchange : exchanges)
        engine::readTable(exchange.table, [&](const engine::Cells& cells, std::string_view key) {
            std::vector<ItemStack> gained, paid;
            cells(exchange.item, gained), cells(exchange.currency, paid);
            ways.push_back({std::string(exchange.table) + " " + std::string(key), gained.at(0), paid.at(0)});
        });
    return ways;
}

/// All that the merchant may offer, as he offers it to a castle of that level.
std::vector<Way> waysAtMerchant(TestClient& client, int castle) {
    constexpr size_t onShow = 6;
    client.command("cheat city " + std::to_string(castle));
    client.realm().give(gIDDef::GOLD, 1'000'000);                                              // to see more
    const int64_t ofHundredSteel = grownHarvest(Realm::seen(), Realm::seen().uid(), 100, 30);  // so much does a wish bring there instead
    std::vector<std::string> wares;
    engine::readTable("merchantOffers", [&](const engine::Cells&, std::string_view key) { wares.emplace_back(key); });
    std::vector<Way> ways;
    for (size_t first = 0; first < wares.size(); first += onShow) {
        std::string next = "cheat merchant";
        for (size_t i = first; i < std::min(first + onShow, wares.size()); ++i) next += " " + wares[i];
        client.command(next);
        VeskDGetCtrl<storesCtrl>().refresh();
        client.frames(2);
        for (StoreOffer offer : VeskDGetCtrl<storesCtrl>().getShopItemArray()) {
            if (offer.pricetype == gIDDef::STEEL) offer.price = offer.price * 100 / ofHundredSteel;
            ways.push_back({"the merchant's " + std::to_string(offer.shopItemID) + " at castle " + std::to_string(castle),
                            {offer.itemId, offer.itemNum},
                            {offer.pricetype, offer.price}});
        }
    }
    return ways;
}

/// What gold doesn't buy, as points, is worth what it usually buys.
std::map<ItemId, double> worthOfPoints(const std::vector<Way>& ways) {
    std::map<ItemId, std::vector<double>> bought;
    for (const auto& [where, gained, paid, worth] : ways)
        if (worth > 0 && worthOf(paid.id, 1) == 0) bought[paid.id].push_back(worth / double(paid.count));
    std::map<ItemId, double> usual;
    for (auto& [points, each] : bought) {
        const auto middle = each.begin() + std::ptrdiff_t(each.size() / 2);
        std::ranges::nth_element(each, middle);
        usual[points] = *middle;
    }
    return usual;
}

struct FairPrices : testing::Test {
    TestClient client;
    static std::vector<shopltCtrl::Good> soldForGold() {
        std::vector<shopltCtrl::Good> goods = shopltCtrl::goods();
        std::erase_if(goods, [](const auto& good) { return good.currency != gIDDef::GOLD; });
        return goods;
    }
};
}  // namespace

TEST_F(FairPrices, ABargainCostsAFifthAndNoWayMakesGoldOfGold) {
    std::vector<Way> ways = waysInTables();
    for (const int castle : {4, 16, 30, 130}) std::ranges::copy(waysAtMerchant(client, castle), std::back_inserter(ways));
    const std::map<ItemId, double> points = worthOfPoints(ways);
    double stamina = INFINITY;  // gold for one, where it is cheapest
    for (const auto& [where, gained, paid, worth] : ways) {
        const std::string what = where + ": " + itemDesRead::getName(gained.id);
        const double gold = worthOf(paid.id, double(paid.count));
        if (worth == 0) continue;  // looks, and what helps only once
        const double price = gold > 0 ? gold : double(paid.count) * points.at(paid.id);
        EXPECT_LE(worth, 5 * price) << what << " is as good as free";
        if (gold == 0) EXPECT_LE(price, 2 * worth) << what << " costs more than all else there";
        if (gold > 0 && !isResource(paid.id)) EXPECT_LE(price, worth) << what << " costs less elsewhere";
        if (paid.id != gIDDef::GOLD) continue;
        EXPECT_LE(goldIn(gained.id, double(gained.count)), price) << what;
        for (const ItemStack& each : backpackltCtrl::getResult(gained.id))
            if (each.id == gIDDef::STAMINA) stamina = std::min(stamina, price / double(each.count * gained.count));
    }
    for (int level = 1; const MapMonster* monster = findMonster(level); ++level) {
        double gold = 0;
        for (const ItemStack& reward : monster->rewards) gold += goldIn(reward.id, double(reward.count));
        EXPECT_LT(gold, stamina * monster->stamina) << "a monster of level " << level << " brings more than its stamina costs";
    }
}

TEST_F(FairPrices, EveryTableWithAPriceIsCompared) {
    // The merchant has his own prices; the wardrobe sells what nobody else does; the others take money.
    std::set<std::string> compared = {"merchantOffers", "dresses", "atlantiswar_recharge_gift", "levelGifts", "packetProducts"};
    for (const Sale& sale : sales) compared.emplace(sale.table);
    for (const auto& entry : std::filesystem::directory_iterator("res/tables")) {
        std::string columns;
        std::getline(std::ifstream(entry.path()), columns);
        if ((columns + ",").find(",price,") != std::string::npos)
            EXPECT_TRUE(compared.contains(entry.path().stem().string())) << entry.path();
    }
}

TEST_F(FairPrices, ABoxCostsAboutWhatItHoldsAndAtLeastAQuarterOfWhatItLeadsTo) {
    constexpr double byChance = 0.1, mostForOne = 2, mostForWork = 4;
    for (const auto& good : soldForGold()) {
        const bool isWelcome = good.limitNum == 1, isPack = backpackltCtrl::getResultType(good.itemId) == gItemEffectDef::GIVE_ITEM;
        const bool isBox = isPack || !backpackltCtrl::getRandomGiftShowItems(good.itemId).empty();
        const double held = isBox && !isWelcome ? worthOfContents(good.itemId, worthOf) : 0, price = double(good.price);
        const std::string name = itemDesRead::getName(good.itemId);
        if (held > 0) EXPECT_GE(held, price * (1 - byChance)) << name;  // enchanting stones have no other price
        EXPECT_LE(held, price * (mostForOne + byChance)) << name;
        EXPECT_LE(worthOfQuest(good.itemId, worthOf), price * mostForWork) << name;
    }
}

TEST_F(FairPrices, ABetterPlaceAndAHigherLevelBringMore) {
    struct Ladder {
        const char *table, *of, *reward;
        bool bestFirst = false;
    };
    for (const Ladder& ladder : {Ladder{"activeAwards", "ranking", "reward", true},
                                 {"activeBoxes", "level", "reward"},
                                 {"activeLevels", nullptr, "reward"},
                                 {"allianceBeastLevels", "type", "rewards"},
                                 {"arenaPrizes", "section", "award", true},
                                 {"counterRewards", nullptr, "reward"},
                                 {"dressStages", nullptr, "reward"},
                                 {"friendChests", nullptr, "rewards"},
                                 {"leaguePrizes", "list", "reward", true},
                                 {"levelGifts", "bid", "rewards"},
                                 {"mapMonsters", nullptr, "rewards"},
                                 {"mobilizationRanks", "match_lev", "reward", true},
                                 {"timedRewards", nullptr, "rewards"},
                                 {"treasureMaps", nullptr, "rewards"},
                                 {"treasureQualities", nullptr, "rewards"}}) {
        std::string group;
        double before = 0;
        engine::readTable(ladder.table, [&](const engine::Cells& cells, std::string_view key) {
            std::string of;
            std::vector<ItemStack> reward;
            if (ladder.of) cells(ladder.of, of);
            cells(ladder.reward, reward);
            double worth = 0;
            for (const ItemStack& each : reward) worth += worthOf(each.id, double(each.count));
            if (std::exchange(group, of) == of && before > 0)
                EXPECT_GT(ladder.bestFirst ? before : worth, ladder.bestFirst ? worth : before) << ladder.table << " " << key << " " << of;
            before = worth;
        });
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

TEST_F(FairPrices, ADaysBoostOfAllFieldsCostsLessThanADaysGold) {
    constexpr int goldMine = 1, bestLevel = 8, marches = 4;
    client.command("cheat city 130");
    double boosts = 0;
    for (const BuildCell& cell : VeskDGetCtrl<cityCtrl>().getBuildCellList())
        boosts += double(cityltCtrl::getBoostGold(cell.bid, cell.lv, cell.starLv));
    const double dug = 24. * marches * double(findField(goldMine, bestLevel)->perHour);
    EXPECT_GT(boosts, 0.5 * dug);
    EXPECT_LT(boosts, dug);
}

TEST_F(FairPrices, ManySmallOnesCostLittleMoreThanALargeOne) {
    constexpr double mostMore = 1.5;
    for (const auto& good : soldForGold())
        if (good.isLadder)
            EXPECT_LE(double(shopltCtrl::totalPrice(good, 0, good.most)), mostMore * double(good.most) * priceOfAsMuch(good.itemId))
                << itemDesRead::getName(good.itemId);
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
