#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/records/activities.h"
#include "base/records/city.h"
#include "base/records/guide.h"
#include "base/records/mainCity.h"
#include "engine/phone/phone.h"
#include "screens/city/buildings/cityBuildBaseEntity.h"
#include "screens/city/buildings/cityBuildMgr.h"
#include "screens/city/mainCityView.h"
#include "screens/city/ring/buildOperations.h"
#include "screens/city/ring/buildTipHandlers.h"
#include "screens/city/ring/buildTipPanel.h"
#include "screens/city/ring/cityBuildTipBox.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/cityltCtrl.h"
#include "state/purchases/orders.h"
#include "state/queues/queues.h"
#include "ui/scenes.h"

using testing::AllOf, testing::Contains, testing::IsSupersetOf, testing::Not;

TEST(BuildRing, FansOutAroundStraightDown) {
    struct Case {
        int buttons;
        float first, last;
        std::vector<float> z;
    };
    for (const Case& each : {Case{1, -90, -90, {1}},
                             {2, -105, -75, {2, 1}},
                             {3, -120, -60, {2, 3, 2}},
                             {4, -128.57f, -51.43f, {3, 4, 3, 2}},
                             {8, -180, 0, {5, 6, 7, 8, 7, 6, 5, 4}}}) {
        const auto places = ringPlaces(each.buttons);
        EXPECT_NEAR(places.front().degrees, each.first, 0.01f);
        EXPECT_NEAR(places.back().degrees, each.last, 0.01f);
        for (size_t i = 0; i < places.size(); ++i) EXPECT_EQ(places[i].z, each.z[i]) << each.buttons;
    }
}

namespace {
class BuildRingOf : public testing::Test {
protected:
    std::vector<std::string> operations(int64_t bid) {
        std::vector<std::string> names;
        for (const auto* button : ringOperations(*cityBuildMgr.getBuildByBid(bid))) names.push_back(button->OpName);
        return names;
    }
    City& city() { return client.realm()->player<City>(); }
    TestClient client;
};
}  // namespace

TEST_F(BuildRingOf, OffersWhatTheBuildingsStateAllows) {
    EXPECT_THAT(operations(BUILDID::FARM), IsSupersetOf({"OpDetails", "OpUpgrade", "OpCollect", "OpBoost", "OpBoostByTool"}));
    BuildCell& farm = *city().find(BUILDID::FARM, 1);
    farm.state = BUILD_STATE::UPGRADEING;
    EXPECT_THAT(operations(BUILDID::FARM), Contains("OpUpgrade"));  // its queue has gone: it only has not heard of it
    client.realm()->player<Queues>().start(gQueueTypeDef::free_build_queue, 5000, {.bid = BUILDID::FARM, .iid = 1});
    EXPECT_THAT(operations(BUILDID::FARM), AllOf(Contains("OpSpeedUpByGold"), Contains("OpSpeedUpByTool"), Not(Contains("OpUpgrade"))));
}

TEST_F(BuildRingOf, AboveLevelThirtyThereAreWarLevels) {
    for (BuildCell& cell : city().cells) cell.lv = 34;
    EXPECT_THAT(operations(BUILDID::WALLS), Contains("OpWar"));
    EXPECT_THAT(operations(BUILDID::WALLS), Not(Contains("OpUpgrade")));
}

TEST_F(BuildRingOf, ALockedBuildingOnlyTellsAboutItself) {
    city().find(BUILDID::CASTLE, 0)->lv = 6;
    EXPECT_THAT(operations(BUILDID::HERO_TRAIN_GROUND), AllOf(Contains("OpDetails"), Not(Contains("OpUpgrade"))));
    EXPECT_THAT(operations(cityBuildConstDef::fixedBuildDef::Mastery), testing::ElementsAre("OpDetails"));
    city().find(BUILDID::CASTLE, 0)->lv = 7;
    EXPECT_THAT(operations(BUILDID::HERO_TRAIN_GROUND), IsSupersetOf({"OpDetails", "OpUpgrade"}));
}

