#include <gtest/gtest.h>

#include "app/constdef/gameIDDef.h"
#include "app/testClient.h"

namespace items { constexpr ItemId food100K = 300103, meteorStone = 302802; }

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

TEST(ItemUse, ShowsTheLevelThatMeteorExperienceLeadsTo) {
    TestClient client;
    client.realm().give(gIDDef::METEOR_EXP, 100);
    client.realm().give(items::meteorStone, 1);
    client.open("itemSingleUse", {{"id", items::meteorStone}, {"count", 1}});
    EXPECT_EQ(client.text("Text_cur"), "LV 1 (50%)");
    EXPECT_EQ(client.text("Text_next"), "LV 3 (44%)") << "1,100 of 700 to 1,600";
}
