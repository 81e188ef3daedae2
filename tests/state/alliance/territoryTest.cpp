#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "base/constants/gameIDDef.h"
#include "state/alliance/allianceDesRead.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/territory/allianceBuild.h"
#include "state/alliance/territory/allianceGuideCtrl.h"
#include "state/alliance/territory/allianceTerritoryAPI.h"
#include "state/alliance/territory/placing.h"
#include "state/alliance/territory/warehouse.h"
#include "state/items/possessions.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/population.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"

using namespace gAllianceBuilding;
using namespace gAllianceBuildingStatus;

namespace {
class TerritoryRules : public testing::Test {
protected:
    TestClient client;
    Realm& realm = Realm::running();
    Uid me = realm.uid();

    int64_t own() const { return allianceIdOf(realm, me); }
    void cheat(const std::string& words) { client.command("cheat " + words); }
    ErrCode act(const std::function<ErrCode()>& rule) {
        return realm.perform("test", [&](Realm&) { return rule(); });
    }
    ErrCode build(int64_t kind, Tile tile) {
        return act(
            [&] { return kind >= firstAllianceResourceBid ? buildResource(realm, me, kind, tile) : buildOnLand(realm, me, kind, tile); });
    }
    /// On the way out from a building, the first tile that the realm allows.
    Tile placeFor(int64_t kind, const LandBuilding& beside, int along = 1) {
        MapObject wanted = newLandObject(own(), kind);
        wanted.mapId = beside.mapId;
        for (int away = 2; away < 14; ++away)
            for (int aside = -4; aside <= 4; ++aside) {
                wanted.x = beside.tile.x + along * away, wanted.y = beside.tile.y + aside;
                if (mayBuild(realm, wanted)) return wanted.getTilePoint();
            }
        return {};
    }
    void pass(int64_t seconds) { client.command("clock " + std::to_string(seconds)); }
};

TEST_F(TerritoryRules, EveryAllianceBeginsWithAPalaceFlagsAMineAndAFarm) {
    for (const int64_t aid : alliancesOf(realm, homeKingdom)) {
        SCOPED_TRACE(findAlliance(realm, aid)->abbr);
        EXPECT_TRUE(landBuildingOf(realm, aid, PALACE));
        EXPECT_TRUE(landBuildingOf(realm, aid, firstAllianceResourceBid));
        EXPECT_GE(flagCountOf(realm, aid), 2);
        EXPECT_FALSE(realm.read<Territory>(aid).mines.empty());
        EXPECT_EQ(spendingsOf(realm, aid).size(), landBuildingsOf(realm, aid).size()) << "no more is in its book than stands";
    }
}

TEST_F(TerritoryRules, OfficersPlaceWhatRankPriceAndLandAllow) {
    cheat("alliance OAS 3");
    const LandBuilding palace = *landBuildingOf(realm, own(), PALACE);
    const Tile flagPlace = placeFor(FLAG, palace), fortPlace = placeFor(FORT, palace);
    EXPECT_EQ(build(FLAG, flagPlace), gErrDef::ERR_NO_PERMISSION);
    cheat("rank 4");
    cheat("alliancePoints 50");
    EXPECT_EQ(build(FLAG, flagPlace), allianceErrors::tooFewPoints);
    cheat("alliancePoints 100000");
    EXPECT_EQ(build(PALACE, fortPlace), gErrDef::ERR_NO_PERMISSION) << "the leader's alone";
    EXPECT_EQ(build(FLAG, {palace.tile.x + 60, palace.tile.y}), mapErrors::tileNotAllowed);
    cheat("allianceStock 0");
    EXPECT_EQ(build(FORT, fortPlace), territoryErrors::tooFewResources);
    cheat("allianceStock 100");

    const auto flags = VeskDGetCtrl<allianceTerritoryAPI>().getAllianceFlagCount();
    const int64_t price = VeskDGetCtrl<allianceTerritoryAPI>().getCreateBuildingBonusCount(FLAG, flags + 1);
    EXPECT_EQ(build(FLAG, flagPlace), 0);
    EXPECT_EQ(alliancePointsOf(realm, own()), 100000 - price);
    EXPECT_EQ(spendingsOf(realm, own()).front().costBonus, price);
    EXPECT_EQ(build(FORT, fortPlace), 0);
    EXPECT_EQ(build(FORT, placeFor(FORT, palace, -1)), territoryErrors::standsAlready);
    EXPECT_EQ(build(firstAllianceResourceBid + 1, placeFor(firstAllianceResourceBid + 1, palace)), territoryErrors::oneAtATime);
    EXPECT_EQ(build(firstAllianceResourceBid + 4, placeFor(firstAllianceResourceBid + 4, palace)), territoryErrors::locked);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(build(FLAG, placeFor(FLAG, palace, i % 2 ? 1 : -1)), 0) << i;
    EXPECT_EQ(build(FLAG, placeFor(FLAG, palace)), territoryErrors::tooManySites);
    act([&] { return ++realm.of<Territory>(own()).takenDown[FLAG], 0; });
    EXPECT_EQ(build(FLAG, placeFor(FLAG, palace)), 0) << "one that lost its land needs no builders";
    EXPECT_EQ(build(FLAG, placeFor(FLAG, palace)), territoryErrors::tooManySites) << "the next one does";
}

TEST_F(TerritoryRules, TheLeaderTakesAndGivesBackTheRightToEachKind) {
    cheat("alliance OAS 4");
    cheat("alliancePoints 100000");
    cheat("allianceStock 100");
    if (const LandBuilding* altar = landBuildingOf(realm, own(), ALTAR)) act([&] { return removeBuilding(realm, altar->id), 0; });
    const Uid leader = findAlliance(realm, own())->leader();
    for (const auto& [kind, right] :
         {std::pair{FLAG, gAPermission::BANDD_FLAG}, {ALTAR, gAPermission::BANDD_ALTAR}, {FORT, gAPermission::SET_BUILDING}}) {
        const Tile place = placeFor(kind, *landBuildingOf(realm, own(), PALACE));
        const auto let = [&](bool may) {
            return act([&] { return modifyPermissions(realm, leader, {{right, {{gAllianceRank::R4, may}}}}); });
        };
        ASSERT_EQ(let(false), 0) << kind;
        EXPECT_EQ(build(kind, place), gErrDef::ERR_NO_PERMISSION) << kind;
        ASSERT_EQ(let(true), 0) << kind;
        EXPECT_EQ(build(kind, place), 0) << kind;
    }
}

TEST_F(TerritoryRules, OfficersBuildByThemselvesWhatAMemberCannot) {
    cheat("alliance OAS 2");
    client.command("habits extendLand");
    const int64_t flags = flagCountOf(realm, own());
    const auto mainBuildings = [&] { return VeskDGetCtrl<allianceTerritoryAPI>().getAllBuildingPos().size() - flagCountOf(realm, own()); };
    const size_t before = mainBuildings();
    client.command("open allianceWarehouseView");
    for (int hour = 0; hour < 48; ++hour) pass(span::hour);
    EXPECT_GT(mainBuildings(), before);
    client.command("expect see allianceWarehouseUseSingle#" + std::to_string(spendingsOf(realm, own()).size()));
    EXPECT_LT(flagCountOf(realm, own()), flags + 10) << "the land grows slowly";
}

TEST_F(TerritoryRules, AFireIsOutlastedOnceAndASecondOneDestroys) {
    cheat("alliance OAS 5");
    const LandBuilding palace = *landBuildingOf(realm, own(), PALACE);
    const size_t flags = flagCountOf(realm, own());
    ASSERT_GT(flags, 3);
    const auto status = [&] { return VeskDGetCtrl<allianceTerritoryAPI>().getMainBuilding(PALACE).status; };
    const auto burn = [&] { act([&] { return setOnFire(realm, palace.id), 0; }); };
    const int bonus = effectOf(realm, me, gBuffEffect::GATHER_SPEED_BOOST);
    burn();
    EXPECT_LT(effectOf(realm, me, gBuffEffect::GATHER_SPEED_BOOST), bonus);
    EXPECT_EQ(act([&] { return demolishOnLand(realm, me, palace.id); }), territoryErrors::palaceBurns);
    pass(2 * span::hour + 1);
    EXPECT_EQ(status(), RECOVERING);
    burn();
    pass(2 * span::hour + 1);
    EXPECT_EQ(status(), DESTROY);
    EXPECT_EQ(flagCountOf(realm, own()), 0) << "without a palace nothing holds the land";
    EXPECT_EQ(VeskDGetCtrl<allianceTerritoryAPI>().getRecycleBuildings().front().count, int64_t(flags));
    EXPECT_FALSE(findObject(realm, palace.id));

    cheat("alliancePoints 100000");
    EXPECT_EQ(build(PALACE, palace.tile), territoryErrors::stillClosed);
    pass(4 * span::hour);
    EXPECT_EQ(build(PALACE, palace.tile), 0);
    cheat("finishBuildings");
    EXPECT_EQ(status(), PERFECT);
    const Tile place = placeFor(FLAG, *landBuildingOf(realm, own(), PALACE));
    EXPECT_EQ(build(FLAG, place), 0);
    EXPECT_EQ(landBuildingOf(realm, own(), FLAG)->status, PERFECT) << "one that was taken down stands at once";
}

TEST_F(TerritoryRules, GoldRestoresForMembersOfADayAndPointsForOfficers) {
    cheat("alliance OAS 3");
    client.realm().give(gIDDef::GOLD, 5000);
    const int64_t palace = landBuildingOf(realm, own(), PALACE)->id;
    const auto restore = [&](int costType) { return act([&] { return restoreOnLand(realm, me, palace, costType); }); };
    using namespace gAllianceBuildingRestoreCostType;
    EXPECT_EQ(restore(GOLD), territoryErrors::unharmed);
    cheat("allianceBuilding 1 burn");
    cheat("joined 80000");
    EXPECT_EQ(restore(GOLD), territoryErrors::tooNew);
    EXPECT_EQ(restore(BONUS), gErrDef::ERR_NO_PERMISSION);
    cheat("joined 90000");
    EXPECT_EQ(restore(GOLD), 0);
    EXPECT_EQ(findLandBuilding(realm, palace)->status, PERFECT);

    cheat("rank 4");
    cheat("allianceBuilding 1 burn");
    act([&] { return addAlliancePoints(realm, own(), -alliancePointsOf(realm, own())), 0; });
    EXPECT_EQ(restore(BONUS), allianceErrors::tooFewPoints);
}

TEST_F(TerritoryRules, LandYieldsByTheHourForMembersAndTheWarehouseAndIsTaxed) {
    cheat("alliance OAS 5");
    cheat("allianceStock 10");
    act([&] {
        realm.of<Territory>(own()).mines = {{6001, 2}};
        return paceMines(realm, own()), 0;
    });
    auto& land = VeskDGetCtrl<allianceBuild>();
    land.reqGetAllianceResMineProfit();
    client.frames(2);
    const double stock = warehouseStockOf(realm, own())[gIDDef::FOOD];
    const int64_t food = countOf(realm, me, gIDDef::FOOD);
    pass(3 * span::hour);
    EXPECT_EQ(land.getRes().at(gIDDef::FOOD), 3 * 2 * 6000);
    EXPECT_NEAR(warehouseStockOf(realm, own())[gIDDef::FOOD] - stock, 3 * 2 * 6000, 10);
    land.reqGetAllianceResMineProfit();
    client.frames(2);
    EXPECT_GE(countOf(realm, me, gIDDef::FOOD), food + 3 * 2 * 6000);
    EXPECT_EQ(land.getResTotal(), 0);
    pass(3 * span::day);
    EXPECT_EQ(land.getRes().at(gIDDef::FOOD), 24 * 2 * 6000) << "no more than a day's";
    act([&] {
        realm.of<Territory>(own()).mines = {{6001, 1}};
        return paceMines(realm, own()), 0;
    });
    EXPECT_EQ(land.getRes().at(gIDDef::FOOD), 24 * 2 * 6000) << "of land that was lost since, too";
    pass(6 * span::hour);
    EXPECT_EQ(land.getRes().at(gIDDef::FOOD), (18 * 2 + 6) * 6000);
    act([&] {
        realm.of<Territory>(own()).mines = {{6001, 3}};
        return paceMines(realm, own()), 0;
    });
    pass(6 * span::hour);
    EXPECT_EQ(land.getRes().at(gIDDef::FOOD), (12 * 2 + 6 + 6 * 3) * 6000) << "however often it changes in a day";

    MapObject field = newMapObject(gMapObjTypeDef::mapObjTypeResource, 2, 1);
    const LandBuilding& palace = *landBuildingOf(realm, own(), PALACE);
    field.mapId = palace.mapId, field.x = palace.tile.x - 1, field.y = palace.tile.y;
    ItemStack kept;
    act([&] { return kept = payTax(realm, me, field, {gIDDef::FOOD, 1000}), 0; });
    EXPECT_EQ(kept.count, 950);
    act([&] { return kept = payTax(realm, me, field, {gIDDef::FOOD, 19}), 0; });
    EXPECT_EQ(kept.count, 19);
    EXPECT_EQ(taxesOf(realm, own()).front().res, (ItemStack{gIDDef::FOOD, 50})) << "nothing is written of nothing";
}

TEST_F(TerritoryRules, ATaxPaidBetweenTwoPagesOfTheLogBringsNoLineTwice) {
    cheat("alliance OAS 4");
    const std::vector<TaxRecord> before = taxesOf(realm, own());
    const LandBuilding palace = *landBuildingOf(realm, own(), PALACE);
    MapObject field = newMapObject(gMapObjTypeDef::mapObjTypeResource, 2, 1);
    field.mapId = palace.mapId, field.x = palace.tile.x - 1, field.y = palace.tile.y;

    MESSAGE_ALLIANCE_GET_TAXRECORD_SUCCESS page;
    VeskDAddMessage<MESSAGE_ALLIANCE_GET_TAXRECORD_SUCCESS>(engine::ownerKey("test"), [&](auto& answer) { page = answer; });
    auto& log = VeskDGetCtrl<allianceTerritoryAPI>();
    std::vector<int64_t> times;
    for (std::optional<int64_t> cursor; times.empty() || page.more; cursor = page.nextReqFlag) {
        log.loadTaxRecordList(cursor, 10);
        client.frames(2);
        ASSERT_FALSE(page.data.empty());
        for (const TaxRecord& record : page.data) times.push_back(record.t);
        act([&] { return payTax(realm, me, field, {gIDDef::FOOD, 1000}), 0; });
    }
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
    std::vector<int64_t> expected;
    for (const TaxRecord& record : before) expected.push_back(record.t);
    EXPECT_EQ(times, expected);
}

TEST_F(TerritoryRules, AGrantDividesTheStockAndOnlyTheLeaderGivesIt) {
    cheat("alliance OAS 4");
    cheat("allianceStock 50");
    cheat("post 2");
    const auto grant = [&] { return act([&] { return grantTaxes(realm, me, gIDDef::FOOD); }); };
    EXPECT_EQ(grant(), gErrDef::ERR_NO_PERMISSION);
    cheat("rank 5");
    const int64_t before = countOf(realm, me, gIDDef::FOOD), members = std::ssize(membersOf(realm, own()));
    EXPECT_EQ(grant(), 0);
    EXPECT_NEAR(double(countOf(realm, me, gIDDef::FOOD) - before), 10'000'000. / double(members), 5);
    EXPECT_NE(grant(), 0) << "too little is left";
}

TEST_F(TerritoryRules, ANewAccountsCityMakesWayForWhatWasBuiltBefore) {
    cheat("alliance OAS 5");
    const Tile next = populationOf(realm).playersTiles[1];
    act([&] { return standBuilding(realm, own(), FORT, homeKingdom, next), 0; });
    client.command("login second");
    const MapObject city = cityObjectOf(realm, realm.uid());
    ASSERT_NE(city.holder, me);
    EXPECT_EQ(objectsIn(realm, homeKingdom, city.area()).size(), 1);
    EXPECT_NE(city.getTilePoint(), next);
}

TEST_F(TerritoryRules, TheGuideMovesACityBesideThePalaceAndRewardsOnce) {
    cheat("alliance OAS 2");
    cheat("mapCity me 300 700");
    auto& guide = VeskDGetCtrl<allianceGuideCtrl>();
    EXPECT_EQ(guide.getGuideStauts(), allianceGuideCtrl::stepIsOpen);
    guide.reqRandomPoint();
    client.frames(2);
    EXPECT_EQ(guide.getGuideStauts(), allianceGuideCtrl::rewardWaits);
    const int64_t gold = countOf(realm, me, gIDDef::GOLD);
    for (int i = 0; i < 2; ++i) guide.reqGuideReward();
    client.frames(2);
    EXPECT_EQ(guide.getGuideStauts(), allianceGuideCtrl::claimed);
    EXPECT_EQ(countOf(realm, me, gIDDef::GOLD), gold + 200);
}
}  // namespace
