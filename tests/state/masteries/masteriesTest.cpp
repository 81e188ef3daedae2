#include "state/masteries/masteries.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "state/city/buildLogic.h"
#include "state/city/cityCtrl.h"
#include "state/kingdom/effects.h"
#include "state/masteries/drawingRead.h"
#include "state/masteries/specializationRead.h"
#include "state/queues/queueCtrl.h"

namespace {
class BuildingMasteries : public testing::Test {
protected:
    static constexpr int64_t farm = 1, foodSkill = 11;
    BuildingMasteries() {
        client.command("cheat city 30");
        client.command("cheat mastery 201 12");
    }
    template <class Rule, class... Arguments>
    ErrCode ask(Rule rule, Arguments... arguments) {
        return Realm::running().perform("test", [&](Realm& realm) { return rule(realm, arguments...); });
    }
    TestClient client;
};
}  // namespace

TEST_F(BuildingMasteries, ASkillTakesNoStarBeyondItsTable) {
    for (int star = 0; star < specializationRead::highestSkillLevel; ++star)
        ASSERT_EQ(ask(assignMasteryStar, farm, foodSkill), gErrDef::Err_None);
    EXPECT_EQ(ask(assignMasteryStar, farm, foodSkill), gErrDef::Err_BUILD_STAR_LEVEL_MAC);
    EXPECT_EQ(ask(assignMasteryStar, farm, foodSkill + 1), gErrDef::Err_None);
}

TEST_F(BuildingMasteries, TellWhatTheirStarsBring) {
    const std::tuple<int64_t, int, std::string_view> cases[] = {
        {11, 1, "+2%"}, {12, 3, "+9%"}, {92, 1, "+0.6%"}, {92, 5, "+3%"}, {141, 2, "+8%"}};
    for (const auto& [skill, stars, text] : cases) EXPECT_EQ(specializationRead::getMasteryBuffValue(skill / 10, skill, stars), text);
}

TEST_F(BuildingMasteries, SayWhatCanBeDoneWithThem) {
    using enum MASTERY_STATE;
    for (const ItemId id : {ItemId{gIDDef::FOOD}, ItemId{gIDDef::WOOD}}) client.realm().give(id, 50'000'000);
    struct Case {
        int building, level, drawings;
        MASTERY_STATE state;
    };
    const Case cases[] = {
        {14, 0, 3, lock},     {15, 0, 3, canLock}, {15, 1, 3, canStars}, {16, 1, 2, canStars}, {16, 1, 3, canUpgradeAndStars},
        {16, 2, 3, canStars}, {15, 2, 3, invalid}};
    for (const auto& [building, level, drawings, state] : cases) {
        client.realm().give(DRAWING_ITEM_ID, drawings - client.realm().count(DRAWING_ITEM_ID));
        client.command(fmt::format("cheat building 201 {}", building));
        client.command(fmt::format("cheat mastery 201 {}", level));
        EXPECT_EQ(specializationRead::getMasteryState(201, farm).state, state) << building << " " << level << " " << drawings;
    }
}

TEST_F(BuildingMasteries, OneWhoseBuildingIsTooLowGivesNothing) {
    const int before = ownEffect(gBuffEffect::FOOD_OUTPUT_BOOST);
    ask(assignMasteryStar, farm, foodSkill);
    EXPECT_GT(ownEffect(gBuffEffect::FOOD_OUTPUT_BOOST), before);
    EXPECT_GT(masteryPower(Realm::seen(), Realm::seen().uid()), 0);
    client.command("cheat building 201 15");
    EXPECT_EQ(specializationRead::getMasteryState(201, farm).state, MASTERY_STATE::invalid);
    EXPECT_EQ(ownEffect(gBuffEffect::FOOD_OUTPUT_BOOST), before);
    EXPECT_EQ(masteryPower(Realm::seen(), Realm::seen().uid()), 0);
}

TEST_F(BuildingMasteries, WhatItYieldsCountsAsTheBuildings) {
    const Output before = buildLogic::getResOutputHourAddPercent(BUILDID::FARM);
    ask(assignMasteryStar, farm, foodSkill);
    const Output after = buildLogic::getResOutputHourAddPercent(BUILDID::FARM);
    EXPECT_GT(after.build_count, before.build_count);
    EXPECT_DOUBLE_EQ(after.activity_count, before.activity_count);
}

TEST_F(BuildingMasteries, ALevelThatIsRisingCannotBeBoughtAgain) {
    client.command("cheat mastery 202 1");
    for (const ItemId id : {ItemId{gIDDef::GOLD}, ItemId{gIDDef::FOOD}, ItemId{gIDDef::WOOD}, DRAWING_ITEM_ID})
        client.realm().give(id, 50'000'000);
    ASSERT_EQ(ask(raiseMastery, farm, OPERATE_MODE::NORMAL), gErrDef::Err_None);
    EXPECT_EQ(ask(raiseMastery, farm, OPERATE_MODE::IMMEDIATELY), gErrDef::Err_BUILD_MASTERY_IS_UPGRADING);
    EXPECT_EQ(ask(raiseMastery, farm + 1, OPERATE_MODE::NORMAL), gErrDef::Err_BUILD_MASTERY_IS_UPGRADING);
    EXPECT_EQ(ask(raiseMastery, farm + 1, OPERATE_MODE::IMMEDIATELY), gErrDef::Err_None);
}

TEST_F(BuildingMasteries, HalfOfWhatWasPaidForALevelComesBackWhenItIsStopped) {
    constexpr ItemId goods[] = {gIDDef::FOOD, gIDDef::WOOD, DRAWING_ITEM_ID};
    client.command("cheat technology 180001 10");  // lowers what it costs
    std::map<ItemId, int64_t> had, left;
    for (const ItemId id : goods) client.realm().give(id, 50'000'000), had[id] = client.realm().count(id);
    ASSERT_EQ(ask(raiseMastery, farm, OPERATE_MODE::NORMAL), gErrDef::Err_None);
    for (const ItemId id : goods) left[id] = client.realm().count(id);
    VeskDGetCtrl<queueCtrl>().cancelQueueReq(gQueueTypeDef::build_mastery);
    client.wait(1);
    for (const ItemId id : goods) EXPECT_EQ(client.realm().count(id) - left[id], (had[id] - left[id]) / 2) << id;
}

TEST_F(BuildingMasteries, ADemolitionBarsTheNextLevelAndItsEndClosesTheDialog) {
    auto& city = VeskDGetCtrl<cityCtrl>();
    city.demolishBuildReq(city.getBuildCell(BUILDID::FARM, city.getBuildMaxLv(BUILDID::FARM).iid)->index);
    client.wait(1);
    EXPECT_EQ(ask(raiseMastery, farm, OPERATE_MODE::IMMEDIATELY), gErrDef::Err_BUILDSTATE_NOT_NORMAL);
    client.open("masteryUpgradePopView", {{"bid", BUILDID::FARM}, {"curLv", 12}});
    client.tap("Button_immed");
    EXPECT_TRUE(client.sees("key:specialization_tips_03"));
    client.command("clock 8640000");
    client.wait(2);
    EXPECT_FALSE(client.sees("masteryUpgradePopView"));
}
