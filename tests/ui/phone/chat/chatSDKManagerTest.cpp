#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/chatClientDef.h"
#include "base/constants/chatConst.h"
#include "base/constants/chatLineDef.h"
#include "base/constants/errDef.h"
#include "base/records/chat.h"
#include "base/records/platform.h"
#include "base/settings.h"
#include "engine/net/net.h"
#include "engine/store/files.h"
#include "state/chat/rules/packets.h"
#include "state/chat/rules/talks.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/phone/audioEngine.h"
#include "ui/phone/chat/chatSDKManager.h"
#include "ui/phone/picturePacks.h"
#include "ui/phone/simulatedPhone.h"
#include "ui/phone/userSDKManager.h"

using engine::Value;

namespace {
class PhoneChat : public testing::Test {
protected:
    PhoneChat() {
        phone.start(engine::Platform::Android);
        chatSDKManager::isBuiltIn = true;
        chatSDKManager::currentChatType = gChatTypeUI::kingdom;
        client.frames(2);
        client.command("cheat chatLevel 1");
        client.realm()->perform("quiet", [](Realm& realm) {  // of what others said nothing is left
            forgetTalk(realm, talkIn(gChatChannel::KINGDOM, homeKingdom));
            return gErrDef::Err_None;
        });
    }
    ~PhoneChat() override {
        chatSDKManager::isBuiltIn = false;
        chatSDKManager::clean();
        userSDKManager::cleanCallBack2SDK();
        worldMapDefine::kingdomStatus = gKingStatus::none;
        for (const auto& service : heard) engine::provide(service, nullptr);
        phone.stop();
    }
    /// Keeps what that service is asked, and answers.
    void listen(const std::string& service, Value answer = {}) {
        heard.push_back(service);
        engine::provide(service, [this, answer](std::string_view operation, const Value& about) {
            asked.push_back(std::string(operation) + about.json());
            return answer;
        });
    }
    static void call(std::string_view name, const Value& args, bool isDelay = false) {
        engine::callFromPhone("chatSDKManager_SDK2ScriptCallBack", Value{{"name", name}, {"isDelay", isDelay}, {"args", args}}.json());
    }
    int sent(std::string_view method) const { return phone.count("ChatSDKManager." + std::string(method)); }
    /// To the last question of that id.
    Value lastAnswer(std::string_view id) const {
        Value answer;
        for (const auto& each : phone.log()) {
            if (each.name != "ChatSDKManager.Response") continue;
            const Value response = Value::parse(engine::urlDecode(SimulatedPhone::argument(each, 0, "parameter"))).value();
            if (response.value("requestId", "") == id) answer = Value::parse(response.value("parameter", "")).value();
        }
        return answer;
    }
    std::string lastSent() const { return SimulatedPhone::argument(phone.log().back(), 0, "parameter"); }