TEST_F(BuildRingOf, TheShipHasSomethingForWhoSpendsMuch) {
    const auto offers = [this](int64_t cents) {
        client.realm()->player<Spending>().cents = cents;
        return operations(BUILDID::CARGO_SHIP);
    };
    EXPECT_THAT(offers(4999), Not(Contains("OpExclusiveVip")));
    EXPECT_THAT(offers(5000), Contains("OpExclusiveVip"));
}

/// A castle that may have stars says so once, and other buildings' stars come after that.
TEST_F(BuildRingOf, TheFirstStarIsPointedAt) {
    city().find(BUILDID::CASTLE, 0)->lv = 90;
    client.open("buildTipPanel", {{"bid", BUILDID::CASTLE}});
    client.wait(0.5f);
    EXPECT_EQ(VeskDIsGameGuide(), 61001);
    client.command("logout");
    client.command("login player");
    client.wait(1);
    city().find(BUILDID::CASTLE, 0)->starLv = 1;
    client.open("buildTipPanel", {{"bid", BUILDID::CASTLE}});
    client.wait(0.5f);
    EXPECT_FALSE(VeskDIsGameGuide());
}

TEST_F(BuildRingOf, ItsButtonsLeadToTheirScreens) {
    client.open("buildTipPanel", {{"bid", BUILDID::CASTLE}});
    client.wait(0.3f);
    client.tap("OpDetails/Button_op");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "buildInfoPanel");
}

/// Except for what happens in the city itself: a harvest, a boost.
TEST_F(BuildRingOf, EveryButtonOpensAScreenOrTellsWhyNot) {
    constexpr int level = 45;
    for (BuildCell& cell : city().cells) cell.lv = level;
    for (int64_t bid = BUILDID::CASTLE; bid <= BUILDID::STAR_BRAVE_STATUE; ++bid)
        if (const auto site = cityltCtrl::building(bid) ? buildLogic::freeSite(bid) : std::nullopt)
            city().cells.push_back({.index = *site, .bid = bid, .lv = level});
    client.command("cheat tutorials");  // a lesson holds the back key
    client.command("logout");
    client.command("login player");
    client.wait(1);
    auto& view = dynamic_cast<mainCityView&>(*VeskDCurrentSceneShowView("mainCityView"));
    std::set<std::string> tried;
    for (cityBuildBaseEntity* build : view.buildsOf()) {
        const RingTarget at{build->getBuildBid(), build->getIid(), build->getBuildIndex(), build};
        for (const auto* button : ringOperations(*build)) {
            const std::string& name = button->OpName;
            if (name == "OpCollect" || name == "OpBoostByTool" || !tried.insert(std::to_string(at.bid) + name).second) continue;
            runOperation(name, at);
            client.wait(0.4f);
            EXPECT_TRUE(!client.panels().empty() || client.sees("commonPromptTip")) << at.bid << " " << name;
            for (int presses = 0; !client.panels().empty(); ++presses) {
                ASSERT_LT(presses, 20) << client.panels() << " can't be left";
                client.command("back");
                client.wait(0.4f);
            }
            while (client.sees("commonPromptTip")) client.wait(0.5f);
        }
    }
    EXPECT_GT(tried.size(), 80u);
}

TEST_F(BuildRingOf, ABoostIsShownOnceItRuns) {
    auto& farm = *cityBuildMgr.getBuildByBid(BUILDID::FARM, 1);
    const std::string light = "build_boost_" + std::to_string(farm.getBuildIndex());
    const ItemId tool = cityBuildBaseEntity::getBoostToolId(BUILDID::FARM);
    client.realm().give(tool, -client.realm().count(tool));
    farm.doRequestBoostByTool();
    client.wait(1.2f);
    EXPECT_FALSE(client.sees(light));
    client.realm().give(tool, 1);
    farm.doRequestBoostByTool();
    client.wait(1.2f);
    EXPECT_TRUE(client.sees(light));
}

