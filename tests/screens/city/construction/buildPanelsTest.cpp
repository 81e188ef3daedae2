#include <gmock/gmock.h>

#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/cityBuildConstDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameDefines.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/queueTypeDef.h"
#include "base/constants/wholeDefine.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/mainCity.h"
#include "base/records/scenes.h"
#include "base/text/i18n.h"
#include "engine/list/scrollView.h"
#include "engine/widget/widgets.h"
#include "screens/city/mainCityView.h"
#include "state/city/buildCosts.h"
#include "state/city/buildLogic.h"
#include "state/city/city.h"
#include "state/city/cityCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/descriptions/buildDescribeRead.h"
#include "state/items/badgeExchangeCtrl.h"
#include "state/items/possessions.h"
#include "state/purchases/rechargeActivityCtrl.h"
#include "state/queues/queues.h"
#include "ui/basePanel.h"
#include "ui/panels/autoPopups.h"
#include "ui/panels/panelManager.h"
#include "ui/scenes.h"
#include "ui/timers.h"

using testing::HasSubstr;
using testing::Not;

namespace {
class BuildPanels : public testing::Test {
protected:
    BuildPanels() { IS_FIRST_TIME_COST_GOLD_BUILDING = IS_SELECT_LOGIN_NOTICE = true; }
    BuildCell& cell(int64_t bid, int64_t iid = 0) { return *client.realm()->player<City>().find(bid, iid); }
    void hold(ItemId id, int64_t count) {
        client.realm()->player<Holdings>().add(id, count - client.realm().count(id));
    }  // nobody hears of it
    void occupy(int64_t queue, int64_t bid, int64_t iid, int64_t seconds) {
        client.realm()->player<Queues>().start(queue, seconds, {.bid = bid, .iid = iid});
    }
    void openUpgrade(int64_t bid) { client.open("buildCreateInfoPanel", {{"bid", bid}}); }
    TestClient client;
};
}  // namespace

TEST_F(BuildPanels, ButtonsRestUntilTheRealmAnswers) {
    const auto me = engine::ownerKey("build panels' test");
    const auto begins = [] { return dynamic_cast<engine::Button*>(play::find("buildCreateInfoPanel/Button_up"))->enabled(); };
    std::optional<bool> before;
    VeskDAddMessage<MESSAGE_REQUEST_REFUSED>(me, [&](auto&) { before = begins(); });  // hears it before the panel
    openUpgrade(BUILDID::CASTLE);
    hold(gIDDef::FOOD, 0);
    client.tap("buildCreateInfoPanel/Button_up");
    client.frames(3);
    EXPECT_EQ(before, false);
    EXPECT_TRUE(begins());
    VeskDRemoveMessageByTarget(me);
}

TEST_F(BuildPanels, WhatIsFinishedAtOnceGoesOnWithTheNextLevel) {
    openUpgrade(BUILDID::CASTLE);
    client.tap("buildCreateInfoPanel/Button_normal");  // short work is free
    client.frames(3);
    EXPECT_EQ(cell(BUILDID::CASTLE).lv, 2);
    EXPECT_THAT(client.text("buildCreateInfoPanel/Text_name"), HasSubstr("Level 2"));
}

TEST_F(BuildPanels, ARefusalLeavesThePanelWithWhatIsMissingNow) {
    openUpgrade(BUILDID::CASTLE);
    hold(gIDDef::FOOD, 0);
    client.tap("Button_up");
    client.frames(3);
    EXPECT_EQ(cell(BUILDID::CASTLE).state, BUILD_STATE::NORMAL);
    EXPECT_TRUE(client.sees("buildCreateInfoPanel/Button_jump"));
    client.tap("Button_up");
    EXPECT_TRUE(client.sees("buildCreateResBuy"));
    client.tap("buildCreateResBuy/Button_items");
    EXPECT_TRUE(client.sees("resourceBuyView")) << "not only gold helps, even with an empty bag";
    client.wait(0.5f);
    EXPECT_EQ(engine::scene().find("Node_girl")->opacity(), 0) << "half a face looks over its edge";
}