    SimulatedPhone& phone = SimulatedPhone::running();
    std::vector<std::string> heard, asked;
    TestClient client;
};

TEST_F(PhoneChat, SwitchedOffItSaysSoAndSendsNothing) {
    chatSDKManager::isBuiltIn = false;
    chatSDKManager::OpenChat({{"chatType", gChatTypeUI::alliance}});
    chatSDKManager::RemoveAll();
    chatSDKManager::ShowMsgTip("hello");
    call("getPlayer", {{"requestId", 1}});
    EXPECT_EQ(client.text("commonPromptTip"), "This chat is switched off.");
    EXPECT_EQ(chatSDKManager::currentChatType, gChatTypeUI::kingdom);
    EXPECT_EQ(std::ranges::count_if(phone.log(), [](const auto& each) { return each.name.starts_with("ChatSDKManager."); }), 0);
}

/// The realm's messages go out under the id of the question, its counts too.
TEST_F(PhoneChat, SaysReadsAndCountsInTheRealmsChat) {
    VeskDConfigSet(Config::chat_version, gChatVersion::SDK);
    for (const char* text : {"salam", "50% off & مرحبا"})
        call("sendMessage", {{"parameter", {{"chatType", gChatTypeUI::kingdom}, {"content", text}}}});
    client.frames(2);
    EXPECT_EQ(sent("AddMessages"), 2);
    call("getMessages", {{"requestId", "page"}, {"parameter", {{"chatType", gChatTypeUI::kingdom}, {"count", 1}}}});
    client.frames(2);
    const Value page = lastAnswer("page");
    ASSERT_EQ(page["messages"].items().size(), 1u);
    EXPECT_EQ(page["messages"].items()[0]["content"].value("text", ""), "50% off & مرحبا") << "the newest first";
    EXPECT_TRUE(page.value("more", false));

    const Uid me = client.realm()->uid();
    const std::vector<int64_t> lines = client.realm()->read<Talk>(talkIn(gChatChannel::KINGDOM, homeKingdom)).lines;
    for (const int64_t line : lines) client.realm()->of<ChatLine>(line).speaker.uid = me + 1;
    const auto unread = [&] {
        call("getUnReadInfo", {{"requestId", "unread"}, {"parameter", {{"chatType", gChatTypeUI::kingdom}}}});
        client.frames(2);
        return lastAnswer("unread").value("num", -1);
    };
    EXPECT_EQ(unread(), std::ssize(lines));
    call("sendRead", {{"parameter", {{"chatType", gChatTypeUI::alliance}, {"chatId", lines.back()}}}});
    EXPECT_EQ(unread(), std::ssize(lines)) << "another channel was read";
    call("sendRead", {{"parameter", {{"chatType", gChatTypeUI::kingdom}, {"chatId", lines[lines.size() - 2]}}}});
    EXPECT_EQ(unread(), 1);
}

TEST_F(PhoneChat, TheMusicGoesOnAfterAPause) {
    ASSERT_TRUE(AudioEngine::isMusicPlaying());
    call("muteMusic", {});
    EXPECT_EQ(AudioEngine::getMusicVolume(), 0);
    call("unmuteMusic", {});
    EXPECT_GT(AudioEngine::getMusicVolume(), 0);
    EXPECT_TRUE(AudioEngine::isMusicPlaying());
}

TEST_F(PhoneChat, UnderstandsEveryFormOfARequest) {
    constexpr ItemId hornItem = 502001;
    client.realm().give(hornItem, 5);
    const int64_t horns = client.realm().count(hornItem);
    const Value horn = {{"opType", 1}, {"content", "hear"}};
    call("sendHorn", {{"parameter", horn}});
    call("sendHorn", {{"parameter", horn.json()}});
    call("sendHorn", engine::urlEncode(Value{{"parameter", horn.json()}}.json()));
    for (const char* faulty : {"", "[", "{\"name\":\"sendHorn\",\"args\":\"%zz\"}", "{\"name\":\"nobody\"}"})
        engine::callFromPhone("chatSDKManager_SDK2ScriptCallBack", faulty);
    call("sendHorn", {{"parameter", {{"opType", 3}, {"content", "x"}}}});
    client.frames(2);
    EXPECT_EQ(client.realm().count(hornItem), horns - 3) << "one each";
    EXPECT_EQ(client.realm()->read<Talk>(talkIn(gChatChannel::KINGDOM, homeKingdom)).lines.size(), 3u);
}

TEST_F(PhoneChat, AMessageBringsItsMenu) {
    const auto menuOf = [&](const Value& message) {
        call("getPopupItems", {{"requestId", "menu"}, {"parameter", message}});
        std::vector<std::string> names;
        const Value menu = lastAnswer("menu");
        for (const Value& item : menu.items()) names.push_back(item.value("text", ""));
        return names;
    };
    const Uid me = client.realm()->uid();
    EXPECT_EQ(menuOf({{"from", me}, {"content", "hi"}}), std::vector<std::string>{"Copy"});
    const Value rally{{"from", me + 1}, {"content", "hi"}, {"nickName", "Omar"}, {"dataType", int64_t(gChatDataType::dataType_rally)}};
    EXPECT_EQ(menuOf(rally), (std::vector<std::string>{"View", "Block", "Report"}));
    call("onPopupItemClick", {{"parameter", {{"opId", chatConst::OpId::OpReport}, {"message", rally}}}});
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "chatReportView");
    call("onPopupItemClick", {{"parameter", {{"opId", chatConst::OpId::OpShield}, {"message", rally}}}});
    client.wait(0.5f);
    EXPECT_NE(client.panels().find("commonPromptBox"), std::string::npos) << "he is asked first";
}

TEST_F(PhoneChat, DelayedCallsWaitForTheForegroundInOrder) {
    std::vector<int64_t> shown, packets(2);
    for (int64_t& packet : packets)
        client.realm()->perform("give", [&](Realm& realm) {
            return sendPacket(realm, lordsOf(realm).back(), {.chatChannel = gChatChannel::KINGDOM, .sum = 10, .portions = 2}, &packet);
        });
    VeskDAddMessage<MESSAGE_CHAT_SERVER_GET_RED_PACKET>(engine::ownerKey("test"),
                                                        [&](auto& answer) { shown.push_back(answer.redPacketInfo->RID); });
    for (const int64_t packet : packets) call("openPlayerLuck", {{"uid", client.realm()->uid()}, {"rid", packet}}, true);
    client.frames(2);
    EXPECT_TRUE(shown.empty());
    userSDKManager::onEnterForegroundEvent();
    client.frames(2);
    EXPECT_EQ(shown, packets);
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}

