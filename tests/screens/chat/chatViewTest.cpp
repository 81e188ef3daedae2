#include "screens/chat/chatView.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameDefines.h"
#include "base/constants/gameIDDef.h"
#include "engine/dev/overlay.h"
#include "engine/input/touch.h"
#include "state/chat/rules/rooms.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatSendMgr.h"
#include "ui/panels/openers.h"
#include "ui/panels/panelManager.h"

static chatView& window() { return static_cast<chatView&>(*VeskDSearchPanelFromManagerByName("chatView")); }
static const chatDataMgr::List& said(const ChatPlace& place) { return gChatMgrs().getMgr<chatDataMgr>().getData(place); }

TEST(ChatWindow, HasATabForEachChannelThatIsOpen) {
    const struct {
        const char* prepare;
        const char* tabs;
    } cases[] = {{"cheat mapMode home", "Kingdom Alliance Live Room Private Chat"},
                 {"cheat mapMode pyramid", "Kingdom Live Room Private Chat"},
                 {"cheat alliance OAS 1", "Kingdom Alliance Live Room Private Chat"},
                 {"cheat mapMode nebula", "Kingdom Camp Alliance Live Room Private Chat"},
                 {"cheat mapMode atlantis", "Kingdom Alliance Team Private Chat"}};
    TestClient client;
    for (const auto& [prepare, tabs] : cases) {
        client.command(prepare);
        client.open("chatView");
        EXPECT_EQ(client.text("Node_tabs").substr(0, std::string_view(tabs).size()), tabs) << prepare;
    }
    EXPECT_EQ(client.panels().find("chatView"), client.panels().rfind("chatView")) << "there is never a second window";
}

TEST(ChatWindow, ASwipeTurnsOnePageAtMost) {
    TestClient client;
    client.open("chatView");
    client.wait(0.5f);
    const auto isAt = [&](int channel) {
        return said({channel}).empty() ? false : gChatMgrs().getMgr<chatDataMgr>().getGChatChannel() == channel;
    };
    client.command("drag 500 500 350 500");
    client.wait(1);
    EXPECT_TRUE(isAt(gChatChannel::KINGDOM)) << "150 points aren't enough";
    client.command("drag 630 500 10 500");
    client.wait(1);
    EXPECT_EQ(gChatMgrs().getMgr<chatDataMgr>().getGChatChannel(), gChatChannel::ALLIANCE);
    client.command("drag 200 500 360 500");
    client.wait(1);
    EXPECT_TRUE(isAt(gChatChannel::KINGDOM));
}

TEST(ChatWindow, ATouchHoldsUpNoPageOnItsWay) {
    TestClient client;
    client.open("chatView");
    client.wait(0.5f);
    client.command("drag 500 500 150 500 0.2");
    client.command("tap 320 700");
    client.wait(1);
    EXPECT_EQ(gChatMgrs().getMgr<chatDataMgr>().getGChatChannel(), gChatChannel::ALLIANCE);
    EXPECT_EQ(window().node().find("nodeContentViews")->position().x, -640) << "its page stands there";
}

TEST(ChatWindow, KeepsATextThatIsRefused) {
    TestClient client;
    client.open("chatView");
    client.tap("textField");
    client.type("Salam");
    client.command("cheat chatLevel 100");
    client.tap("Button_Send");
    EXPECT_TRUE(client.sees("key:common_text_3669"));
    client.command("cheat chatLevel 0");
    client.command("cheat mute 60");
    client.wait(3);
    client.tap("Button_Send");
    EXPECT_TRUE(client.sees("key:commom_text_4306"));
    EXPECT_EQ(client.text("textField"), "Salam");

    client.command("cheat mute 0");
    client.command("cheat city 10");
    client.realm().give(502001, 1);
    client.tap("CheckBox_k_notice");
    client.tap("Button_Send");
    client.command("cheat mute 60");
    client.tap("Button_yes");
    client.wait(0.5f);
    EXPECT_EQ(client.text("textField"), "Salam") << "the realm refused the notice";
}

