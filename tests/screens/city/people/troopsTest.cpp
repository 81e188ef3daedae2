#include <gtest/gtest.h>

#include "app/MyApp.h"
#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/factionDef.h"
#include "base/records/mainCity.h"
#include "engine/dev/log.h"
#include "engine/store/table.h"
#include "screens/city/buildings/cityBuildSpritePool.h"
#include "screens/city/people/cityBuildHorseFlag.h"
#include "screens/city/people/cityBuildSoldierPool.h"
#include "screens/city/people/cityBuildSoldiersMatrix.h"
#include "state/army/army.h"
#include "state/army/armyCtrl.h"
#include "state/city/city.h"
#include "state/player/lord.h"
#include "ui/nodes/soldierPictures.h"

using namespace BUILDID;
using engine::Vec2;

// --- Standing formations

static std::string shown(const std::vector<cityBuildSoldiersMatrix::Troops>& troops, int slots = 30) {
    std::string line;
    for (const auto& formation : cityBuildSoldiersMatrix::getConvertedMatrixData(troops, slots))
        line += (line.empty() ? "" : " ") + std::to_string(formation.bid) + ":" + std::to_string(formation.soldierNumber);
    return line;
}
static std::string times(int count, const std::string& formation) {
    std::string line;
    for (int i = 0; i < count; ++i) line += (i ? " " : "") + formation;
    return line;
}

TEST(Formations, ShowHowManyTroopsThereAre) {
    const struct {
        std::vector<cityBuildSoldiersMatrix::Troops> troops;
        std::string formations;
    } cases[] = {{{}, ""},
                 {{{STABLES, 1}}, "116:1"},
                 {{{STABLES, 36}}, "116:1"},
                 {{{STABLES, 37}}, "116:2"},
                 {{{STABLES, 1000}}, "116:10 116:10 116:8"},
                 {{{CHARIOT_PLANT, 1000}}, "118:18 118:18 118:14"},
                 {{{BARRACKS, 1000}}, "119:2 119:2 119:2"},
                 {{{STABLES, 10800}}, times(30, "116:10")},
                 {{{STABLES, 10801}}, times(30, "116:10")},
                 {{{STABLES, 500}, {RANGE, 100}}, "116:10 116:4 117:5"},
                 {{{STABLES, 20000}, {RANGE, 5000}}, times(23, "116:10") + " " + times(6, "117:18") + " 117:1"},
                 {{{CHARIOT_PLANT, 5000}, {RANGE, 5000}, {STABLES, 800}, {BARRACKS, 100}},
                  times(13, "118:18") + " " + times(13, "117:18") + " 116:10 116:10 116:3 119:1"}};
    for (const auto& [troops, formations] : cases) EXPECT_EQ(shown(troops), formations);
    const std::pair<int64_t, const char*> elite[] = {
        {180, "302:1"}, {181, "302:2"}, {361, "302:2 302:1"}, {541, "302:2 302:2"}, {9000, "302:2 302:2"}};
    for (const auto& [number, formations] : elite) EXPECT_EQ(shown({{ELITE_PALACE, number}}, 2), formations) << number;
    EXPECT_EQ(cityBuildSoldiersMatrix::getAdjustedSoldierNumber(STABLES, 200), 7.5);
    EXPECT_EQ(cityBuildSoldiersMatrix::getAdjustedSoldierNumber(RANGE, 120), 6);
}

TEST(Formations, FollowTheCountsAndAreClearedWithThem) {
    TestClient client;
    auto& army = client.realm()->player<Army>();
    const auto view = engine::create<cityBuildSoldiersMatrix>(cityBuildConstDef::matrixType::normal);
    const auto standing = [&] {
        std::vector<engine::Node*> all;
        for (const auto& formation : view->node().children())
            if (formation->visible()) all.push_back(formation.get());
        return all;
    };
    army.healthy = {{501, 500}, {601, 100}};
    view->updateMatrixs();
    ASSERT_EQ(standing().size(), 3u);
    EXPECT_EQ(standing()[0]->position(), Vec2(-26, 233));
    EXPECT_EQ(standing()[0]->children().size(), 10u);
    const auto before = standing();
    army.healthy[501] = 530;
    view->updateMatrixs();
    EXPECT_EQ(standing(), before) << "the one that grew comes straight back";
    army.healthy = {{501, 100}};
    view->updateMatrixs();
    EXPECT_EQ(standing().size(), 1u);
    army.healthy.clear();
    view->updateMatrixs();
    EXPECT_TRUE(standing().empty());
    EXPECT_EQ(view->getLastSoldierMatrixPosArrayByBid(STABLES).at, Vec2(388 + 16, 468 + 6) - Vec2(470, 220)) << "every row has a way in";
}

