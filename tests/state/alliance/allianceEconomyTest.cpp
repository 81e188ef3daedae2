#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "base/constants/constValue.h"
#include "base/constants/gameIDDef.h"
#include "state/alliance/allianceltCtrl.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/science/donors.h"
#include "state/alliance/science/prosperity.h"
#include "state/alliance/science/sciences.h"
#include "state/alliance/store/stock.h"
#include "state/alliance/treasure/allianceTreasureCtrl.h"
#include "state/alliance/treasure/allianceTreasureltCtrl.h"
#include "state/alliance/treasure/digs.h"
#include "state/items/possessions.h"
#include "state/kingdom/allianceEffects.h"

namespace {
constexpr int64_t places = 1, building = 2;  // two sciences

struct AllianceEconomy : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid player = realm.uid();

    AllianceEconomy() {
        client.command("cheat city 10");
        client.command("cheat alliance OAS 5");
        client.command("cheat joined 100000");
        client.command("cheat donor 0 1");
        for (const ItemId id : {gIDDef::GOLD, gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL})
            client.command("give " + std::to_string(id) + " 10000000");
    }
    ErrCode perform(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
    int64_t own() const { return allianceIdOf(realm, player); }
    int64_t honour() const { return countOf(realm, player, gIDDef::ALLIANCE_HONOR); }
    int64_t score() const { return alliancePointsOf(realm, own()); }
    ErrCode donate(int tier = 1) {
        return perform([&] { return donateToScience(realm, player, building, tier); });
    }
};
}  // namespace

TEST_F(AllianceEconomy, DonationsBeginFourHoursAfterJoiningAndLockAfterFourHoursOfWaiting) {
    client.command("cheat allianceScience 2 9 0");
    client.command("cheat joined 14399");
    EXPECT_EQ(donate(), allianceErrors::tooNewToDonate);
    client.command("cheat joined 14400");
    int given = 0;
    while (!donate()) ++given;
    EXPECT_EQ(given, gConstValue::ALLIANCE_DONATE_CD_TIME / gConstValue::ALLIANCE_DONATE_CD_TIME_EVERYTIME);
    EXPECT_EQ(donate(), allianceErrors::donatedEnough);
    const int64_t gold = countOf(realm, player, gIDDef::GOLD);
    client.realm().give(gIDDef::GOLD, -gold);
    EXPECT_EQ(perform([&] { return payOffWait(realm, player, &Donor::science); }), gErrDef::Err_GOLD_NOT_REACH);
    client.realm().give(gIDDef::GOLD, gold);
    EXPECT_EQ(perform([&] { return payOffWait(realm, player, &Donor::science); }), gErrDef::Err_None);
    EXPECT_EQ(donate(), gErrDef::Err_None);
}

TEST_F(AllianceEconomy, ADonationFillsStarsThenResearchRaisesWhatEveryMemberHas) {
    client.command("cheat allianceResearch");
    client.command("cheat allianceScience 2 0 4");
    const int64_t before = honour(), points = score();
    const int speed = effectOf(realm, player, gBuffEffect::BUILD_SPEED_BOOST), limit = memberLimitOf(realm, own());
    EXPECT_EQ(perform([&] { return researchScience(realm, player, building); }), allianceErrors::starsMissing);
    while (!donate(3)) continue;
    EXPECT_EQ(donate(), allianceErrors::scienceFull);
    EXPECT_GT(honour(), before);
    EXPECT_GT(score(), points);
    EXPECT_EQ(perform([&] { return researchScience(realm, player, building); }), gErrDef::Err_None);
    EXPECT_EQ(perform([&] { return researchScience(realm, player, places); }), allianceErrors::researchRuns);
    client.command("clock 7201");
    EXPECT_EQ(researchedLevelOf(realm, own(), building), 1);
    EXPECT_EQ(effectOf(realm, player, gBuffEffect::BUILD_SPEED_BOOST), speed + 10);
    client.command("cheat allianceScience 1 3 0");
    EXPECT_EQ(memberLimitOf(realm, own()), limit + 6);
}

TEST_F(AllianceEconomy, AScienceThatIsDoneGivesWayToAnotherThatIsRecommended) {
    const auto recommended = [this] { return realm.read<AllianceSciences>(own()).recommended; };
    ASSERT_EQ(recommended(), std::vector{building});
    client.command("cheat allianceResearch");
    client.command("cheat allianceScience 2 9 5");
    EXPECT_EQ(perform([&] { return researchScience(realm, player, building); }), gErrDef::Err_None);
    client.command("cheat allianceResearch");
    ASSERT_EQ(recommended().size(), 1);
    EXPECT_NE(recommended().front(), building);
}