TEST(ChatWindow, WhatAHornHasNoRoomForComesBackWithoutIt) {
    TestClient client;
    client.open("chatView");
    const std::string text = std::string(60, 'a') + std::string(60, 'b');
    client.tap("textField");
    client.type(text);
    client.tap("CheckBox_k_notice");
    EXPECT_TRUE(client.sees("key:chat_text_hornFull"));
    EXPECT_EQ(client.text("textField").size(), 100u);
    client.tap("CheckBox_k_notice");
    EXPECT_EQ(client.text("textField").size(), text.size());
}

TEST(ChatWindow, TakesCommandsToTheClientForItselfAlsoFromWhoIsMuted) {
    TestClient client;
    client.open("chatView");
    client.wait(1);
    client.command("cheat mute 60");
    const size_t before = said({gChatChannel::KINGDOM}).size();
    for (const auto& [command, overlay] : {std::pair("@showfps", engine::Overlay::Numbers), {"@hidefps", engine::Overlay::Off}}) {
        client.tap("textField");
        client.type(command);
        client.tap("Button_Send");
        EXPECT_EQ(engine::overlay(), overlay);
    }
    EXPECT_FALSE(client.sees("Text_message")) << "he isn't told that he is muted";
    client.command("cheat mute 0");
    EXPECT_TRUE(window().chatSendOneMessage({.text = "   "}));
    EXPECT_EQ(said({gChatChannel::KINGDOM}).size(), before);
    EXPECT_TRUE(window().chatSendOneMessage({.text = " @showfps"}));
    EXPECT_EQ(said({gChatChannel::KINGDOM}).front()->content, "@showfps");
}

/// With one of the neighbours who have written to him.
static void openPrivateTalk(TestClient& client) {
    client.command("cheat alliance OAS");
    client.command("clock 900");
    const Realm& realm = *client.realm().operator->();
    client.open("chatView");
    client.tap("key:chat_text_69");
    client.tap("text:" + cardOf(realm, partnersOf(realm, realm.uid()).front()).nickName);
    client.wait(0.5f);
}

TEST(ChatWindow, GoesBackToTheListWhenTheOpenConversationIsDeleted) {
    TestClient client;
    openPrivateTalk(client);
    EXPECT_FALSE(client.sees("chatPersonalList"));
    VeskDSendMessage(MESSAGE_CHAT_UI_DELETE_PERSONAL{"5@1"});
    EXPECT_FALSE(client.sees("chatPersonalList")) << "that was another one";
    VeskDSendMessage(MESSAGE_CHAT_UI_DELETE_PERSONAL{gChatMgrs().getMgr<chatDataMgr>().getChatChannelInfo()->key});
    EXPECT_TRUE(client.sees("chatPersonalList"));
}

TEST(ChatWindow, AnAnswerIsNewUntilSomebodyIsThereToReadIt) {
    TestClient client;
    openPrivateTalk(client);
    const ChatChannelInfo talk = *gChatMgrs().getMgr<chatDataMgr>().getChatChannelInfo();
    const auto countNew = [&] { return gChatMgrs().getMgr<chatCoverMgr>().getNumInfoByKey(talk.key).newNum; };
    gChatMgrs().getMgr<chatSendMgr>().send(talk, {.text = "Peace?"});
    client.wait(1);
    client.command("clock 960 away");
    client.wait(2);
    EXPECT_EQ(countNew(), 1);
    client.command("tap 320 500");
    client.wait(2);
    EXPECT_EQ(countNew(), 0);
}

