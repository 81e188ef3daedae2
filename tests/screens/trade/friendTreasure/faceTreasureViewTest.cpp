#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/gameMessageManager.h"
#include "engine/list/virtualList.h"
#include "screens/trade/friendTreasure/faceTreasureInviteView.h"
#include "screens/trade/friendTreasure/faceTreasureView.h"
#include "state/trade/fbTreasureCtrl.h"
#include "ui/panels/loading.h"
#include "ui/panels/panelManager.h"

TEST(FriendsTreasure, ListsAFriendWhoComesTwiceOnce) {
    TestClient client;
    client.open("faceTreasureInviteView");
    client.wait(0.5f);
    const auto& list = dynamic_cast<engine::VirtualList&>(*play::find("Top_Size_ScrollView_friends"));
    const int first = list.count();
    SocialFriends next = friendNetwork::friendsPage(Realm::seen(), 0);
    next.flag = friendNetwork::Connected;
    next.friendList.push_back({"new", "Zaki (100%)"});
    next.friendList.push_back({"new", "Zaki (100%)"});
    VeskDSendMessage(MESSAGE_FACEBOOK_FLAGBACK_ALLNEXTFRIENDS{next});
    EXPECT_EQ(list.count(), first + 1);
    client.tap("TextField_search");
    client.type("zAKI (1");
    client.tap("Button_search");
    EXPECT_EQ(list.count(), 1) << "the letters mean themselves, small or large";
}

TEST(FriendsTreasure, ARowForgetsThePictureOfTheFriendBefore) {
    TestClient client;
    const auto row = engine::create<faceTreasureInviteHead>();
    const engine::Node& picture = *row->node().find("Sprite_head");
    row->initData({.fID = "1", .fName = "Zaki", .fHead = "http://127.0.0.1:1/zaki.png"});
    EXPECT_EQ(picture.children().size(), 1u) << "where it will stand";
    row->initData({.fID = "2", .fName = "Sami"});
    EXPECT_TRUE(picture.children().empty());
}

TEST(FriendsTreasure, AddsUpRewardsOfOneKind) {
    TestClient client;
    client.open("faceTreasureView");
    client.wait(0.5f);
    VeskDSendMessage(MESSAGE_FACEBOOK_FLAGBACK_REFRESHVIEWDATA{FriendChest{.total = 5}, std::vector<ItemStack>{{300101, 2}, {300101, 3}}});
    client.wait(1);
    EXPECT_EQ(client.text("commonOpenGiftView/Text_num"), "5");
}

TEST(FriendsTreasure, EndsItsWaitingWhenTheNetworkMakesNoSense) {
    TestClient client;
    client.open("faceTreasureView");
    VeskDSendMessage(MESSAGE_FACEBOOK_FLAGBACK_MSGARRIVED{});
    client.frames(3);
    auto& view = dynamic_cast<faceTreasureView&>(*VeskDCurrentTopPanelFromManager());
    EXPECT_EQ(view.getState(), faceTreasureView::FACETREASUREVIEW_FBFAILD);
    EXPECT_EQ(VeskDGetLoading(&view.node()), nullptr);
}
