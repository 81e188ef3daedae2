#include <gtest/gtest.h>

#include "app/testClient.h"
#include "engine/input/touch.h"
#include "engine/list/scrollView.h"
#include "screens/city/mainCityView.h"
#include "ui/scenes.h"

namespace {
bool reachesTheCity(engine::Vec2 point) {
    const engine::Node* city = &VeskDCurrentSceneShowView()->node();
    for (const engine::Node* node : engine::input::nodesAt(point))
        for (; node; node = node->parent())
            if (node == city) return true;
    return false;
}
engine::Vec2 middleOf(std::string_view name) {
    const engine::Node& node = *play::find(name);
    return node.toWorld({node.size().w / 2, node.size().h / 2});
}
void tapAt(TestClient& client, engine::Vec2 point) {
    engine::input::press(point);
    client.frames(2);
    engine::input::lift(point);
}
}  // namespace

TEST(Taps, OnTheMainInterfaceDoNotReachTheCity) {
    TestClient client;
    client.wait(1);
    EXPECT_TRUE(reachesTheCity({320, 480}));
    for (const char* part : {"mainUI/CCS_commonHead_head", "mainUI/Text_power", "mainUI/CCS_commonGoldTop_gold", "mainUI/Button_task",
                             "mainUI/CCS_chatMainUIView_chat", "mainUI/Image_footer"})
        EXPECT_FALSE(reachesTheCity(middleOf(part))) << part;
    EXPECT_FALSE(reachesTheCity({2, 2})) << "beside the buttons";
}

TEST(Taps, OpenNothingInTheOpeningBattleButTheCityCanBeDragged) {
    TestClient client;
    client.open("cityBuildFirstFight");
    client.wait(23);
    const engine::ScrollView& view = *dynamic_cast<mainCityView*>(VeskDCurrentSceneShowView())->viewScrollView;
    const engine::Vec2 before = view.centre();
    engine::input::press({320, 480});
    for (const float way : {20.f, 60.f, 120.f}) engine::input::move({320 + way, 480}), client.frames(1);
    engine::input::lift({440, 480});
    EXPECT_LT(view.centre().x, before.x - 20);
    for (float x = 60; x < 640; x += 100)
        for (float y = 200; y < 860; y += 100) {
            tapAt(client, {x, y});
            client.frames(2);
            ASSERT_EQ(client.panels(), "cityBuildFirstFight") << x << ", " << y;
        }
}

TEST(Taps, TheSecondOfADoubleTapHitsNothingThatTheFirstUncovered) {
    TestClient client;
    client.open("buildCreateInfoPanel", {{"bid", 101}});
    client.wait(1);
    const engine::Vec2 button = middleOf("buildCreateInfoPanel/Button_up");  // the line of the chat lies under it
    tapAt(client, button);
    client.wait(0.15f);
    tapAt(client, button);
    client.wait(1);
    EXPECT_EQ(client.panels(), "");
    tapAt(client, button);
    client.wait(1);
    EXPECT_NE(client.panels(), "") << "a tap of its own";
}

TEST(Back, ClosesTheRingBeforeItAsksToLeave) {
    TestClient client;
    static_cast<mainCityView*>(VeskDCurrentSceneShowView())->openRing(1050);
    client.wait(1);
    ASSERT_TRUE(client.sees("buildTipPanel"));
    client.command("back");
    client.wait(1);
    EXPECT_FALSE(client.sees("buildTipPanel"));
    EXPECT_EQ(client.panels(), "");
    client.command("back");
    EXPECT_EQ(client.panels(), "commonPromptBox");
}