TEST_F(AllianceEconomy, LuckMultipliesAlsoTheHonourThatTuesdayAdds) {
    client.command("cheat allianceScience 2 0 0");
    client.command("clock " + std::to_string(2 * span::day));
    const int64_t usual = allianceltCtrl::scienceLvInfo(building, 0, gAScienceLv::JUNIOR_HONOR);
    std::set<int64_t> times;
    for (int gift = 0; gift < 40; ++gift) {
        client.command("cheat donor 0 1");
        client.command("cheat allianceScience 2 0 0");
        const int64_t before = honour();
        ASSERT_EQ(donate(), gErrDef::Err_None);
        EXPECT_EQ((honour() - before) % (usual + usual / 2), 0);
        times.insert((honour() - before) / (usual + usual / 2));
    }
    EXPECT_GT(times.size(), 1);
}

TEST_F(AllianceEconomy, AFullBarOfPopularityBringsProsperityAndInTimeAGift) {
    client.command("cheat prosperity 290 9999");
    EXPECT_EQ(prosperityGiftsFor(realm, player), 0);
    EXPECT_EQ(perform([&] { return donateForPopularity(realm, player, 1); }), gErrDef::Err_None);
    EXPECT_EQ(realm.read<AllianceProsperity>(own()).prosperity, 300);
    EXPECT_EQ(realm.read<AllianceProsperity>(own()).popularity, 119);
    EXPECT_EQ(prosperityGiftsFor(realm, player), 1);
    const int64_t had = countOf(realm, player, prosperityGift);
    EXPECT_EQ(perform([&] { return claimProsperityGifts(realm, player); }), gErrDef::Err_None);
    EXPECT_NE(perform([&] { return claimProsperityGifts(realm, player); }), gErrDef::Err_None);
    EXPECT_EQ(countOf(realm, player, prosperityGift), had + 1);
}

TEST_F(AllianceEconomy, TheStoreKeepsToStockHonourAndTheDay) {
    constexpr ItemId shield = 500701, hour = 510104;  // one a day; ten
    client.command("cheat storeStock 500701 3");
    client.command("cheat storeStock 510104 3");
    const auto buy = [&](ItemId item, int64_t count) { return perform([&] { return buyFromAlliance(realm, player, item, count); }); };
    EXPECT_EQ(buy(hour, 1), allianceErrors::tooLittleHonor);
    client.command("give 1012 100000");
    EXPECT_EQ(buy(hour, 4), allianceErrors::outOfStock);
    EXPECT_EQ(buy(hour, -1), allianceErrors::outOfStock);
    EXPECT_EQ(buy(shield, 1), gErrDef::Err_None);
    EXPECT_EQ(buy(shield, 1), allianceErrors::boughtEnough);
    client.command("clock 86400");
    EXPECT_EQ(buy(shield, 1), gErrDef::Err_None);

    const int64_t points = score();
    EXPECT_EQ(perform([&] { return stockAllianceStore(realm, player, hour, 2); }), gErrDef::Err_None);
    EXPECT_EQ(perform([&] { return returnFromStore(realm, player, hour, 2); }), gErrDef::Err_None);
    EXPECT_LE(score(), points);
    EXPECT_EQ(perform([&] { return returnFromStore(realm, player, hour, 1); }), allianceErrors::returnedLately);
}

TEST_F(AllianceEconomy, GoodsWhoseSaleIsOverGoBackByThemselves) {
    const auto& goods = allianceltCtrl::goods();
    const auto limited = std::ranges::find_if(goods, [&](const auto& good) { return good.endOfSale(realm.now()).has_value(); });
    ASSERT_NE(limited, goods.end());
    client.command("cheat storeStock " + std::to_string(limited->item) + " 4");
    const int64_t points = score();
    client.command("clock " + std::to_string(*limited->endOfSale(realm.now()) - realm.now() + 1));
    EXPECT_FALSE(realm.read<AllianceStock>(own()).stock.contains(limited->item));
    EXPECT_GE(score(), points + 4 * allianceltCtrl::scoreForReturning(limited->item));
    const std::vector<StoreLog> log = storeLogOf(realm, own(), gAllianceStoreRecordType::ITEMSHOP);
    EXPECT_TRUE(std::ranges::any_of(log, [&](const StoreLog& line) {
        return line.system && line.id == limited->item && line.count == 4 &&
               line.score == 4 * allianceltCtrl::scoreForReturning(limited->item);
    }));
}