TEST_F(BuildPanels, GoldReplacesWhatIsMissingAtThePriceShown) {
    const auto price = [] { return buildLogic::isCanUpgrade(BUILDID::CASTLE, 0).requirement->_resToGold; };
    hold(gIDDef::FOOD, 0);
    hold(gIDDef::GOLD, 1000);
    openUpgrade(BUILDID::CASTLE);
    client.tap("Button_up");
    const int64_t before = price();
    EXPECT_EQ(client.text("buildCreateResBuy/Text_gold"), std::to_string(before));
    client.realm().give(gIDDef::WOOD, -client.realm().count(gIDDef::WOOD));  // he is plundered meanwhile
    client.frames(3);
    const int64_t asked = price();
    EXPECT_GT(asked, before);
    EXPECT_EQ(client.text("buildCreateResBuy/Text_gold"), std::to_string(asked));
    client.tap("buildCreateResBuy/Button_normal");
    client.frames(3);
    EXPECT_EQ(cell(BUILDID::CASTLE).state, BUILD_STATE::UPGRADEING);
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), 1000 - asked);
}

TEST_F(BuildPanels, ABusyBuilderOffersTheSecondOneOnlyWhenHeIsAway) {
    occupy(gQueueTypeDef::free_build_queue, BUILDID::WALLS, 0, 5000);
    openUpgrade(BUILDID::CASTLE);
    client.tap("Button_up");
    EXPECT_TRUE(client.sees("builderActivePopView"));
    client.tap("builderActivePopView/Button_tool");
    client.tap("itemSingleUse/Button_use");
    client.wait(1);
    EXPECT_EQ(cell(BUILDID::CASTLE).state, BUILD_STATE::UPGRADEING) << "he has come and begins what he was rented for";
    EXPECT_EQ(client.panels(), "");
}

TEST_F(BuildPanels, OnlyTheContractsThatTheSecondBuilderLacksAreChosen) {
    constexpr int64_t contract = 500501, contractTime = 8 * 3600;
    client.realm().give(contract, 9);
    client.realm()->player<City>().builderUntil = client.realm()->now() + 2 * contractTime;
    for (const char* offer : {"builderActivePopView", "buildBuyBuilderPanel"}) {
        client.open(offer, {{"time", 5 * contractTime}, {"buildTime", 5 * contractTime}, {"style", 3}});
        client.tap(offer == std::string_view("buildBuyBuilderPanel") ? "Button_useTool" : "Button_tool");
        EXPECT_EQ(client.text("itemSingleUse/TextField_value"), "3") << offer;
        client.command("back");
    }
}

TEST_F(BuildPanels, WhoRentsABuilderForWhomNoWorkIsLeftReadsThat) {
    const auto offer = [this] {
        client.open("buildBuyBuilderPanel");
        const std::string words = client.text("buildBuyBuilderPanel/Text_msg");
        client.command("back");
        return words;
    };
    client.command("cheat city 16");
    occupy(gQueueTypeDef::free_build_queue, BUILDID::CASTLE, 0, 5000);
    cell(BUILDID::CASTLE).state = BUILD_STATE::UPGRADEING;
    EXPECT_THAT(offer(), HasSubstr("one builder"));
    cell(BUILDID::WALLS).lv = 15;
    EXPECT_THAT(offer(), Not(HasSubstr("one builder")));
}

TEST_F(BuildPanels, TheOfferNamesTheDaysAndTheGoldThatLongWorkTakes) {
    for (BuildCell& each : client.realm()->player<City>().cells) each.lv = each.bid == BUILDID::CASTLE ? 26 : 25;
    const buildLogic::Check upgrade = buildLogic::isCanUpgrade(BUILDID::WALLS, 0);
    for (const auto& cost : upgrade.requirement->_retCostRes) hold(cost.resid, cost.rescount);
    spend(Realm::running(), Realm::running().uid(), {{500501, client.realm().count(500501)}});
    occupy(gQueueTypeDef::free_build_queue, BUILDID::CASTLE, 0, 5000);
    openUpgrade(BUILDID::WALLS);
    client.tap("Button_up");
    const std::string gold = client.text("builderActivePopView/Text_gold");
    ASSERT_NE(gold, "250");
    EXPECT_THAT(client.text("builderActivePopView/Text_msg"), HasSubstr(gold + " gold"));
}

