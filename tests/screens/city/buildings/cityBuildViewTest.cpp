#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/edition.h"
#include "base/constants/factionDef.h"
#include "engine/animation/animation.h"
#include "screens/city/buildings/cityBuildCastleSkinConfig.h"
#include "screens/city/buildings/cityBuildCreator.h"
#include "screens/city/buildings/cityBuildNodeCreator.h"
#include "state/city/cityltCtrl.h"
#include "state/player/lord.h"

using engine::Value;
using engine::Vec2;

TEST(CityViews, LookAsTheirLevelSays) {
    using namespace cityBuildViewDef;
    struct {
        const Models& models;
        int lv, look;
    } const cases[] = {{tblViewModelFarm, 2, 1},   {tblViewModelFarm, 3, 2},      {tblViewModelFarm, 14, 4},
                       {tblViewModelFarm, 15, 5},  {tblViewModelFarm, 31, 5},     {tblViewModelWall, -1, 1},
                       {tblViewModelWall, 131, 5}, {tblViewBZTModelWall, 129, 7}, {tblViewBZTModelWall, 131, 8}};
    for (const auto& [models, lv, look] : cases) EXPECT_EQ(getViewModelByLv(lv, models), look) << lv;
    EXPECT_EQ(getCityWallModelByLv(131), 1);
}

TEST(CityViews, ShowEveryBuildingAndBubble) {
    TestClient client;
    for (const auto& row : cityltCtrl::buildings()) {
        const auto build = cityBuildCreator::createBuild(row.bid);
        EXPECT_TRUE(build->getNode("buildImg")) << row.bid;
        EXPECT_EQ(build->getBuildBid(), row.bid);
    }
    engine::Ref<engine::Node> group = engine::create<engine::Node>();
    for (int type = 1; type <= 35; ++type)
        EXPECT_TRUE(cityBuildCreator::createBuildTop(type, {{"default", group.get()}})->getNode("btn")) << type;
}

TEST(CityViews, ApplyAttributesInTheirOrder) {
    TestClient client;
    const auto make = [](Value more) {
        return cityBuildNodeCreator::createNode({.nodeType = "sprite", .nodeImg = "z.png", .offset = Vec2(3, 4), .more = std::move(more)});
    };
    EXPECT_EQ(make({{"scale", 2}, {"scaleY", 3}})->scale(), Vec2(2, 3));
    EXPECT_EQ(make({{"color", Value::list({235, 255, 20})}})->colour(), (engine::Colour{235, 255, 20}));
    EXPECT_EQ(make({{"color", Value{{"r", 235}, {"g", 255}, {"b", 20}}}})->colour(), (engine::Colour{235, 255, 20}));
    EXPECT_EQ(make({})->position(), Vec2(3, 4));
    EXPECT_FALSE(cityBuildNodeCreator::createNode({.nodeType = "nonsense"}));
    const auto half = cityBuildNodeCreator::createNode({.nodeType = "spine", .nodeImg = "xiezi", .more = {{"scale", 0.5}}});
    EXPECT_EQ(half->scale(), Vec2(0.5f));
    EXPECT_EQ(dynamic_cast<engine::Figure&>(*half).drawnSize(), engine::Figure::load("xiezi")->drawnSize()) << "a scale counts once";
}

TEST(CityViews, AreHitInTheirDiamond) {
    TestClient client;
    auto& area = engine::scene().add(engine::create<engine::Node>());
    area.setSize({100, 60});
    for (const auto& [at, hit] : {std::pair(Vec2(50, 30), true), {{50, 0}, false}, {{0, 30}, false}, {{25, 15}, false}, {{26, 16}, true}})
        EXPECT_EQ(cityBuildFunction::isTouchPointInBuildTile(area.toWorld(at), area), hit) << at.x;
}

TEST(CastleSkins, ComeInTheVariantOfFactionAndEdition) {
    using namespace cityBuildCastleSkinConfig;
    TestClient client;
    const bool wib = !IsArClient();
    struct {
        int model;
        bool byzantine;
        std::string day, night;
        Vec2 offset;
    } const cases[] = {{49, false, "castleSkin_1", "castleSkinNight_1", {-31.5f, 233.5f}},
                       {1, true, "castleSkin_1_bzt", "castleSkinNight_1_bzt", {-31.5f, 233.5f}},
                       {2, true, "castleSkin_2", "castleSkinNight_2", {-55, 278.8f}},
                       {3, true, "castleSkin_1_bzt", "castleSkinNight_1_bzt", {-31.5f, 233.5f}},
                       {6, true, "castleSkin_6_wib", "castleSkinNight_6_wib", {-26.5f, 238}},
                       {9, true, "castleSkin_9_bzt", "castleSkinNight_9", {-31.5f, 233.5f}},
                       {53, false, wib ? "castleSkin_53_wib" : "castleSkin_53", wib ? "castleSkinNight_53_wib" : "castleSkinNight_53",
                        wib ? Vec2(-87, 423.5f) : Vec2(-72.5f, 430.5f)}};
    for (const auto& [model, byzantine, day, night, offset] : cases) {
        Realm::running().player<Lord>().faction = byzantine ? FACTION_TYPE::FACTION_BYZANTINE : FACTION_TYPE::FACTION_NORMAL;
        const SkinInfo& info = getSkinInfo(model);
        EXPECT_EQ(getSkinCsb(info), "ccsCommonFiles/castleSkin/" + day + ".csb");
        EXPECT_EQ(getSkinNightCsb(info), "ccsCommonFiles/castleSkinNight/" + night + ".csb");
        EXPECT_EQ(getSkinOffset(info), offset) << model;
    }
    EXPECT_EQ(getCastleLvPos(9).badge, Vec2(355, -173));
    EXPECT_EQ(getOwnTexture(0) * 100 + getOwnTexture(19) * 10 + getOwnTexture(49), 311);
}
