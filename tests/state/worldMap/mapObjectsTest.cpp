#include "state/worldMap/mapObjects.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/allianceTerritoryDef.h"
#include "base/text/i18n.h"
#include "engine/texture/texture.h"
#include "screens/worldMap/objects/worldMapObject.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/player/gametop.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/hunting.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/terrain.h"
#include "state/worldMap/wilderness.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gMapObjTypeDef;

namespace {
struct MapObjects : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const Uid me = realm.uid();
    const Tile home = tileOf(realm, me);

    template <class Change>
    void change(Change change) {
        ASSERT_EQ(realm.perform("test", [&](Realm&) { return change(), 0; }), 0);
    }
    MapObject nearestField() const {
        return nearestObject(realm, homeKingdom, home, [](const MapObject& object) { return object.type == mapObjTypeResource; }).value();
    }
};

TEST_F(MapObjects, EveryCastleStandsOnLandWithEachResourceNearby) {
    const MapTerrain terrain(homeKingdom);
    for (const Uid lord : lordsOf(realm)) {
        const Tile city = tileOf(realm, lord);
        ASSERT_TRUE(terrain.isOpen(city, gCitySize)) << lord;
        std::set<int> resources;
        for (const MapObject& object : objectsIn(realm, homeKingdom, TileArea{city, city}.grown(15)))
            if (object.type == mapObjTypeResource && distanceBetween(city, object.getTilePoint()) <= 15) resources.insert(object.subType);
        ASSERT_EQ(resources.size(), 5u) << city.x << "," << city.y;
    }
}

TEST_F(MapObjects, NoTwoShareATileAndEachIsFoundByItsIdAndOnAllItsTiles) {
    const std::vector<MapObject> objects = objectsIn(realm, homeKingdom, {{490, 490}, {630, 630}});
    std::set<std::pair<int, int>> taken;
    std::set<int> types;
    for (const MapObject& object : objects) {
        types.insert(object.type);
        ASSERT_EQ(findObject(realm, object.id), object);
        object.area().forEach([&](Tile tile) {
            EXPECT_TRUE(taken.emplace(tile.x, tile.y).second) << tile.x << "," << tile.y;
            EXPECT_EQ(objectAt(realm, homeKingdom, tile), object);
        });
    }
    EXPECT_EQ(types, (std::set{mapObjTypePlayer, mapObjTypeResource, mapObjTypeNpc, mapObjTypeRelics, mapObjTypeCastale, mapObjTypeBattery,
                               mapObjTypeBoss, mapObjTypeFortress, mapObjTypeAllianceBuild, mapObjTypeSuperResource, mapTypeMine,
                               stronghold, nebulaWarBuilding}));
}

TEST_F(MapObjects, EachMonsterBossAndFieldHasARowOfItsOwn) {
    const auto isKnown = [](int type, int subType) {
        const MapObjectKind* kind = findMapObjectKind(type, subType);
        return kind && hasText(kind->name) && engine::hasFrame(frameAtLevel(*kind, 1));
    };
    const std::tuple<const char*, const char*, std::vector<int>> tables[] = {
        {"mapMonsters", "species", {mapObjTypeNpc}},
        {"mapBosses", "bossType", {mapObjTypeBoss, mapTypeAtlantisWarBoss}},
        {"mapFields", "subType", {mapObjTypeResource}},
    };
    for (const auto& [table, column, types] : tables)
        engine::readTable(table, [&](const engine::Cells& cells, std::string_view) {
            int subType = 0;
            cells(column, subType);
            EXPECT_TRUE(std::ranges::any_of(types, [&](int type) { return isKnown(type, subType); }))
                << column << " " << subType << " of " << table
                << ".csv needs a row in mapObjects.csv, with a name and a picture that exist: "
                << "see \"A thing on the map\" in docs/architecture.md";
        });
}

TEST_F(MapObjects, WhatIsUsedUpGrowsAgainFullOnAnotherTile) {
    MapObject field = nearestField();
    field.amount = 7;
    change([&] { updateObject(realm, field); });
    EXPECT_EQ(findObject(realm, field.id)->amount, 7);

    change([&] { removeObject(realm, field.id); });
    const Tile plot = wilderness::plotOf(field.getTilePoint());
    const TileArea around = TileArea::square({plot.x * wilderness::plotSide, plot.y * wilderness::plotSide}, wilderness::plotSide);
    const auto grown = [&] {
        auto objects = objectsIn(realm, homeKingdom, around);
        std::erase_if(objects, [](const MapObject& object) { return object.isCity(); });
        return objects;
    };
    EXPECT_TRUE(grown().empty());
    realm.moveClock(wilderness::regrowSeconds);
    ASSERT_EQ(grown().size(), 1u);
    EXPECT_EQ(grown()[0].subType, field.subType);
    EXPECT_NE(grown()[0].getTilePoint(), field.getTilePoint());
    EXPECT_GT(grown()[0].amount, 7);
    EXPECT_FALSE(findObject(realm, field.id));
}

