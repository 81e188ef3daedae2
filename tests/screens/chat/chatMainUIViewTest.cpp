#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/settings.h"
#include "state/chat/chatCtrl.h"
#include "state/chat/rules/smallTalk.h"
#include "state/chat/rules/speaking.h"
#include "ui/chat/chatFunctions.h"

namespace {
std::string kingdomLine(TestClient& client) { return client.text("CCS_chatMainUIViewBox_Kingdom/text_content"); }
bool isChatOpen(TestClient& client) { return client.panels().find("chatView") != std::string::npos; }
void swipe(TestClient& client, float way) {
    const auto at = play::find("Button_chat")->toWorld({320, 18});
    play::drag(at, {at.x + way, at.y}, 0.3f);
    client.wait(0.5f);
}
}  // namespace

TEST(ChatLine, ShowsTheNewestWordsThatThePlayerWantsToHear) {
    TestClient client;
    client.command("habits talkToKingdom");
    const auto passHours = [&] { client.command("clock 21600"), client.frames(2); };
    passHours();
    const std::string first = kingdomLine(client);
    EXPECT_NE(first, "Tap here to chat");
    passHours();
    const std::string next = kingdomLine(client);
    EXPECT_NE(next, first) << "the lords go on talking";

    VeskDConfigSet(Config::chat_castleLv, 999);
    VeskDGetCtrl<chatCtrl>().sendKingDomMessage({.text = "  salam\nto all "});
    client.frames(2);
    EXPECT_EQ(kingdomLine(client), "salam, to all") << "his own words are always shown";
    passHours();
    EXPECT_EQ(kingdomLine(client), "salam, to all") << "small castles are not";
    VeskDGetCtrl<chatCtrl>().sendKingDomMessage({.text = std::string(200, 'W')});
    client.frames(2);
    EXPECT_TRUE(kingdomLine(client).ends_with("...")) << "in one line";
}

TEST(ChatLine, ReadsInTheDirectionOfItsWords) {
    TestClient client("en");
    VeskDGetCtrl<chatCtrl>().sendKingDomMessage({.text = "يا SYF أهلا"});
    client.frames(2);
    const auto& line = dynamic_cast<const engine::Text&>(*play::find("CCS_chatMainUIViewBox_Kingdom/text_content"));
    ASSERT_EQ(line.text(), "يا SYF أهلا");
    const std::vector<engine::Rect> carets = engine::caretPlaces(line.text(), line.style());
    EXPECT_GT(carets.front().x, carets.back().x);
}

TEST(ChatLine, ReadsInThePlayersLanguage) {
    TestClient client("en");
    const SmallTalk& words = *smallTalk("kingdom").front();
    client.realm()->perform("test", [&](Realm& realm) { return speak(realm, 200002, gChatChannel::KINGDOM, {.text = words.ar}); });
    client.wait(1);
    EXPECT_EQ(kingdomLine(client), words.en);
}

TEST(ChatLine, TurnsToTheNextChannelTheWayOneReads) {
    for (const auto& [language, onwards] : {std::pair{"en", -100.f}, {"ar", 100.f}}) {
        SCOPED_TRACE(language);
        TestClient client(language);
        client.frames(2);
        const auto placeOf = [](std::string_view box) { return play::find(box)->toWorld({0, 0}).x; };
        const float shown = placeOf("CCS_chatMainUIViewBox_Kingdom");
        swipe(client, -onwards);
        EXPECT_EQ(VeskDGetCtrl<chatCtrl>().getChatChannel(), gChatChannel::KINGDOM) << "it is the first";
        EXPECT_FALSE(isChatOpen(client));
        swipe(client, onwards);
        EXPECT_EQ(VeskDGetCtrl<chatCtrl>().getChatChannel(), gChatChannel::ALLIANCE);
        EXPECT_NEAR(placeOf("CCS_chatMainUIViewBox_Alliance"), shown, 1);
        EXPECT_TRUE(isChatOpen(client)) << "he has no alliance yet";
    }
}

TEST(ChatLine, LeavesTaskAndTabsFree) {
    for (const char* language : {"en", "ar"})
        for (const float height : {960.f, 1136.f}) {
            SCOPED_TRACE(language + std::to_string(int(height)));
            TestClient client(language, height);
            client.frames(2);
            const auto edge = [](std::string_view name, float share) {
                const engine::Node& node = *play::find(name);
                return node.toWorld({0, node.size().h * share}).y;
            };
            EXPECT_LE(edge("Button_chat", 1), edge("Button_task", 0));
            EXPECT_LE(edge("Button_chat", 1), edge("Button_chapter", 0));
            for (const char* tab : {"Button_map", "Button_items", "Button_army", "Button_alliance", "Button_messages"})
                EXPECT_GE(edge("Button_chat", 0), edge(tab, 1)) << tab;
            client.tap("Button_chat");
            client.frames(2);
            EXPECT_TRUE(isChatOpen(client));
        }
}
