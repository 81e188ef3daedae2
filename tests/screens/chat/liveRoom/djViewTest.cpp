#include <gtest/gtest.h>

#include "app/testClient.h"
#include "engine/list/virtualList.h"
#include "engine/text/language.h"
#include "screens/chat/liveRoom/djListView.h"
#include "state/chat/djCtrl.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatMgrs.h"
#include "ui/phone/chat/voiceRoom.h"
#include "ui/phone/simulatedPhone.h"

static const chatDataMgr::List& lines(const char* key = "1") {
    return gChatMgrs().getMgr<chatDataMgr>().getData({gChatChannel::DJ, gChatSet::TOTAL, key});
}
static djCtrl& room() { return VeskDGetCtrl<djCtrl>(); }

/// A listener in the live room, whose anchor is on air.
struct LiveRoomView : testing::Test {
    LiveRoomView() {
        client.command("cheat onAir 2");
        client.open("chatView", {{"chatChannel", gChatChannel::DJ}});
        client.wait(1);
    }
    engine::VirtualList& list() { return *play::find("djScrollView")->find<engine::VirtualList>("Size_scrollView"); }
    TestClient client;
};

TEST(LiveRoom, HoursReadAsTheyCome) {
    const std::string before = engine::language();
    engine::setLanguage("en");
    EXPECT_EQ(createTimeStr(0, 3599), "00:00-00:59");
    EXPECT_EQ(createTimeStr(20 * 3600, 86399), "20:00-23:59");
    EXPECT_EQ(createTimeStr(86400, 90000), "24:00-25:00");
    engine::setLanguage("ar");
    EXPECT_EQ(createTimeStr(0, 10800), "00:00-\u061c03:00") << "the later one stands further left";
    engine::setLanguage(before);
}

TEST_F(LiveRoomView, WhatIsRefusedOrLostLeavesTheList) {
    const size_t before = lines().size();
    for (const char* mishap : {"cheat refuse sendMessage 57014", "cheat lose sendMessage"}) {
        client.command(mishap);
        client.tap("textField");
        client.type("Does anybody hear me?");
        client.tap("Button_Send");
        client.wait(6);
        EXPECT_EQ(lines().size(), before) << mishap;
    }
    EXPECT_TRUE(client.sees("key:Anchor_text_notSent"));
}

TEST_F(LiveRoomView, AGiftThatIsRefusedOrLostLeavesTheLane) {
    client.realm().give(848102, 2);
    for (const auto& [mishap, arrives] :
         {std::pair{"cheat refuse sendMessage 57014", false}, {"cheat lose sendMessage", false}, {"wait 0", true}}) {
        client.command(mishap);
        client.tap("Button_prize");
        client.wait(0.5f);
        client.tap("Image_prizeBg#2");
        client.tap("Button_giving");
        client.command("back");  // the gifts make room for the lane
        client.wait(6);
        EXPECT_EQ(client.sees("text:Your gift"), arrives) << mishap;
    }
}

TEST_F(LiveRoomView, ARefusedOrLostWishToListenFreesTheSwitch) {
    for (const char* mishap : {"cheat refuse sendDJListen 57014", "cheat lose sendDJListen"}) {
        client.command(mishap);
        client.tap("CheckBox_switch");
        client.wait(16);
        EXPECT_FALSE(room().isListen()) << mishap;
    }
    for (const bool listens : {true, false}) {
        client.tap("CheckBox_switch");
        client.wait(1);
        EXPECT_EQ(room().isListen(), listens);
    }
}

TEST_F(LiveRoomView, TheReaderStaysWhereHeReadsAndOldLinesGo) {
    client.command("cheat liveLines 300");
    client.wait(1);
    list().setOffset({0, -500});
    client.frames(2);
    client.command("cheat liveLines 3 1");
    client.wait(0.5f);
    EXPECT_EQ(client.text("txt_new_number"), "4") << "a gift counts too";
    EXPECT_LT(list().offset().y, -500) << "the rows in view stay";
    client.tap("btn_new_number");
    client.wait(0.5f);
    EXPECT_FALSE(client.sees("btn_new_number"));

    for (int i = 0; i < 13; ++i) {
        client.command("cheat liveLines 100");
        client.wait(0.5f);
    }
    EXPECT_LE(lines().size(), 1500u);
    EXPECT_EQ(list().count(), int(lines().size()));
}

TEST_F(LiveRoomView, TheNextBroadcastBeginsWithEmptyLists) {
    client.command("cheat liveLines 20 5");
    room().sendDJListen();
    client.wait(1);
    ASSERT_TRUE(room().isListen());
    EXPECT_TRUE(VoiceChatSDKManager::getInstance().isListenToDJ());
    client.command("cheat onAir 0");
    client.wait(1);
    EXPECT_FALSE(room().isListen());
    EXPECT_FALSE(VoiceChatSDKManager::getInstance().isInVoiceRoom) << "the music plays again";
    EXPECT_GE(lines().size(), 20u) << "what was said can still be read";
    EXPECT_FALSE(room().getDJName().empty()) << "and names him to whom presents were given";
    client.command("cheat onAir 4");
    client.wait(1);
    EXPECT_TRUE(lines().empty());
    EXPECT_TRUE(lines("2").empty());
}

TEST_F(LiveRoomView, TheStudioAndTheTabCanBeOpenTogether) {
    client.command("cheat anchor");
    client.command("cheat liveLines 8");
    client.wait(1);
    engine::VirtualList& tab = list();
    client.open("djView");
    client.wait(1);
    EXPECT_FALSE(play::find("djView")->find<engine::VirtualList>("Size_scrollView")->cells().empty());
    client.command("back");
    client.wait(1);
    client.command("cheat liveLines 1");
    client.wait(1);
    EXPECT_GT(tab.cells().size(), 4u) << "each has all its rows";
    EXPECT_TRUE(lines().front()->itemNode) << "and shows the newest";
}

TEST(LiveStudio, SwitchesTheMicrophoneAndLeavesTheVoiceChannelWithTheBroadcast) {
    VoiceChatSDKManager::getInstance().leaveChannel();  // another test's player was still listening
    SimulatedPhone& phone = SimulatedPhone::running();
    phone.start(engine::Platform::Android);
    const auto asked = [&](const char* method) { return phone.count("VoiceChatSDKManager." + std::string(method)); };
    {
        TestClient client;
        client.command("cheat onAir 0");
        client.command("cheat anchor");
        client.open("djView");
        client.tap("Button_start");
        client.wait(1);
        EXPECT_EQ(asked("joinChannel"), 1);
        const int opened = asked("openMic"), closed = asked("closeMic");
        client.tap("Button_voice");
        EXPECT_EQ(asked("closeMic"), closed + 1);
        EXPECT_EQ(asked("mute"), 1);
        client.tap("Button_voice");
        EXPECT_EQ(asked("openMic"), opened + 1);
        EXPECT_EQ(asked("unmute"), 1) << "else nobody hears him again";
        client.command("back");
        client.tap("commonPromptBox/Button_yes");
        client.wait(1);
        EXPECT_FALSE(room().isBroadcast());
        EXPECT_EQ(asked("leaveChannel"), 1);
        EXPECT_FALSE(VoiceChatSDKManager::getInstance().isInVoiceRoom) << "the music plays again";
    }
    phone.stop();
}