TEST_F(BuildPanels, AWeeklyCardKeepsItsHoldersCastleAtLevelFifteen) {
    constexpr int64_t card = 11486;
    for (BuildCell& each : client.realm()->player<City>().cells) each.lv = 15;
    const auto before = *buildLogic::isCanUpgrade(BUILDID::CASTLE, 0).requirement;
    for (const auto& [bid, level, stands] : before._retPreCond)
        if (!stands)
            client.realm()->player<City>().cells.push_back({.index = *buildLogic::freeSite(bid), .bid = bid, .iid = 9, .lv = level});
    const Requirement needs = *buildLogic::isCanUpgrade(BUILDID::CASTLE, 0).requirement;
    for (const auto& cost : needs._retCostRes) hold(cost.resid, cost.rescount);
    for (const auto& cost : needs._retCostTools) hold(cost.toolid, cost.toolcount);
    client.realm()->player<MonthCards>().ends[card] = client.realm()->now() + 60;
    client.realm()->player<Queues>().start(gQueueTypeDef::charge_build_queue, 90 * 86400, {});
    openUpgrade(BUILDID::CASTLE);
    client.tap("buildCreateInfoPanel/Button_up");
    EXPECT_EQ(client.text("commonPromptBox/Text_msg"), i18n("new_weeklycard_tips_01"));
    client.tap("commonPromptBox/Button_yes");
    client.frames(3);
    EXPECT_EQ(cell(BUILDID::CASTLE).state, BUILD_STATE::NORMAL);
    client.realm()->player<MonthCards>().ends.clear();
    client.tap("buildCreateInfoPanel/Button_up");
    client.frames(3);
    EXPECT_EQ(cell(BUILDID::CASTLE).state, BUILD_STATE::UPGRADEING);
}

TEST_F(BuildPanels, WhatAnUpgradeBringsStandsOnItsCloth) {
    const auto boxOf = [](const char* name) {
        const engine::Node& node = *play::find(name);
        const engine::Vec2 low = node.toWorld({0, 0}), high = node.toWorld({node.size().w, node.size().h});
        return engine::Rect{low.x, low.y, high.x - low.x, high.y - low.y};
    };
    openUpgrade(BUILDID::CASTLE);
    VeskDSendMessage(MESSAGE_RESOURCE_UPDATE{});  // fills the panel again
    client.wait(0.5f);
    const engine::Rect cloth = boxOf("buildCreateInfoPanel/Sprite_flag"), text = boxOf("buildCreateInfoPanel/Text_des");
    EXPECT_TRUE(cloth.contains({text.x + text.w / 2, text.y + text.h / 2}));
}

TEST_F(BuildPanels, APictureOfTheLevelTableTellsWhatItStandsFor) {
    client.open("buildMoreInfoPanel", {{"bid", BUILDID::TURRET}});
    client.wait(0.6f);
    std::string held;
    VeskDCreateDelayTimer(
        engine::ownerKey("finger"), [&] { held = client.command("texts"); }, 0.4f);
    client.hold("icon_gain_defence.png", 0.6f);
    EXPECT_THAT(held, HasSubstr("How much of each strike it holds off."));
    EXPECT_FALSE(client.sees("commonItemTips"));
}

TEST_F(BuildPanels, TheLevelTableOpensWhereHisOwnRowIsSeen) {
    for (const int level : {12, 27}) {
        client.open("buildMoreInfoPanel", {{"bid", BUILDID::CASTLE}, {"blv", level}});
        client.frames(2);
        const auto* list = VeskDCurrentTopPanelFromManager()->node().find<engine::ScrollView>("ScrollView_info");
        const bool isAtTop = list->offset().y < list->size().h - list->contentSize().h + 1;
        EXPECT_EQ(isAtTop, level == 12) << level;
    }
}

TEST_F(BuildPanels, NothingIsShownOfStarsThatAreLocked) {
    const auto opened = [this](int castle) {
        cell(BUILDID::CASTLE).lv = castle;
        client.open("buildStarUpgradePanel", {{"bid", BUILDID::CASTLE}});
        client.wait(0.5f);
        return client.panels();
    };
    EXPECT_EQ(opened(CASTLE_LV90_LIMITED - 1), "");
    EXPECT_EQ(opened(CASTLE_LV90_LIMITED), "buildStarUpgradePanel");
}

