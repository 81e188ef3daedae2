#include "ui/panels/secondTap.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

#include "app/play/targets.h"
#include "app/testClient.h"
#include "engine/input/touch.h"
#include "engine/loop/loop.h"
#include "ui/mainScene.h"

/// Taps where the last tap was, so many seconds after it.
static void tapAgain(TestClient& client, float apart, int times = 1) {
    const engine::Vec2 at = engine::input::lastLift()->at;
    for (; times > 0; --times) {
        client.wait(apart);
        engine::input::press(at);
        client.frames(4);
        engine::input::lift(at);
    }
}

/// What stands on the screen after a tap, and perhaps another one.
static std::string after(const std::vector<std::string>& way, float apart) {
    TestClient client;
    for (const char* line : {"cheat tutorials", "cheat city 16", "cheat alliance OAS 5", "cheat neighbours", "wait 2", "home"})
        client.command(line);
    for (const std::string& line : way) client.command(line);
    if (apart > 0) tapAgain(client, apart);
    client.wait(2);
    return client.panels() + client.command("buttons");
}

TEST(SecondTap, DoesNothingToWhatTheFirstHasBroughtUnderTheFinger) {
    const std::vector<std::vector<std::string>> ways{
        {"tap Button_items", "wait 1", "tap item_700102"},
        {"tap Button_alliance", "tap allianceMenuSingle"},
        {"tap Button_chat", "tap key:chat_text_69", "tap Size_ScrollView/row:1", "wait 1", "tap Button_OpenList"},
        {"tap Button_map", "tap tile:food"},
        {"tap Top_Node_queues/Button_fold"},
        {"tap build:101"},
    };
    for (const std::vector<std::string>& way : ways) {
        SCOPED_TRACE(way.back());
        const std::string meant = after(way, 0);
        for (const float apart : {0.1f, 0.3f}) EXPECT_EQ(after(way, apart), meant) << apart;
    }
}

TEST(SecondTap, DoesNothingToWhatALateAnswerHasJustBrought) {
    const std::vector<std::string> way{"tap Button_map", "tap tile:food", "tap Button_gather", "cheat late 1 reqDispatch", "tap Button_go"};
    EXPECT_EQ(after(way, 0.7f), after(way, 0));
}

TEST(SecondTap, IsHeardWhereHeTapsOnAndTheSameStillStands) {
    TestClient client;
    for (const char* line : {"cheat tutorials", "give 503402 10", "home", "tap Button_items", "tap item_503402", "tap Button_use"})
        client.command(line);
    tapAgain(client, 0.12f, 9);
    client.wait(1);
    EXPECT_EQ(client.realm().count(503402), 1) << "the second might have been half of a double tap";

    client.command("open newTradeBoardAddPricePopView");
    client.command("tap Button_up");
    tapAgain(client, 0.1f, 5);
    EXPECT_EQ(client.command("text Text_amount"), "56");

    client.command("home");
    client.command("tap Button_map");
    tapAgain(client, 0.9f);
    client.wait(2);
    EXPECT_EQ(client.panels(), "") << "it has led back, under another name";

    client.open("cityUpgradeUnlockView");
    const engine::Vec2 bag = play::findTarget("Button_items").point();
    client.command(fmt::format("tap {} {}", bag.x, bag.y));
    tapAgain(client, 0.4f);
    client.wait(1);
    EXPECT_EQ(client.panels(), "bagView") << "he saw it behind what his first tap has put away";
}

TEST(SecondTap, IsTakenAlsoAfterALogin) {
    TestClient client;
    MainScene::running()->createLoginView(0, "");
    EXPECT_TRUE(engine::scene().find("tapShield"));
}