TEST_F(BuildRingOf, AHandGoesWithItsOperation) {
    const auto openRing = [&] {
        client.tap("build:101");
        client.wait(0.5f);
        return client.sees("OpDetails");
    };
    ASSERT_TRUE(openRing());
    VeskDSendMessage(MESSAGE_SHOW_BUILD_TIP_BUTTON_HAND{0, "OpDetails"});
    client.wait(0.3f);
    EXPECT_TRUE(client.sees("cityBuildTopTipHand"));
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_REMOVE_BUILD_TIP{});
    client.wait(0.3f);
    ASSERT_TRUE(openRing());
    EXPECT_FALSE(client.sees("cityBuildTopTipHand"));
    VeskDSendMessage(MESSAGE_SHOW_BUILD_TIP_BUTTON_HAND{0, "OpDetails"});
    client.wait(0.3f);
    const std::string button = client.panels();
    client.tap("hand");
    client.wait(0.5f);
    const std::string opened = client.panels();
    EXPECT_NE(opened, button);
    client.command("home");
    ASSERT_TRUE(openRing());
    client.tap("OpDetails");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), opened) << "the hand means its button";
}

TEST(BuildRing, TheHandIsNearestToTheButtonThatItMeans) {
    for (const char* language : {"ar", "en"}) {
        TestClient client(language);
        for (BuildCell& cell : client.realm()->player<City>().cells) cell.lv = 95;
        client.command("cheat tutorials");
        client.tap("build:101");
        client.wait(0.5f);
        const auto operations = ringOperations(*cityBuildMgr.getBuildByBid(BUILDID::CASTLE));
        ASSERT_GE(operations.size(), 6u);
        for (const auto* meant : operations) {
            VeskDSendMessage(MESSAGE_SHOW_BUILD_TIP_BUTTON_HAND{0, meant->OpName});
            client.wait(0.3f);
            engine::Node* hand = play::find("cityBuildTopTipHand");
            ASSERT_TRUE(hand) << meant->OpName;
            const engine::Vec2 tip = hand->toWorld({0, 0});
            const auto* nearest = *std::ranges::min_element(operations, {}, [&](const auto* each) {
                return glm::distance(play::find(each->OpName)->toWorld({0, 0}), tip);
            });
            EXPECT_EQ(nearest->OpName, meant->OpName) << language;
            hand->remove();
        }
    }
}

TEST_F(BuildRingOf, OnlyWhatHappensToItsOwnBuildingClosesIt) {
    client.tap("build:101");
    VeskDSendMessage(MESSAGE_BUILD_INFO_UPGRADE{});
    VeskDSendMessage(MESSAGE_UPDATE_LOGIN_REWARD{});
    client.wait(0.5f);
    EXPECT_TRUE(client.sees("OpDetails"));
}

TEST(SpeechBoxes, StartAfreshWhenTheyAreUsedAgain) {
    TestClient client;
    auto box = engine::create<cityBuildTipBox>();
    engine::scene().add(box).node().setPosition({320, 480});
    int taps = 0;
    box->initWithData({.boxType = cityBuildConstDef::TipBoxType::TEXT_TYPE_1,
                       .content = "a",
                       .handler = [&] { ++taps; },
                       .needFade = true,
                       .autoDelete = true,
                       .delayTime = 1});
    client.wait(1.5f);
    EXPECT_FALSE(box->node().visible());
    box->initWithData({.boxType = cityBuildConstDef::TipBoxType::TEXT_TYPE_1, .content = "b"});
    client.wait(2);
    EXPECT_TRUE(box->node().visible());
    EXPECT_EQ(box->node().opacity(), 255);
    client.tap("Button_frame");
    EXPECT_EQ(taps, 0);
}

TEST(CityHints, NameWhatIsToBeBuiltAndLeadToIt) {
    TestClient client;
    client.wait(1);
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD_TIP_HAND{.bid = BUILDID::HOSTPITAL});
    client.wait(0.6f);
    EXPECT_EQ(client.text("cityBuildTopTip/tipText"), "Hospital");
    client.tap("cityBuildTopTip/BtnTip");
    client.wait(0.6f);
    EXPECT_EQ(client.panels(), "buildCreatePanel");
    EXPECT_FALSE(client.sees("cityBuildTopTip"));
}

TEST(CityHints, ACelebrationLeavesAGift) {
    TestClient client;
    client.wait(1);
    EXPECT_FALSE(client.sees("cityGiftBox"));
    client.command("cheat answer ramadanRewardCtrl.getIsOpen 1");
    client.wait(61);
    client.tap("cityGiftBox/Button_gift");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "celebratePopWindow");
}
