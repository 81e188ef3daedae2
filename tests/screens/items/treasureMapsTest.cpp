#include <gtest/gtest.h>

#include "app/testClient.h"
#include "screens/items/treasures/treasureMapRqSuccess.h"
#include "state/descriptions/itemDesRead.h"
#include "state/items/possessions.h"
#include "state/items/treasures/collectSalaryCtrl.h"
#include "ui/panels/panelManager.h"

static constexpr ItemId wellMap = 826001;

TEST(TreasureHunt, FollowsItsBeginningUnlessAllPanelsAreClearedAway) {
    TestClient client;
    client.realm().give(wellMap, 1);
    const int64_t ends = *client.realm()->player<Bag>().cells().back().isLimitedItem;
    VeskDGetCtrl<collectSalaryCtrl>().reqGetBeginTaskData({.itemID = wellMap, .createTime = ends});
    client.frames(2);
    const auto begun = [&] {
        const auto success = engine::create<treasureMapRqSuccess>();
        success->initData(treasureMapRqSuccess::USE_SUCCESS, wellMap);
        success->show();
        client.wait(0.5f);
    };
    begun();
    VeskDRemoveAllPanelFromManager();
    client.frames(2);
    EXPECT_EQ(client.panels(), "");
    begun();
    client.command("back");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "treasureMapTask");
    EXPECT_TRUE(client.sees("Text_Position"));
}

TEST(TreasureFragments, ATapWhileThePagesSlideMeansTheNewMap) {
    constexpr ItemId gardenFragment = 826111;
    TestClient client;
    client.open("treasureMapPreView", {{"id", wellMap}});
    client.wait(0.5f);
    client.tap("Button_Right");
    client.tap("Node_SingleInfo_1/CheckBox");
    client.tap("Button_Sure");
    EXPECT_NE(client.text("treasureMapRequireHelp/Text_Info").find(itemDesRead::getName(gardenFragment)), std::string::npos);
}

TEST(TreasureFragments, AGrantedWishShowsAtOnce) {
    constexpr ItemId wellFragments[] = {826011, 826012, 826013, 826014};
    TestClient client;
    for (const ItemId fragment : wellFragments)
        if (fragment != wellFragments[2]) client.realm().give(fragment, 1);
    client.open("treasureMapPreView", {{"id", wellMap}});
    client.tap("Node_SingleInfo_3/CheckBox");
    client.realm().give(wellFragments[2], 1);
    client.wait(0.5f);
    client.tap("Button_Sure");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "treasureMapRqSuccess") << "the map is complete";
}

TEST(TreasureMapView, AsksAgainForMapsWhoseAnswerWasLost) {
    constexpr ItemId found = 810301;
    TestClient client;
    client.realm().give(found, 2);
    client.command("cheat lose sendTreasureMapByRange");
    client.open("treasureMapView", {{"id", found}});
    client.wait(16);
    EXPECT_EQ(client.text("Text_page"), "");
    client.tap("Button_right");
    client.wait(0.5f);
    EXPECT_EQ(client.text("Text_page"), "2/2");
}
