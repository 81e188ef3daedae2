#include "ui/chat/chatSendMgr.h"

#include <gmock/gmock.h>

#include "app/testClient.h"
#include "ui/chat/chatAudioMgr.h"
#include "ui/chat/chatCoverMgr.h"
#include "ui/chat/chatDataMgr.h"
#include "ui/chat/chatFunctions.h"
#include "ui/chat/chatMgrs.h"
#include "ui/chat/chatTranslateMgr.h"

using namespace gChatChannel;

namespace {
chatDataMgr& data() { return gChatMgrs().getMgr<chatDataMgr>(); }
chatSendMgr& sender() { return gChatMgrs().getMgr<chatSendMgr>(); }
constexpr Uid partner = 200001;
ChatChannelInfo conversation() { return {{MAIL, gChatSet::TOTAL, chatFunctions::getChatMailKey(partner, MAIL)}, partner}; }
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

TEST(ChatSending, AFailedTranslationIsAskedForAgain) {
    TestClient client;
    client.wait(1);
    const auto& translator = gChatMgrs().getMgr<chatTranslateMgr>();
    const auto& rows = data().getData({KINGDOM});
    const auto foreign = std::ranges::find_if(rows, [&](const ChatRecordRef& row) { return translator.needTranslate(*row); });
    ASSERT_NE(foreign, rows.end());
    const ChatRecordRef row = *foreign;
    row->netStatus = gChatNetStatus::warn_translating;
    sender().handleNodeStatusClick(row);
    EXPECT_EQ(row->netStatus, gChatNetStatus::translating);
    client.frames(2);
    EXPECT_EQ(row->netStatus, gChatNetStatus::normal);
    EXPECT_TRUE(row->translation);
}

/// In private they show when they have arrived, and the partner answers.
TEST(ChatSending, ALordAnswersWithinMinutes) {
    TestClient client;
    sender().send(conversation(), {.text = "Peace?"});
    EXPECT_FALSE(newest(conversation()));
    client.frames(2);
    ASSERT_TRUE(newest(conversation()));
    EXPECT_EQ(newest(conversation())->playerId, chatFunctions::getSelfId());
    client.command("clock 960");
    client.frames(2);
    EXPECT_EQ(newest(conversation())->playerId, partner);
    EXPECT_EQ(gChatMgrs().getMgr<chatCoverMgr>().getNumInfoByKey(conversation().key).newNum, 1);
}

TEST(ChatSending, InTheWarOfLegendsHeSpeaksForHisTeam) {
    TestClient client;
    client.command("cheat alliance OAS");
    const auto nameOfSpeaker = [&] {
        sender().send({{KINGDOM}}, {.text = "salam"});
        client.frames(2);
        return newest({KINGDOM})->alliance;
    };
    client.command("cheat legendTeam 7 SUN");
    EXPECT_EQ(nameOfSpeaker(), "OAS");
    client.command("cheat mapMode legendLord");
    EXPECT_EQ(nameOfSpeaker(), "SUN");
}

/// What didn't arrive shows then, and can be sent again; what did arrive stands there once.
TEST(ChatSending, WordsLostOnTheirWayToAPartnerAreNotForgotten) {
    TestClient client;
    const auto texts = [] {
        std::vector<std::string> all;
        for (const ChatRecordRef& row : data().getData(conversation()))
            if (row->isSelf) all.push_back(row->content);
        return all;
    };
    sender().send(conversation(), {.text = "Hello"});
    client.command("cheat lose sendChatMail");
    sender().send(conversation(), {.text = "Are you there?"});
    client.wait(4.5f);
    EXPECT_THAT(texts(), testing::ElementsAre("Hello"));
    client.wait(1);
    EXPECT_THAT(texts(), testing::ElementsAre("Are you there?", "Hello"));
    const ChatRecordRef lost = newest(conversation());
    EXPECT_EQ(lost->netStatus, gChatNetStatus::warn_sending);
    sender().handleNodeStatusClick(lost);
    client.tap("commonPromptBox/Button_yes");
    client.frames(2);
    EXPECT_EQ(lost->netStatus, gChatNetStatus::normal);
    client.wait(6);
    EXPECT_EQ(texts().size(), 2u);
}

/// A clip goes to the conversation in which it was begun; what gets lost on the way can be tried again.
TEST(ChatClips, AreSentHeardAndTriedAgain) {
    TestClient client;
    auto& audio = gChatMgrs().getMgr<chatAudioMgr>();
    const auto record = [&] {
        audio.beginCapture();
        client.wait(2);
        audio.endCapture(conversation(), 2);
        client.frames(3);
        return newest(conversation());
    };
    client.command("cheat loseClip");
    const ChatRecordRef lost = record();
    ASSERT_TRUE(lost);
    EXPECT_EQ(lost->netStatus, gChatNetStatus::uploading);
    client.wait(gChatCheckOutTime::chatAudioUpLoading + 1);
    EXPECT_EQ(lost->netStatus, gChatNetStatus::warn_uploading);
    sender().handleNodeStatusClick(lost);
    client.tap("commonPromptBox/Button_yes");
    client.frames(5);
    EXPECT_EQ(lost->netStatus, gChatNetStatus::normal);
    EXPECT_EQ(lost->content, "2''");

    client.command("cheat chat clip 1 kingdom");
    client.frames(2);
    const ChatRecordRef heard = newest({KINGDOM});
    EXPECT_EQ(heard->readStatus, gChatReadStatus::unread);
    audio.playOrStop(heard);
    client.frames(5);
    EXPECT_EQ(heard->readStatus, gChatReadStatus::normal);
    EXPECT_FALSE(heard->localAudioId.empty()) << "it was fetched";
    audio.playOrStop(heard);
    EXPECT_EQ(heard->playStatus, gPlayStatus::playing_audio);
    client.wait(float(heard->audioLen) + 0.5f);
    EXPECT_EQ(heard->playStatus, gPlayStatus::normal);
}