TEST_F(BuildPanels, TheTickDecidesWhetherGoldIsAskedForAgain) {
    cell(BUILDID::CASTLE).lv = 9;
    for (const int64_t bid : {BUILDID::WALLS, BUILDID::TURRET, BUILDID::WATCH_TOWER})
        for (BuildCell& each : client.realm()->player<City>().cells)
            if (each.bid == bid) each.lv = 8;
    for (const ItemId id : {gIDDef::GOLD, gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL}) hold(id, 90'000'000);
    openUpgrade(BUILDID::WATCH_TOWER);
    client.tap("buildCreateInfoPanel/Button_normal");
    client.tap("commonBuyBox/CheckBox");  // no longer
    client.tap("commonBuyBox/CCS_commonItemUse_buy");
    client.wait(0.5f);
    EXPECT_EQ(cell(BUILDID::WATCH_TOWER).lv, 9);
    EXPECT_FALSE(IS_FIRST_TIME_COST_GOLD_BUILDING);
}

TEST_F(BuildPanels, DemolishesAfterAYesAndStopsExactlyThisWork) {
    cell(BUILDID::SAWMILL, 1).state = BUILD_STATE::UPGRADEING;
    occupy(gQueueTypeDef::free_build_queue, BUILDID::SAWMILL, 1, 5000);
    client.open("buildInfoPanel", {{"bid", BUILDID::SAWMILL}, {"iid", 1}});
    EXPECT_EQ(client.text("Button_cancel"), "Stop Upgrade");
    client.tap("Button_cancel");
    client.tap("commonPromptBox/Button_yes");
    client.tap("commonPromptBox/Button_yes");
    client.wait(0.5f);
    EXPECT_FALSE(client.realm()->player<Queues>().find(gQueueTypeDef::free_build_queue));

    cell(BUILDID::FARM, 1).lv = 9;
    client.open("buildInfoPanel", {{"bid", BUILDID::FARM}, {"iid", 1}});
    client.tap("Button_cancel");
    client.tap("commonPromptBox/Button_no");
    client.wait(0.5f);
    EXPECT_EQ(cell(BUILDID::FARM, 1).state, BUILD_STATE::NORMAL);
    client.tap("Button_cancel");
    client.tap("commonPromptBox/Button_yes");
    client.wait(0.5f);
    EXPECT_EQ(cell(BUILDID::FARM, 1).state, BUILD_STATE::DEMOLISHING);
}

TEST_F(BuildPanels, ACancelThatFindsNothingSaysSo) {
    occupy(gQueueTypeDef::free_build_queue, BUILDID::SAWMILL, 1, 5000);
    cell(BUILDID::SAWMILL, 1).state = BUILD_STATE::UPGRADEING;
    client.open("buildInfoPanel", {{"bid", BUILDID::SAWMILL}, {"iid", 1}});
    client.tap("Button_cancel");
    client.tap("commonPromptBox/Button_yes");
    client.realm()->player<Queues>().running.clear();  // it ended meanwhile
    client.wait(0.5f);
    EXPECT_EQ(client.text("commonPromptTip/Text_message"), "This work is already done");
}

