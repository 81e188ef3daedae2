#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "state/alliance/territory/buildings.h"
#include "state/alliance/territory/warehouse.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/worldMapDefine.h"

using namespace worldMapDefine;

namespace {
struct AtTheAlliancesBuildings : testing::Test {
    TestClient client;
    Realm& realm = Realm::running();
    const bool started = play::leadTo("member").ok;
    const Uid me = realm.uid();
    const int64_t aid = allianceIdOf(realm, me);

    const LandBuilding& put(const std::string& kind, int64_t bid) {
        client.command("cheat mapPut " + kind);
        return *landBuildingOf(realm, aid, bid);
    }
    /// Whether it came to that within so many hours.
    template <class Test>
    bool comesTrue(std::string_view habit, int hours, Test isTrue) {
        realm.perform("wake", [&](Realm&) { return Habit::all().at(habit)->wake(realm), 0; });
        for (int turn = 0; turn < 4 * hours && !isTrue(); ++turn) {
            realm.moveClock(span::hour / 4);
            client.frames(1);
        }
        return isTrue();
    }
};
}  // namespace

TEST_F(AtTheAlliancesBuildings, AlliesBuildWhatTheirOfficersHavePlaced) {
    const int64_t id = put("fort", gAllianceBuilding::FORT).id;
    realm.perform("site", [&](Realm&) { return bringBuildingTo(realm, id, gAllianceBuildingStatus::BUILDING), 0; });
    EXPECT_TRUE(comesTrue("workOnLand", 3, [&] { return findLandBuilding(realm, id)->work.perSecond > 0; }));
    EXPECT_NEAR(findLandBuilding(realm, id)->work.perSecond, double(soldiersIn(marchesAt(realm, id))) / 1000, 0.001)
        << "a thousand soldiers do a point each second";
}

TEST_F(AtTheAlliancesBuildings, OthersSetFireToWhatNobodyGuards) {
    const auto isBurning = [&] {
        return std::ranges::any_of(landBuildingsOf(realm, aid),
                                   [](const LandBuilding* each) { return each->status == gAllianceBuildingStatus::BURNING; });
    };
    EXPECT_TRUE(comesTrue("besiege", 72, isBurning));
}

TEST_F(AtTheAlliancesBuildings, LordsFightForTheStrongholdsOfTheDay) {
    const auto isStorm = [](const MarchRecord& march) {
        return march.goal.type == gMapObjTypeDef::stronghold && march.purpose == worldMapTipButtonType_zhanling;
    };
    EXPECT_TRUE(comesTrue("stronghold", 8, [&] { return !marchesThat(realm, isStorm).empty(); }));
}

/// At the farm, on the alliance's own land.
TEST_F(AtTheAlliancesBuildings, WhoGathersPaysHisTaxAndNeedsACastle) {
    const LandBuilding* farm = landBuildingOf(realm, aid, firstAllianceResourceBid);
    ASSERT_TRUE(farm);
    const MarchOrder order{.purpose = worldMapTipButtonType_caiji, .goal = farm->id};
    client.command("cheat city 5");
    EXPECT_EQ(realm.perform("gather", [&](Realm&) { return sendBestTroops(realm, me, order); }), gErrDef::Err_CASTLE_LEVEL_IS_NOT_REACHED);
    client.command("cheat city 16");
    int64_t id = 0;
    const double before = warehouseStockOf(realm, aid)[gIDDef::FOOD];
    ASSERT_EQ(realm.perform("gather",
                            [&](Realm&) {
                                const ErrCode err = sendBestTroops(realm, me, order, 1, &id);
                                if (!err) finishStage(realm, id);
                                return err;
                            }),
              0);
    const MarchRecord& march = *findMarch(realm, id);
    const int64_t full = march.yield.front().count;
    const auto promised = mapCtrl().getMarchFigures(
        {.purpose = order.purpose, .troops = march.troops, .heroes = march.heroes, .arms = march.arms}, *findObject(realm, farm->id));
    const int64_t works = march.ends - realm.now();
    realm.moveClock(works / 2);
    const MapObject mine = *findObject(realm, farm->id);
    const auto [perHour, byNow] = mapCtrl().getSuperResCollInfo(mine.iid, mine.x, mine.y);
    realm.perform("finish", [&](Realm&) { return finishStage(realm, id), 0; });
    const int64_t kept = findMarch(realm, id)->load.front().count;
    EXPECT_NEAR(double(byNow), double(kept) / 2, 0.01 * double(kept));
    EXPECT_NEAR(double(perHour), double(kept * span::hour / works), 1);
    EXPECT_EQ(full - kept, full * taxRateOf(realm, aid) / 1000);
    EXPECT_EQ(promised.yield.count, kept);
    EXPECT_NEAR(warehouseStockOf(realm, aid)[gIDDef::FOOD] - before, double(full - kept), 1);
}