TEST_F(PhoneChat, AnswersUnderTheIdOfTheQuestion) {
    call("getPlayer", {{"requestId", "q1"}});
    ASSERT_EQ(sent("Response"), 1);
    const Value response = Value::parse(engine::urlDecode(lastSent())).value();
    EXPECT_EQ(response.value("requestId", ""), "q1");
    const Value player = Value::parse(response.value("parameter", "")).value();
    EXPECT_EQ(player.value("playerId", int64_t{0}), client.realm()->uid());
    EXPECT_EQ(player.value("forbiddenTypes", ""), "[]");
    EXPECT_EQ(player.value("bubbleId", -1), gBubbleId::BUBBLE_ID_NORMAL);

    worldMapDefine::kingdomStatus = gKingStatus::king;
    client.command("cheat chatLevel 9");
    const Value king = chatSDKManager::playerRecord();
    EXPECT_EQ(king.value("bubbleId", -1), gBubbleId::BUBBLE_ID_KING);
    const Value forbidden = Value::parse(king.value("forbiddenTypes", "")).value();
    ASSERT_EQ(forbidden.items().size(), 3u);
    EXPECT_EQ(forbidden.items()[2].value("message", ""), "The kingdom horn opens at castle level 9.");
}

TEST_F(PhoneChat, AClaimIsAnsweredOnceItIsDecided) {
    int64_t packet = 0;
    client.realm()->perform("give", [&](Realm& realm) {
        return sendPacket(realm, lordsOf(realm).back(), {.chatChannel = gChatChannel::KINGDOM, .sum = 10, .portions = 2}, &packet);
    });
    for (const char* claim : {"first", "refused"}) {  // a lord has one portion
        call("claimLuckyPack", {{"requestId", claim}, {"parameter", {{"customData", {{"redPacketInfo", {{"RID", packet}}}}}}}});
        client.frames(2);
        EXPECT_EQ(lastAnswer(claim).value("left", -1), 1) << claim;
    }
}

TEST_F(PhoneChat, OpensOnceAgainWhenThereIsNoPlayerToShow) {
    for (int i = 0; i < 2; ++i) call("openPlayerDetail", {{"parameter", {{"playerId", "0"}}}});
    EXPECT_EQ(sent("OpenChat"), 0);
    client.wait(0.5f);
    EXPECT_EQ(sent("OpenChat"), 1);
}

TEST_F(PhoneChat, ALinkClosesTheChatUntilItsScreenCloses) {
    const auto tap = [](int64_t type, const Value& data) {
        call("messageAction", {{"parameter", {{"dataType", type}, {"customData", data}}}});
    };
    tap(gChatDataType::dataType_hero_share, {{"values", {{"heroID", 1}}}});
    EXPECT_EQ(sent("Dismiss"), 0);
    tap(gChatDataType::dataType_fightReport, {});
    EXPECT_EQ(sent("Dismiss"), 1);
    EXPECT_TRUE(userSDKManager::needCallBack2SDK("mailView"));
    EXPECT_EQ(sent("OpenChat"), 1);
    tap(gChatDataType::dataType_rally, {{"queueId", 3}});  // nobody knows it any more
    EXPECT_EQ(sent("Dismiss"), 1);
    EXPECT_EQ(client.text("commonPromptTip"), "This rally is over.");

    client.command("cheat mapMode trial");
    tap(gChatDataType::dataType_lengendWar, {});
    EXPECT_EQ(sent("Dismiss"), 1);
}

TEST_F(PhoneChat, APackIsThereOnceItHasArrived) {
    std::string arrived;
    VeskDAddMessage<MESSAGE_FILE_DOWNLOAD_SUCCESS_BY_KEY>(engine::ownerKey("test"), [&](auto& message) { arrived = message.key; });
    engine::setPackMissing("hunt");
    EXPECT_FALSE(VeskDIsFileExistByKey("hunt"));
    VeskDInitHDResManager();
    client.wait(2);
    EXPECT_EQ(arrived, "hunt");
    EXPECT_TRUE(VeskDIsFileExistByKey("hunt"));
    VeskDRemoveMessageByTarget(engine::ownerKey("test"));
}
}  // namespace