TEST_F(BuildPanels, TheEndOfItsQueueRefreshesThePanel) {
    hold(gIDDef::WOOD, 100'000);
    cell(BUILDID::SAWMILL, 1).lv = 9;
    cell(BUILDID::CASTLE).lv = 12;
    client.wait(1.1f);
    VeskDGetCtrl<cityCtrl>().upgradeBuildReq(cell(BUILDID::SAWMILL, 1).index, OPERATE_MODE::NORMAL, BUILDID::SAWMILL);
    client.frames(3);
    ASSERT_EQ(cell(BUILDID::SAWMILL, 1).state, BUILD_STATE::UPGRADEING);
    client.open("buildInfoPanel", {{"bid", BUILDID::SAWMILL}, {"iid", 1}});
    EXPECT_EQ(client.text("Button_cancel"), "Stop Upgrade");
    client.realm()->moveClock(86400);
    client.wait(2.5f);
    EXPECT_EQ(cell(BUILDID::SAWMILL, 1).lv, 10);
    EXPECT_THAT(client.text("buildInfoPanel/Text_name"), HasSubstr("Level 10"));
    EXPECT_EQ(client.text("Button_cancel"), "Demolish");
}

TEST_F(BuildPanels, TheWheelFollowsWhatIsBuiltMeanwhile) {
    occupy(gQueueTypeDef::free_build_queue, BUILDID::WALLS, 0, 5);
    client.open("buildCreatePanel", {{"buildType", BUILD_TYPE::INNER}});
    client.wait(1);
    const std::string first = client.text("buildCreatePanel/Text_name");
    const int64_t bid = buildLogic::getCanBuildList(BUILD_TYPE::INNER).front().bid;
    client.realm()->player<City>().cells.push_back(
        {.index = *buildLogic::freeSite(bid) + 1, .bid = bid, .lv = 1});  // beside the panel's own
    client.wait(7);
    EXPECT_NE(client.text("buildCreatePanel/Text_name"), first);
}

TEST_F(BuildPanels, RentingTheBuilderGoesOnWithTheDemolition) {
    hold(gIDDef::GOLD, 1000);
    cell(BUILDID::FARM, 1).lv = 9;
    occupy(gQueueTypeDef::free_build_queue, BUILDID::WALLS, 0, 5000);
    client.open("buildInfoPanel", {{"bid", BUILDID::FARM}, {"iid", 1}});
    client.tap("Button_cancel");
    client.tap("commonPromptBox/Button_yes");
    client.tap("buildBuyBuilderPanel/Button_normal");
    client.wait(1);
    EXPECT_EQ(cell(BUILDID::FARM, 1).state, BUILD_STATE::DEMOLISHING);
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), 750);
}

TEST_F(BuildPanels, AnOfferLowersTheCostsWhileItRuns) {
    const auto food = [] { return buildLogic::isCanUpgrade(BUILDID::WALLS, 0).requirement->_retCostRes.front(); };
    cell(BUILDID::CASTLE).lv = 5;
    client.wait(1.1f);
    openUpgrade(BUILDID::WALLS);
    EXPECT_TRUE(client.sees("Node_WiseTutor/Text_WiseTime"));
    EXPECT_FALSE(client.sees("Node_artisanHouse"));
    EXPECT_EQ(food().rescount, (food().original * 9 + 9) / 10);
    client.tap("Button_WiseTutor");
    EXPECT_TRUE(client.sees("offerBuffPop/Text_time"));
    client.command("back");
    client.wait(0.5f);
    client.realm()->moveClock(3 * 86400);
    client.wait(1.1f);
    EXPECT_FALSE(client.sees("Node_WiseTutor"));
    EXPECT_EQ(food().rescount, food().original);
    EXPECT_FALSE(client.sees("buildCreateInfoPanel/Text_before"));
}

TEST_F(BuildPanels, AGiftForANewLevelIsOfferedOnce) {
    cell(BUILDID::CASTLE).lv = 40;
    client.open("castleLevelUpView", {{"lv", 5}, {"rid", 7101005}});
    client.tap("Button_buy");
    client.wait(0.5f);
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), 500 + 100);
    EXPECT_EQ(client.panels(), "commonOpenGiftView");
    client.tap("Button_ok");
    client.open("castleLevelUpView", {{"lv", 5}, {"rid", 7101005}});
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "");

    for (const char* left : {"3", "2"}) {  // of a higher level there are more
        client.open("castleLevelUpView", {{"lv", 40}, {"rid", 7101040}});
        EXPECT_THAT(client.text("Text_once"), HasSubstr(left));
        client.tap("Button_buy");
        client.tap("commonOpenGiftView/Button_ok");
    }
}

TEST_F(BuildPanels, AGiftThatIsFreeShowsNoPrice) {
    client.open("castleLevelUpView", {{"lv", 5}, {"rid", 7101005}});
    client.wait(0.5f);
    EXPECT_FALSE(client.sees("Text_nowPrice") || client.sees("Text_oriPrice") || client.sees("text_discount"));
    EXPECT_EQ(client.text("Button_buy"), "Take the Gift");
}

TEST_F(BuildPanels, PraiseWaitsUntilThePlayerIsIdleAndNamesTheLevelOfThen) {
    auto& city = *static_cast<mainCityView*>(VeskDCurrentSceneShowView());
    city.openRing(cityBuildConstDef::buildIndexDef::index_Castle);
    VeskDAnnounceLevelGift({BUILDID::CASTLE, 10, 7101010});
    client.wait(3);
    EXPECT_EQ(client.panels(), "");
    cell(BUILDID::CASTLE).lv = 11;
    city.hideTip();
    client.wait(2);
    EXPECT_EQ(client.text("Text_lvup"), "Your castle is now level 11!");
}

