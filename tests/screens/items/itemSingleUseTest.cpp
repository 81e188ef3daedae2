#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/records/items.h"

namespace items {
constexpr ItemId food100K = 300103, meteorStone = 302802, wishingCoin = 500301;
}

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
    EXPECT_EQ(client.text("Text_cur"), "Lv. 1 (50%)");
    EXPECT_EQ(client.text("Text_next"), "Lv. 3 (44%)") << "1,100 of 700 to 1,600";
}

TEST(ItemUse, AddsACoinsWishToThoseOfTheDay) {
    TestClient client;
    client.command("cheat city 16");
    client.command("cheat freeWishes 3");
    client.realm().give(items::wishingCoin, 1);
    client.open("itemSingleUse", {{"id", items::wishingCoin}, {"count", 1}});
    EXPECT_TRUE(client.text("Text_resTotal").ends_with(" 4")) << client.text("Text_resTotal");
}

TEST(ItemUse, GivesWhatTheDialogPromises) {
    struct Case {
        ItemId item, gains;
        int64_t each;
    };
    for (const Case& use : {Case{301501, gIDDef::FOOD, 10000}, {302601, gIDDef::VIP_POINT, 100}, {302801, gIDDef::METEOR_EXP, 100}}) {
        TestClient client;
        client.realm().give(use.item, 2);
        const int64_t had = client.realm().count(use.gains);
        client.open("itemSingleUse", {{"id", use.item}, {"count", 2}});
        client.tap("Button_plus");
        client.tap("Button_use");
        client.frames(2);
        EXPECT_EQ(client.realm().count(use.gains), had + 2 * use.each) << use.item;
    }
}

TEST(ItemUse, ExperienceBringsTheGiftsOfItsLevels) {
    TestClient client;
    client.realm().give(300701, 1);
    const int64_t gold = client.realm().count(gIDDef::GOLD);
    client.open("itemSingleUse", {{"id", 300701}, {"count", 1}});
    client.tap("Button_use");
    client.frames(2);
    EXPECT_GT(client.realm().count(gIDDef::GOLD), gold);
}
