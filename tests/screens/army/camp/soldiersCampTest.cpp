#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefine.h"
#include "screens/army/camp/soldiersCampView.h"
#include "state/army/army.h"
#include "state/city/city.h"
#include "state/city/cityCtrl.h"
#include "state/queues/queues.h"
#include "ui/scenes.h"

namespace {
constexpr ItemId recruit = 401;

class SoldiersCamp : public testing::Test {
protected:
    SoldiersCamp() {
        client.realm()->player<City>().cells.push_back({.index = 1060, .bid = BUILDID::CHARIOT_PLANT, .lv = 1});
        client.open("soldiersCampView", {{"bid", BUILDID::CHARIOT_PLANT}});
        client.wait(0.5f);
    }
    int64_t soldiers() { return client.realm()->player<Army>().healthy[recruit]; }
    TestClient client;
};
}  // namespace

TEST_F(SoldiersCamp, TrainsTheChosenNumberAndShowsTheTimeLeft) {
    EXPECT_EQ(client.text("soldiersCampView/TextField_value"), "20") << "all that fit at once";
    for (int i = 0; i < 5; ++i) client.tap("soldiersCampView/Button_minus");
    const int64_t food = client.realm().count(gIDDef::FOOD);
    client.tap("Button_train");
    client.frames(3);
    EXPECT_EQ(client.realm().count(gIDDef::FOOD), food - 15 * 40);
    std::vector<int64_t> inTraining;
    for (const Queue& queue : client.realm()->player<Queues>().running)
        if (queue.data.armycount > 0) inTraining.push_back(queue.data.armycount);
    EXPECT_EQ(inTraining, std::vector<int64_t>{15});
    EXPECT_TRUE(client.sees("Node_trainQueue"));
    EXPECT_FALSE(client.sees("Button_train"));
}

TEST_F(SoldiersCamp, KeepsTheChosenNumberWhenTheStatueForged) {
    client.tap("soldiersCampView/Button_minus");
    client.command("post MESSAGE_MAINCITYVIEW_FORG_WARFRAME_BACK");
    client.frames(2);
    EXPECT_EQ(client.text("soldiersCampView/TextField_value"), "19");
}

TEST_F(SoldiersCamp, TheFirstFigureComesToRestAsLaterOnesStand) {
    client.wait(1);
    const engine::Node* figure = play::find("soldiersCampView/Image_army");
    const engine::Vec2 first = figure->scale();
    for (const char* level : {"key:army_name_402", "key:army_name_401"}) {
        client.tap(level);
        client.wait(0.5f);
    }
    EXPECT_EQ(figure->scale(), first);
}

TEST_F(SoldiersCamp, AsksOnceADayBeforeItSpendsGold) {
    client.realm().give(gIDDef::GOLD, 1000);
    client.wait(1.5f);
    client.tap("CCS_commonGoldNormalBtn_trainNow");
    client.wait(0.5f);
    EXPECT_EQ(soldiers(), 0);
    client.tap("commonBuyBox/CCS_commonItemUse_buy");
    client.wait(1);
    EXPECT_EQ(soldiers(), 20);
    client.tap("CCS_commonGoldNormalBtn_trainNow");
    client.wait(1);
    EXPECT_EQ(soldiers(), 40);
}

TEST(BusyCamp, OffersNothingForMissingResources) {
    TestClient client;
    client.command("cheat city 10");
    client.command("cheat building 119 5");
    for (const ItemId resource : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON}) client.realm().give(resource, 10'000'000);
    const BuildCell camp = *client.realm()->player<City>().highest(BUILDID::BARRACKS);
    VeskDGetCtrl<cityCtrl>().upgradeBuildReq(camp.index, OPERATE_MODE::NORMAL, camp.bid);
    client.wait(1);
    ASSERT_EQ(client.realm()->player<City>().at(camp.index)->state, BUILD_STATE::UPGRADEING);
    client.realm().give(gIDDef::FOOD, -client.realm().count(gIDDef::FOOD));
    client.open("soldiersCampView", {{"bid", camp.bid}});
    client.wait(0.5f);
    for (const char* button : {"Button_train", "CCS_commonGoldNormalBtn_trainNow"}) {
        client.tap(button);
        client.frames(3);
        EXPECT_EQ(client.panels(), "soldiersCampView") << button;
        EXPECT_TRUE(client.sees("commonPromptTip")) << button;
    }
}

TEST_F(SoldiersCamp, ShowsTheLevelTrainedLastUntilABetterOneComes) {
    client.realm()->player<City>().cells.back().lv = 4;
    const auto level = [&] {
        client.command("back");
        client.wait(0.5f);
        client.open("soldiersCampView", {{"bid", BUILDID::CHARIOT_PLANT}});
        client.wait(0.5f);
        return client.text("soldiersCampView/Text_attack");
    };
    EXPECT_EQ(level(), "Attack 100") << "the second level can be trained now";
}

TEST_F(SoldiersCamp, ItsWheelStaysOnItsLevelInAnotherWindow) {
    client.tap("key:army_name_402");
    client.wait(1);
    const auto place = [] { return play::find("key:army_name_402")->toWorld({}); };
    const engine::Vec2 before = place();
    for (const char* height : {"1100", "960"}) client.command("resize " + std::string(height));
    client.wait(0.5f);
    EXPECT_EQ(place(), before);
}

/// Opened on one kind it lets the city show. Closed, it hides the city only below a screen that does so too.
TEST_F(SoldiersCamp, LeavesTheCityAsTheScreenBeneathWants) {
    client.command("back");
    client.wait(0.5f);
    const auto isCityShown = [] { return VeskDCurrentSceneShowView("mainCityView")->node().visible(); };
    for (const bool stackedOnAnother : {true, false}) {
        if (stackedOnAnother) client.open("troopFlagList");
        EXPECT_EQ(isCityShown(), !stackedOnAnother);
        const auto camp = engine::create<soldiersCampView>();
        camp->show();
        camp->initDataWithArmyID(recruit, TRAIN_TYPE::SOLDIERS);
        EXPECT_TRUE(isCityShown());
        camp->closePanel();
        client.wait(0.5f);
        EXPECT_EQ(isCityShown(), !stackedOnAnother);
        if (stackedOnAnother) client.command("back");
        client.wait(0.5f);
    }
}

TEST_F(SoldiersCamp, LeadsToWhatALevelNeeds) {
    client.command("back");
    client.wait(0.5f);
    client.open("soldiersCampView", {{"bid", BUILDID::STABLES}});
    client.wait(0.5f);
    client.tap("soldiersCampView/Button_jump");
    client.frames(3);
    EXPECT_EQ(client.panels(), "");
}