TEST_F(BuildPanels, TutorAndArtisansHelpUpToLevel29) {
    cell(BUILDID::CASTLE).lv = 29;
    client.realm()->moveClock(2);
    client.wait(2);
    EXPECT_EQ(offersFor(BuildWork::Upgrade, false).resources, 250);
    cell(BUILDID::CASTLE).lv = 30;
    const BuildOffers above = offersFor(BuildWork::Upgrade, false);
    EXPECT_EQ(above.resources, 0);
    EXPECT_GT(above.blessing, 0) << "it knows no level";
}

TEST_F(BuildPanels, TheWheelOpensOnTheMissingBuilding) {
    GLOBAL_BUILD_PRE_BID = BUILDID::MILITARY_TENT;
    client.open("buildCreatePanel");
    for (int frames = 0; frames < 90; frames += 5, client.frames(5))
        ASSERT_EQ(play::find("buildCreatePanel")->find("Node_nameBg")->find<engine::Text>("Text_name")->text(),
                  buildDescribeRead::getName(BUILDID::MILITARY_TENT))
            << frames;
    EXPECT_FALSE(GLOBAL_BUILD_PRE_BID);
}

TEST_F(BuildPanels, WithoutAFreePlotTheWayLeadsToClosedLand) {
    cell(BUILDID::CASTLE).lv = 2;
    for (int64_t iid = 10; const auto site = buildLogic::freeSite(BUILDID::FARM); ++iid)
        client.realm()->player<City>().cells.push_back({.index = *site, .bid = BUILDID::FARM, .iid = iid, .lv = 1});
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD_TIP_HAND{.bid = BUILDID::MILITARY_TENT});
    client.wait(1);
    EXPECT_EQ(client.text("commonPromptTip"), "No plot is free. Open this land to build on it.");
    const engine::Vec2 hand = play::find("build_topTipHand")->toWorld({0, 0});
    client.command("tap " + std::to_string(hand.x) + " " + std::to_string(hand.y));
    client.wait(1);
    EXPECT_EQ(client.panels(), "buildCreateInfoPanel");
}

/// As a new player does it: the castle's panel leads to what is missing, and back.
TEST_F(BuildPanels, LeadANewPlayerToCastleLevelFive) {
    const auto look = [](int64_t site) { VeskDSendMessage(MESSAGE_MAINCITYVIEW_OFFSET_BUILD{.buildIndex = site, .skip = true}); };
    const auto finish = [&] {
        client.tap("buildCreateInfoPanel/Button_normal");  // free, all of it is short
        client.wait(0.3f);
    };
    for (int steps = 0; cell(BUILDID::CASTLE).lv < 5 && steps < 40; ++steps) {
        look(cityBuildConstDef::buildIndexDef::index_Castle);
        client.wait(2);
        if (client.sees("cityUpgradeUnlockView")) client.tap("cityUpgradeUnlockView/Button_go");  // what the new level opened
        client.wait(1);
        client.tap("build_1050/buildBtn");
        client.tap("OpUpgrade/Button_op");
        client.wait(0.5f);
        if (client.sees("buildCreateInfoPanel/Button_jump")) {
            client.tap("buildCreateInfoPanel/Button_jump");
            client.wait(1);
            if (client.panels().empty()) {  // no such building yet: the hand points at a free site
                client.tap("hand");
                client.wait(1.5f);
                client.tap("buildCreatePanel/Button_build");
                client.wait(0.5f);
            }
        }
        finish();
        if (!client.panels().empty()) client.tap("buildCreateInfoPanel/Button_close");
    }
    EXPECT_EQ(cell(BUILDID::CASTLE).lv, 5);
}

TEST(BuildPanelsOnAShortScreen, WhatALevelBringsStandsAboveThePanel) {
    TestClient client("ar", 853);
    client.realm()->player<City>().find(BUILDID::TURRET, 1)->lv = 19;  // four gains, and all kinds of resources
    client.open("buildCreateInfoPanel", {{"bid", BUILDID::TURRET}});
    client.wait(1);
    const auto edge = [](const char* name, float share) {
        const engine::Node* node = play::find(std::string("buildCreateInfoPanel/") + name);
        return node->toWorld({0, node->size().h * share}).y;
    };
    EXPECT_GE(edge("Sprite_flag", 0), edge("Image_name", 1));
    EXPECT_GT(edge("Text_des", 0), edge("Sprite_flag", 0));
}