TEST_F(AllianceEconomy, OneDigAtATimeIsFreeAndHelpHalvesIt) {
    const auto offers = treasureOfferedTo(realm, player);
    const auto dig = [&](size_t place) { return perform([&] { return digTreasure(realm, player, offers[place].index); }); };
    const int64_t gold = countOf(realm, player, gIDDef::GOLD);
    const auto& told = realm.of<TreasureDigs>(player).records[TreasureRecord::Own] = std::vector<TreasureDigs::Record>(30);
    EXPECT_EQ(dig(0), gErrDef::Err_None);
    EXPECT_EQ(told.size(), 30u);
    EXPECT_EQ(told.back().treasure, offers[0].treasure) << "the oldest makes room for it";
    EXPECT_EQ(dig(0), allianceErrors::noChestLeft);
    EXPECT_EQ(countOf(realm, player, gIDDef::GOLD), gold);
    EXPECT_EQ(dig(1), gErrDef::Err_None);
    EXPECT_EQ(countOf(realm, player, gIDDef::GOLD), gold - priceOfFurtherDig);

    const auto chest = [&] { return realm.read<TreasureDigs>(player).chests.front(); };
    const int64_t whole = chest().ends - realm.now();
    EXPECT_EQ(perform([&] { return callForTreasureHelp(realm, player, chest().index); }), gErrDef::Err_None);
    client.command("clock 480");
    EXPECT_NE(chest().helper, 0);
    EXPECT_LT(chest().ends - realm.now(), whole / 2);
    EXPECT_GT(chest().ends - realm.now(), whole / 2 - 480);

    const auto calls = treasureCallsTo(realm, player);
    ASSERT_FALSE(calls.empty());
    const auto& [ally, index, treasure] = calls.front();
    EXPECT_EQ(perform([&] { return helpWithTreasure(realm, player, ally, index); }), gErrDef::Err_None);
    client.command("cheat openChests");
    const auto isGiven = [&](const std::vector<ItemStack>& goods, const std::function<ErrCode()>& rule) {
        std::map<ItemId, int64_t> expected;
        for (const auto& [id, count] : goods) expected[id] = countOf(realm, player, id) + count;
        EXPECT_EQ(perform(rule), gErrDef::Err_None);
        for (const auto& [id, count] : expected) EXPECT_EQ(countOf(realm, player, id), count) << id;
    };
    isGiven(allianceTreasureltCtrl::chest(chest().treasure).award, [&] { return emptyChest(realm, player, chest().index); });
    isGiven(allianceTreasureltCtrl::chest(treasure).share, [&] { return takeShare(realm, player, ally, index); });
}

TEST_F(AllianceEconomy, ChestsAreAtStakeFromTheDigUntilTheyAreClaimed) {
    constexpr int64_t open = 0, shut = 60;
    const struct {
        std::vector<int64_t> left;
        bool isUnderWay;
        int waiting;
    } cases[] = {{{}, false, 0}, {{shut}, true, 0}, {{open}, false, 1}, {{open, shut}, true, 1}, {{open, open}, false, 2}};
    const auto& treasure = VeskDGetCtrl<allianceTreasureCtrl>();
    for (const auto& [left, isUnderWay, waiting] : cases)
        for (const bool isOwn : {true, false}) {
            perform([&] {
                TreasureDigs& digs = realm.of<TreasureDigs>(player);
                digs.chests.clear(), digs.helps.clear();
                for (const int64_t each : left)
                    if (isOwn) digs.chests.push_back({.treasure = 1, .ends = realm.now() + each});
                    else digs.helps.push_back({.treasure = 1, .ends = realm.now() + each});
                return gErrDef::Err_None;
            });
            SCOPED_TRACE(std::to_string(left.size()) + (isOwn ? " of his own" : " of his allies"));
            EXPECT_EQ(treasure.isDigging(), isOwn && isUnderWay);
            EXPECT_EQ(treasure.isHelping(), !isOwn && isUnderWay);
            EXPECT_EQ(treasure.getDigRewardCount(), isOwn ? waiting : 0);
            EXPECT_EQ(treasure.getHelpRewardCount(), isOwn ? 0 : waiting);
        }
}

TEST(AllianceTreasure, HurryingCostsTheShareOfTimeThatIsLeft) {
    const std::tuple<int64_t, int64_t, int64_t, int64_t> cases[] = {
        {100, 1800, 3600, 50}, {100, 1, 3600, 1}, {100, 3600, 3600, 100}, {100, 0, 0, 1}};
    for (const auto& [gold, left, total, price] : cases) EXPECT_EQ(priceToHurry(gold, left, total), price) << left;
}

TEST(AllianceTables, NeverPayMoreForReturnedGoodsThanTheyCost) {
    TestClient client;
    EXPECT_EQ(allianceltCtrl::sciences().size(), 20u);
    EXPECT_EQ(allianceltCtrl::goods().size(), 20u);
    EXPECT_EQ(allianceTreasureltCtrl::chests().size(), 12u);
    for (const auto& good : allianceltCtrl::goods()) EXPECT_LE(allianceltCtrl::scoreForReturning(good.item), good.score) << good.item;
}