// --- Marches

TEST(Marches, EveryLayoutFitsItsField) {
    TestClient client;
    const int64_t counts[] = {0, 9, 10, 159, 160, 599, 999, 1000};
    const int soldiers[] = {0, 1, 2, 3, 4, 5, 6, 7};
    for (int i = 0; i < 8; ++i) {
        cityBuildTroopsMatrix::March march{.realSoldierNumber = counts[i]};
        const auto group = engine::create<cityBuildTroopsMatrix>(int64_t(RANGE), march);
        ASSERT_EQ(int(group->soldiers().size()), soldiers[i]);
        for (const char* angle : {"n", "s", "w", "wn", "ws", "e", "en", "es"}) {
            for (const auto& soldier : group->soldiers()) soldier->setPosition({999, 999});
            group->updateSoldierPos(angle);
            std::set<std::pair<float, float>> places;
            for (const auto& soldier : group->soldiers()) places.emplace(soldier->position().x, soldier->position().y);
            EXPECT_EQ(int(places.size()), soldiers[i]) << angle;
            EXPECT_FALSE(places.contains({999, 999})) << angle;
        }
    }
    const auto riders = engine::create<cityBuildTroopsMatrix>(int64_t(STABLES), cityBuildTroopsMatrix::March{.realSoldierNumber = 200});
    const Vec2 places[] = {{30, 30}, {50, 30}, {30, 70}, {50, 70}};
    const float layers[] = {31, 32, 21, 22};
    for (size_t i = 0; i < 4; ++i) {
        EXPECT_EQ(riders->soldiers()[i]->position(), places[i] - Vec2(50));
        EXPECT_EQ(riders->soldiers()[i]->z(), layers[i]);
    }
    EXPECT_EQ(engine::create<cityBuildTroopsMatrix>(int64_t(BARRACKS), cityBuildTroopsMatrix::March{.realSoldierNumber = 5000})
                  ->soldiers()
                  .size(),
              6u);
}