TEST_F(BuildPanels, AListIsAsHighAsItsRowsAndGrowsWithThem) {
    const auto list = [] { return dynamic_cast<engine::ScrollView*>(play::find("buildCreateInfoPanel/ScrollView_up")); };
    openUpgrade(BUILDID::CASTLE);
    const float before = list()->size().h;
    EXPECT_FLOAT_EQ(before, list()->contentSize().h);
    client.tap("buildCreateInfoPanel/Button_normal");  // the next level asks for other buildings too
    client.frames(3);
    EXPECT_GT(list()->size().h, before);
    EXPECT_FLOAT_EQ(list()->size().h, list()->contentSize().h);
}

TEST_F(BuildPanels, TheHandPointsOnceAtWhatIsLacking) {
    const auto points = [&] { return client.sees("buildCreateInfoPanel/animationFinger"); };
    cell(BUILDID::CASTLE).lv = 8;
    openUpgrade(BUILDID::CASTLE);
    client.frames(2);
    const engine::Node* faint = engine::scene().find("buildCreateInfoPanel")->find("animationFinger");
    while (faint && faint->opacity() == 255) faint = faint->parent();
    EXPECT_TRUE(faint) << "it comes with its panel";
    client.wait(1);
    EXPECT_TRUE(points());
    VeskDSendMessage(MESSAGE_RESOURCE_UPDATE{});
    client.wait(1);
    EXPECT_TRUE(points()) << "new rows don't end it";
    client.wait(8);
    VeskDSendMessage(MESSAGE_RESOURCE_UPDATE{});
    client.wait(1);
    EXPECT_FALSE(points());
}

TEST_F(BuildPanels, StarsOfADemolishedBuildingCloseWithIt) {
    client.open("buildStarUpgradePanel");
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK{BUILD_OPERATE_TYPE::DEMOLISH, BUILDID::FARM, 1});
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "buildStarUpgradePanel");
    VeskDSendMessage(MESSAGE_MAINCITYVIEW_BUILD_QUEQUE_CALLBACK{BUILD_OPERATE_TYPE::DEMOLISH, BUILDID::CASTLE, cell(BUILDID::CASTLE).iid});
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "");
}

TEST_F(BuildPanels, NobodyPaysForStarsWhileOthersAreRaised) {
    client.command("cheat city 100 20");
    hold(gIDDef::FOOD, 0);
    for (const ItemId material : {311001, 311101}) client.realm().give(material, 1000);
    for (const int64_t queue : gQueueTypeDef::starQueues) occupy(queue, BUILDID::WALLS, 0, 5000);
    client.open("buildStarUpgradePanel", {{"bid", BUILDID::CASTLE}});
    client.tap("Button_up");
    client.frames(3);
    EXPECT_EQ(client.panels(), "buildStarUpgradePanel");
    EXPECT_TRUE(client.sees("commonPromptTip"));
}

TEST_F(BuildPanels, WhoCannotExchangeTheMissingBadgesIsOfferedNeitherGoldNorABuilder) {
    constexpr ItemId badge = 301101;
    client.command("cheat city 49");
    spend(Realm::running(), Realm::running().uid(), {{badge, client.realm().count(badge)}});
    exchangeBadges(Realm::running(), Realm::running().uid(),
                   {badge, VeskDGetCtrl<badgeExchangeCtrl>().getLeftCanBuyNum(gBadgeExchangeType::COMMON_BADGE_TYPE)});
    hold(gIDDef::GOLD, 0);
    occupy(gQueueTypeDef::free_build_queue, BUILDID::WALLS, 0, 5000);
    openUpgrade(BUILDID::CASTLE);
    for (const char* button : {"buildCreateInfoPanel/Button_normal", "buildCreateInfoPanel/Button_up"}) {
        client.tap(button);
        client.frames(3);
        EXPECT_EQ(client.panels(), "buildCreateInfoPanel") << button;
        EXPECT_TRUE(client.sees("commonPromptTip")) << button;
    }
}
