#include <gtest/gtest.h>

#include "app/testClient.h"

namespace items { constexpr ItemId food100K = 300103; }

TEST(ItemUse, SendsTheChosenCountAfterTheLowCastleQuestion) {
    TestClient client;
    client.realm().give(items::food100K, 20);
    client.open("itemSingleUse", {{"id", items::food100K}, {"count", 20}});
    client.drag("Slider_slider", 1);
    for (int i = 0; i < 10; ++i) client.tap("Button_minus");
    client.tap("Button_use");
    EXPECT_EQ(client.realm().count(items::food100K), 20);
    client.tap("commonPromptBox/Button_yes");
    client.frames(2);
    EXPECT_EQ(client.realm().count(items::food100K), 10);
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "");
}