TEST(Marches, TrainedSoldiersWalkToTheOthers) {
    TestClient client;
    client.frames(2);
    client.realm()->player<City>().cells.push_back({.index = 1060, .bid = CHARIOT_PLANT, .lv = 1});
    MyApp::login(MyApp::account());
    client.frames(2);
    auto& army = client.realm()->player<Army>();
    army.trained[CHARIOT_PLANT] = {401, 300};
    int arrivals = 0;
    VeskDAddMessage<MESSAGE_MAINCITYVIEW_UPDATE_SOLDIER_MATRIXS>(engine::ownerKey("test"),
                                                                 [&](auto& arrived) { arrivals += arrived.bid == CHARIOT_PLANT; });
    VeskDGetCtrl<armyCtrl>().getTrainArmyReq(CHARIOT_PLANT);
    client.wait(3);
    const auto* walking = client.sees("march_118") ? play::find("march_118") : nullptr;
    ASSERT_TRUE(walking);
    const Vec2 then = walking->position();
    client.wait(1);
    EXPECT_NE(walking->position(), then);
    EXPECT_EQ(arrivals, 0);
    client.wait(40);
    EXPECT_EQ(arrivals, 1);
    EXPECT_FALSE(client.sees("march_118"));
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

// --- Pools

TEST(SoldierPool, GivesBackWhatStoodAsItWasAndTheRestWithAnotherFrame) {
    using namespace worldMapDefine;
    TestClient client;
    cityBuildSoldierPool.removeAll();
    const auto fresh = cityBuildSoldierPool.getSoldierSprite(soldierType_BuBing, "wn");
    EXPECT_FALSE(fresh.fromPool);
    cityBuildSoldierPool.addToSoldierPool(soldierType_BuBing, "", fresh.sprite);
    const auto rider = cityBuildSoldierPool.getSoldierSprite(soldierType_QiBing, "wn");
    EXPECT_TRUE(rider.fromPool);
    EXPECT_EQ(rider.sprite->frame(), "qibing_gj_wn_01.png");
    cityBuildSoldierPool.addToSoldierPool(soldierType_QiBing, "wn", rider.sprite);
    EXPECT_FALSE(cityBuildSoldierPool.getSoldierSprite(soldierType_QiBing, "n").fromPool);
    EXPECT_FALSE(cityBuildSoldierPool.getSoldierSprite(soldierType_JingYing, "wn").fromPool) << "the elite are no ordinary soldiers";
    EXPECT_EQ(cityBuildSoldierPool.getSoldierSprite(soldierType_QiBing, "wn", "05").sprite, rider.sprite);
    EXPECT_EQ(rider.sprite->frame(), "qibing_gj_wn_01.png");
}

TEST(SpritePool, HasGoodsReadyUntilItIsEmptied) {
    TestClient client;
    cityBuildSpritePool.removeAll();
    EXPECT_EQ(cityBuildSpritePool.getSprite(STEEL)->frame(), "stone_1.png");
    cityBuildSpritePool.init();
    cityBuildSpritePool.init();
    ASSERT_TRUE(cityBuildSpritePool.getAnimation("animation_crystal"));
    for (int i = 0; i < 20; ++i) EXPECT_EQ(cityBuildSpritePool.getSprite(STEEL)->frame(), "food_1.png");
    EXPECT_EQ(cityBuildSpritePool.getSprite(STEEL)->frame(), "stone_1.png");
    cityBuildSpritePool.removeAll();
    EXPECT_FALSE(cityBuildSpritePool.getAnimation("animation_crystal"));
}

// --- The wanderer

TEST(Wanderer, SeldomTurnsBack) {
    using namespace cityBuildHorseFlag;
    TestClient client;
    setPrePoint({});
    EXPECT_EQ(getEndPoint(2), 1);
    setPrePoint(1);
    std::map<int, int> chosen;
    constexpr int draws = 6000;
    for (int i = 0; i < draws; ++i) ++chosen[getEndPoint(2)];
    EXPECT_NEAR(chosen[1], draws * 0.2, draws * 0.04);
    EXPECT_NEAR(chosen[3], draws * 0.4, draws * 0.04);
    EXPECT_NEAR(chosen[7], draws * 0.4, draws * 0.04);
    EXPECT_EQ(getEndPoint(12), 11);
    EXPECT_EQ(getPosByIndex(14), Vec2(2365, 1020));
    EXPECT_EQ(getZorderByIndex(26), 55);
    EXPECT_EQ(getAreaByPos({2520, 1800}), 1);
    EXPECT_FALSE(getAreaByPos({0, 0}));
}

TEST(Wanderer, WalksAlongStreetsInBothCities) {
    using namespace cityBuildHorseFlag;
    TestClient client;
    engine::reloadTables();
    const int faults = engine::errorsLogged();
    for (const auto& [faction, waypoints] :
         {std::pair(FACTION_TYPE::FACTION_NORMAL, 31u), std::pair(FACTION_TYPE::FACTION_BYZANTINE, 27u)}) {
        client.realm()->player<Lord>().faction = faction;
        setPrePoint({});
        std::set<int> seen;
        for (int walk = 0; walk < 200; ++walk) {
            const int begin = getBeginPoint();
            for (int step = 0, point = begin; step < 50; ++step) {
                const int next = getEndPoint(point);
                setPrePoint(point);
                const Vec2 way = getGroundByIndex(next) - getGroundByIndex(point);
                EXPECT_NEAR(std::abs(way.y * 2), std::abs(way.x), 2.5f) << point << " to " << next;
                if (begin == 24) EXPECT_GE(next, 24);
                seen.insert({point, next});
                point = next;
            }
        }
        EXPECT_EQ(seen.size(), waypoints);
    }
    EXPECT_EQ(engine::errorsLogged(), faults) << "areas and waypoints match";
}
