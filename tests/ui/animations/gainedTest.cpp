#include <gtest/gtest.h>

#include "app/testClient.h"
#include "ui/animations/animationGainItem.h"
#include "ui/animations/animationMailGainItems.h"
#include "ui/panels/dialogs.h"

using engine::Vec2;

TEST(GainedItems, StandInRowsOfFour) {
    TestClient client;
    EXPECT_EQ(placesOfGained(4), (std::vector<Vec2>{{170, 680}, {270, 680}, {370, 680}, {470, 680}}));
    const auto five = placesOfGained(5);
    EXPECT_EQ(five.front(), Vec2(170, 780));
    EXPECT_EQ(five.back(), Vec2(320, 680));
    VeskDMailGainItems({{300101, 5}, {300102, 6, {}, 2}});
    client.wait(0.8f);
    EXPECT_EQ(client.panels(), "animationMailGainItems");
    client.wait(1.5f);
    EXPECT_EQ(client.panels(), "");
}

/// Black behind all pop-ups together.
static float dimming() {
    float opacity = 0;
    for (const auto& each : engine::scene().children())
        if (const auto* shown = each->attached<animationGainItem>()) opacity += shown->backGroundOpacity();
    return opacity;
}

TEST(GainedItems, TheScreenIsDimmedOnceAsLongAsAnyPopUpStands) {
    TestClient client;
    VeskDPopGainItem(300101, 1);
    EXPECT_FLOAT_EQ(dimming(), 127.5f);
    client.wait(0.5f);
    VeskDPopGainItem(300102, 1);
    client.wait(0.5f);
    VeskDPopGainItem(300103, 1);
    EXPECT_FLOAT_EQ(dimming(), 127.5f);
    client.wait(1);  // the first has gone
    EXPECT_FLOAT_EQ(dimming(), 127.5f);
    client.wait(2);
    EXPECT_FLOAT_EQ(dimming(), 0);
}