TEST_F(MapObjects, OnePutNearACityTakesAFreeTileAndVanishesAtItsEnd) {
    MapObject site = newMapObject(mapObjTypeTreasure);
    site.until = realm.now() + 60;
    const size_t before = objectsIn(realm, homeKingdom, TileArea{home, home}.grown(15)).size();
    change([&] { site = putObjectNear(realm, site, me).value(), putObjectNear(realm, site, me); });
    EXPECT_EQ(objectsIn(realm, homeKingdom, TileArea{home, home}.grown(15)).size(), before + 2);
    change([&] {
        EXPECT_FALSE(putObject(realm, site, homeKingdom, site.getTilePoint()));
        EXPECT_FALSE(putObject(realm, site, homeKingdom, home));
        EXPECT_FALSE(putObject(realm, site, homeKingdom, {-1, 5}));
    });
    realm.moveClock(60);
    EXPECT_FALSE(findObject(realm, site.id));
    change([&] { EXPECT_TRUE(putObject(realm, newMapObject(mapObjTypeTreasure), homeKingdom, site.getTilePoint())); });
    EXPECT_FALSE(findObject(realm, site.id)) << "another one stands there";
}

TEST_F(MapObjects, TheModeAnswersWhereHeIsAndOutlastsALogin) {
    using namespace worldMapDefine;
    const struct {
        const char* name;
        bool (*isIn)();
        bool war, barsSoldiers;
    } modes[] = {{"conquest", isInKingdomBattle, false, false}, {"pyramid", isInPyramid, true, true},
                 {"legendLord", isInLegendLord, true, false},   {"remains", isInRemains, true, true},
                 {"trial", isInNewTrial, true, true},           {"radiance", isInRadiance, true, false},
                 {"atlantis", isInAtlantis, true, true},        {"nebula", isInNebula, true, true}};
    for (const auto& mode : modes) {
        SCOPED_TRACE(mode.name);
        client.command(std::string("cheat mapMode ") + mode.name);
        client.command("login");
        for (const auto& other : modes) EXPECT_EQ(other.isIn(), &other == &mode);
        EXPECT_EQ(isInWar(), mode.war);
        EXPECT_EQ(isInWarForbidSoldier(true), mode.barsSoldiers);
        EXPECT_EQ(objectAt(realm, gametop::getMapID(), tileOf(realm, me))->holder, me);
        EXPECT_NE(gametop::getMapID(), homeKingdom);
    }
    client.command("cheat mapMode home");
    EXPECT_FALSE(inInCrossWar());
    EXPECT_EQ(cityPlaceOf(realm, me), (CityPlace{homeKingdom, home}));
}

TEST_F(MapObjects, LandGoesToTheOlderFinishedBuilding) {
    client.command("cheat alliance OAS 2");
    const int64_t ours = allianceIdOf(realm, me), theirs = ours + 1;
    const auto fort = [&](int64_t aid, Tile tile, int status) {
        MapObject building = newAllianceBuilding(aid, gAllianceBuilding::FORT);
        building.status = status;
        change([&] { putObject(realm, building, homeKingdom, tile).value(); });
        realm.moveClock(1);
    };
    fort(ours, {45, 40}, gAllianceBuildingStatus::PERFECT);
    fort(theirs, {40, 40}, gAllianceBuildingStatus::PERFECT);
    fort(theirs, {60, 40}, gAllianceBuildingStatus::BUILDING);
    const AllianceLand land(realm, homeKingdom, {{30, 30}, {70, 50}});
    const std::pair<int, int64_t> owners[] = {{36, 0}, {37, theirs}, {41, theirs}, {42, ours}, {49, ours}, {50, 0}, {60, 0}};
    for (const auto& [x, aid] : owners) EXPECT_EQ(land.ownerOf({x, 40}), aid) << x;
    for (const int x : {41, 42, 48, 49, 50, 51}) EXPECT_EQ(land.isAtEdgeOf(ours, {x, 40}), x == 49 || x == 50) << x;
    for (const int x : {35, 36, 37, 38}) EXPECT_EQ(land.isAtEdgeOf(theirs, {x, 40}), x == 36 || x == 37) << x;
    for (const int y : {35, 36, 37, 38, 43, 44, 45, 46})
        EXPECT_EQ(AllianceLand(realm, homeKingdom, {{46, y}, {46, y}}).isAtEdgeOf(ours, {46, y}), y == 36 || y == 37 || y == 44 || y == 45)
            << y;
}

TEST_F(MapObjects, FirstKillsOpenTheNextLevelAndBossRewardsEndForTheDay) {
    EXPECT_EQ(maxMonsterLevelOf(realm, me), 1);
    change([&] { noteMonsterKilled(realm, me, 1); });
    EXPECT_EQ(maxMonsterLevelOf(realm, me), 2);
    change([&] { noteMonsterKilled(realm, me, 2), noteMonsterKilled(realm, me, 1); });
    int taken = 0;
    change([&] {
        while (takeBossReward(realm, me, gBossType::boss, BossReward::Kill)) ++taken;
    });
    EXPECT_EQ(taken, findBoss(gBossType::boss)->killsPerDay);
    realm.moveClock(nextTurn(Period::Day, realm.now()) - realm.now() - 1);
    EXPECT_FALSE(hasBossReward(realm, me, gBossType::boss, BossReward::Kill));
    EXPECT_TRUE(hasBossReward(realm, me, gBossType::boss, BossReward::Attack));
    EXPECT_TRUE(hasBossReward(realm, me, gBossType::mirajBoss, BossReward::Kill));
    realm.moveClock(1);
    change([&] { EXPECT_TRUE(takeBossReward(realm, me, gBossType::boss, BossReward::Kill)); });
    EXPECT_EQ(maxMonsterLevelOf(realm, me), 3);
}
}  // namespace
