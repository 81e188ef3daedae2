#include "ui/panels/secondTap.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "engine/input/touch.h"
#include "engine/loop/loop.h"
#include "ui/mainScene.h"

/// What stands on the screen after a tap, or after two in a hurry.
static std::string after(const std::vector<std::string>& way, bool isHasty) {
    TestClient client;
    for (const std::string& line : way) client.command(line);
    const engine::Vec2 at = engine::input::lastLift()->at;
    client.frames(6);
    if (isHasty) engine::input::press(at);
    client.frames(4);
    if (isHasty) engine::input::lift(at);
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
    for (std::vector<std::string> way : ways) {
        SCOPED_TRACE(way.back());
        way.insert(way.begin(), {"cheat tutorials", "cheat city 16", "cheat alliance OAS 5", "cheat neighbours", "wait 2", "home"});
        EXPECT_EQ(after(way, true), after(way, false));
    }
}

TEST(SecondTap, IsTakenAlsoAfterALogin) {
    TestClient client;
    MainScene::running()->createLoginView(0, "");
    EXPECT_TRUE(engine::scene().find("tapShield"));
}