TEST(ChatWindow, ARoomHasItsNewNameWhereverThePlayerWasMeanwhile) {
    TestClient client;
    client.command("cheat alliance OAS");
    client.command("clock 21600");  // his neighbours have written, and opened a room
    Realm& realm = *client.realm().operator->();
    const int64_t crid = roomsOf(realm, realm.uid()).front();
    const auto rename = [&](const std::string& name) {
        realm.perform("test", [&](Realm&) { return renameRoom(realm, realm.uid(), crid, name); });
        client.wait(0.2f);
    };
    const auto leaves = [&] { client.tap("key:common_text_070"); };
    VeskDCreateChatRoom(crid, "Neighbours");
    leaves();
    rename("Friends");
    client.tap("key:chat_text_69");
    EXPECT_EQ(client.text("text_top_Name"), "Friends");
    leaves();
    client.command("back");
    rename("Riders");
    client.open("chatView");
    client.tap("key:chat_text_69");
    EXPECT_EQ(client.text("text_top_Name"), "Riders");
}

TEST(ChatWindow, TheConversationStaysBehindWhenAnotherTabIsChosenWhileItsListSlidesIn) {
    TestClient client;
    openPrivateTalk(client);
    client.tap("Button_OpenList");
    client.tap("key:common_text_070");
    client.wait(0.5f);
    EXPECT_FALSE(client.sees("CCS_chatContentView_Personal"));
}

TEST(ChatWindow, TheLinesComeBackWhenTheEmoticonsCloseWhileTheyStillRise) {
    TestClient client;
    client.open("chatView");
    client.wait(0.5f);
    const engine::Node& lines = *window().node().find("CCS_chatContentView_kingdom")->find("CCS_chatScrollView_node");
    const float home = lines.position().y;
    client.tap("CCS_chatContentView_kingdom/Button_Emotion");
    client.wait(0.1f);
    client.command("back");
    client.wait(1);
    EXPECT_EQ(lines.position().y, home);
}

TEST(ChatWindow, ADoubleTapOnTheEmoticonsSendsNone) {
    TestClient client;
    client.open("chatView");
    client.wait(0.5f);
    const ChatPlace kingdom{gChatChannel::KINGDOM};
    const size_t before = said(kingdom).size();
    const engine::Node& button = *window().node().find("CCS_chatContentView_kingdom")->find("Button_Emotion");
    const engine::Vec2 at = button.toWorld({30, 30});
    for (int tap = 0; tap < 2; ++tap) {
        engine::input::press(at);
        engine::input::lift(at);
        client.wait(0.2f);  // by then they have risen under the finger
    }
    client.wait(1);
    EXPECT_TRUE(client.sees("chatEmotionPageView"));
    EXPECT_EQ(said(kingdom).size(), before);
}

TEST(ChatWindow, AsksOnceBeforeAGiftIsPaid) {
    constexpr int64_t roses = 1007001;
    TestClient client;
    client.command("cheat onAir 1");
    client.realm().give(gIDDef::GOLD, 1000);
    client.open("chatView");
    client.tap("key:Anchor_text_20");
    GLOBAL_SEND_GIFT_NOTICE = true;
    const ChatWords gift{.kind = gChatTypeDef::chat_content_dj_gift, .itemID = 848102, .shopItemID = roses, .count = 1};
    const ChatPlace gifts{gChatChannel::DJ, gChatSet::TOTAL, "2"};
    client.wait(1);
    const int64_t gold = client.realm().count(gIDDef::GOLD);
    const size_t before = said(gifts).size();
    EXPECT_TRUE(window().chatSendOneMessage(gift));
    EXPECT_EQ(said(gifts).size(), before);
    client.tap("CCS_commonItemUse_buy");
    client.wait(2);
    EXPECT_EQ(said(gifts).size(), before + 1);
    EXPECT_TRUE(window().chatSendOneMessage(gift));
    client.wait(1);
    EXPECT_EQ(said(gifts).size(), before + 2);
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), gold - 2 * 10);
    EXPECT_EQ(said(gifts).front()->netStatus, gChatNetStatus::normal) << "the realm has it";
    GLOBAL_SEND_GIFT_NOTICE = true;
    client.wait(1);
    EXPECT_TRUE(window().chatSendOneMessage(gift));
    EXPECT_TRUE(client.sees("commonBuyBox"));
    client.command("cheat onAir 0");
    client.wait(1);
    EXPECT_FALSE(client.sees("commonBuyBox")) << "there is nobody to give it to";
}
