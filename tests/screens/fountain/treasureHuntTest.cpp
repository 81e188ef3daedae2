#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameConstantVarDef.h"
#include "base/constants/gameIDDef.h"
#include "base/gameMessageManager.h"
#include "base/records/activities.h"
#include "state/fountain/treviFountainCtrl.h"

TEST(WishingFountain, WhoHasHadAllWishesOfADayIsOfferedNoGold) {
    TestClient client;
    client.command("cheat city 16");
    client.command("cheat freeWishes 0");
    client.realm().give(gIDDef::GOLD, 1'000'000);
    auto& fountain = VeskDGetCtrl<treviFountainCtrl>();
    for (const ItemId resource : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL})
        for (int wish = 0; wish < TREASUREHUNT_COST_GOLD_MAX; ++wish) fountain.multiple(resource);
    client.frames(3);
    client.realm().give(gIDDef::GOLD, -client.realm().count(gIDDef::GOLD));
    client.open("treasureHuntView");
    client.tap("treasureHuntSingle/Button_resSingle");
    client.frames(3);
    EXPECT_EQ(client.panels(), "treasureHuntView");
    EXPECT_TRUE(client.sees("commonPromptTip"));
}

TEST(WishingFountain, AnnouncesOneTreasureAfterTheOtherUntilHeGoesToThem) {
    TestClient client;
    client.command("cheat city 16");
    client.open("treasureHuntView");
    const FountainData fountain = VeskDGetCtrl<treviFountainCtrl>().getTreviFountainData();
    for (int wish = 0; wish < 2; ++wish) {
        VeskDSendMessage(MESSAGE_TREVIFOUNTAIN_MULTIPLE_SUCCESS{.data = fountain, .treasures = {3, 1}, .resourceType = gIDDef::FOOD});
        client.wait(2.5f);
        EXPECT_EQ(client.panels(), "treasureHuntView endlessTreasureGainView");
    }
    client.tap("Button_ok");
    client.wait(1);
    EXPECT_EQ(client.panels(), "treasureHuntView endlessTreasureGainView") << "the second";
    client.tap("Button_go");
    client.wait(1);
    EXPECT_EQ(client.panels(), "treasureHuntView endlessTreasureView");
}
