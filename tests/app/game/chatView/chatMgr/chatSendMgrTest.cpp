#include "app/game/chatView/chatMgr/chatSendMgr.h"

#include <gmock/gmock.h>

#include "app/game/chatView/chatMgr/chatAudioMgr.h"
#include "app/game/chatView/chatMgr/chatCoverMgr.h"
#include "app/game/chatView/chatMgr/chatDataMgr.h"
#include "app/game/chatView/chatMgr/chatFunctions.h"
#include "app/game/chatView/chatMgr/chatMgrs.h"
#include "app/testClient.h"

using namespace gChatChannel;

namespace {
chatDataMgr& data() { return gChatMgrs().getMgr<chatDataMgr>(); }
chatSendMgr& sender() { return gChatMgrs().getMgr<chatSendMgr>(); }
ChatRecordRef newest(const ChatPlace& place) { return data().getData(place).empty() ? nullptr : data().getData(place).front(); }
}  // namespace

/// The row stands there at once, and is the same one when the realm has it: in the list, with its id, and only once.
TEST(ChatSending, WordsShowAtOnceAndAreConfirmed) {
    TestClient client;
    client.command("cheat alliance OAS");
    client.frames(2);
    for (const int channel : {KINGDOM, ALLIANCE, TEAM, CAMP}) {
        SCOPED_TRACE(channel);
        sender().send({{channel}}, {.text = "salam <b>all</b>, you idiot"});
        const ChatRecordRef row = newest({channel});
        ASSERT_TRUE(row);
        EXPECT_EQ(row->netStatus, gChatNetStatus::sending);
        EXPECT_EQ(row->content, "salam <b>all</b>, you *****");
        const size_t rows = data().getData({channel}).size();
        client.frames(2);
        EXPECT_EQ(row->netStatus, gChatNetStatus::normal);
        EXPECT_EQ(data().getData({channel}).size(), rows);
        EXPECT_EQ(data().getExistDataByChatId({channel}, row->chatId), row);
    }
}

TEST(ChatSending, WhatGotLostSaysSoAndIsSentAgain) {
    TestClient client;
    client.command("cheat lose sendKingDomMessage");
    sender().send({{KINGDOM}}, {.text = "anyone?"});
    const ChatRecordRef row = newest({KINGDOM});
    client.wait(4.5f);
    EXPECT_EQ(row->netStatus, gChatNetStatus::sending);
    client.wait(1);
    EXPECT_EQ(row->netStatus, gChatNetStatus::warn_sending);
    sender().handleNodeStatusClick(row);
    client.tap("commonPromptBox/Button_yes");
    client.frames(2);
    EXPECT_EQ(row->netStatus, gChatNetStatus::normal);
    EXPECT_GT(row->chatId, 0);
}
