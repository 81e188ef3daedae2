#include "ui/phone/purchases/tokenPurchase.h"

#include <gtest/gtest.h>

#include "app/editedFiles.h"
#include "app/testClient.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/purchases.h"
#include "engine/phone/phone.h"
#include "state/city/city.h"
#include "state/research/technologies.h"
#include "ui/features.h"
#include "ui/phone/simulatedPhone.h"
#include "ui/widgets/controls/outAppPurchaseButtons.h"

TEST(TokenPurchase, AsksOnceADayAndRoundsThePriceUp) {
    TestClient client;
    bool asksToday = true;
    EditedFiles files;
    files.edit("tables/switches.csv", "OUTAPPPURCHASE,no", "OUTAPPPURCHASE,yes");
    callReloadScr4Dev(false);
    constexpr int64_t pack = 1002;  // 50 tokens
    client.command("cheat tokenDiscount 7");
    const int64_t gold = client.realm().count(gIDDef::GOLD);
    engine::provide("dailyRemindManager", [&](std::string_view operation, const engine::Value&) {
        if (operation == "addRemindToManager") asksToday = false;
        return asksToday;
    });
    VeskDShowH5PurchaseView(6);
    EXPECT_EQ(client.panels(), "") << "it can't be had for tokens";

    client.realm().give(TOKEN_ITEM, 3);
    VeskDShowH5PurchaseView(pack);
    EXPECT_EQ(client.text("commonPromptBox/Text_msg"), "You don't have enough Purchase Tokens.");
    client.tap("commonPromptBox/Button_yes");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "rechargeView");
    EXPECT_TRUE(client.sees("rechargeView/text:100")) << "the pack of tokens";
    client.command("back");
    client.wait(0.5f);

    client.realm().give(TOKEN_ITEM, 1);
    VeskDShowH5PurchaseView(pack);
    EXPECT_EQ(client.text("commonPromptBox/Text_msg"), "Buy this for 4 Purchase Tokens?");
    client.tap("commonPromptBox/Button_other");
    client.wait(0.5f);
    EXPECT_EQ(client.realm().count(TOKEN_ITEM), 0);
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), gold + 450);
    client.realm().give(TOKEN_ITEM, 4);
    VeskDShowH5PurchaseView(pack);
    client.frames(2);
    EXPECT_EQ(client.panels(), "");
    EXPECT_EQ(client.realm().count(gIDDef::GOLD), gold + 900);
    engine::provide("dailyRemindManager", nullptr);
}

TEST(TokenPurchase, TheCastlesGiftIsSoldForMoneyOrTokens) {
    SimulatedPhone::running().start(engine::Platform::Android);
    TestClient client;
    EditedFiles files;
    files.edit("tables/switches.csv", "OUTAPPPURCHASE,no", "OUTAPPPURCHASE,yes");
    callReloadScr4Dev(false);
    client.open("castleLevelUpView", {{"lv", 5}, {"rid", 7101005}});
    client.wait(1);
    EXPECT_TRUE(client.sees("castleLevelUpView/CCS_OAPButton_money"));
    EXPECT_TRUE(client.sees("castleLevelUpView/CCS_OAPButton_tokens"));
    EXPECT_FALSE(client.sees("castleLevelUpView/Button_buy"));
    SimulatedPhone::running().stop();
}

TEST(TokenPurchase, WhoDeclinesItMayPayWithMoney) {
    TestClient client;
    EditedFiles files;
    files.edit("tables/switches.csv", "OUTAPPPURCHASE,no", "OUTAPPPURCHASE,yes");
    callReloadScr4Dev(false);
    constexpr int64_t pack = 1002;
    int paidWithTokens = 0;
    auto& buttons = engine::scene().add(engine::create<outAppPurchaseButtons>(), 100);
    buttons.node().setPosition({320, 480});
    buttons.initData({.rid = pack, .handlePurchaseBack = [&] { ++paidWithTokens; }});
    client.tap("CCS_OAPButton_tokens");
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "commonPromptBox") << "he has no tokens";
    client.command("back");
    client.wait(0.5f);
    VeskDSendMessage(MESSAGE_SERVER_RECHARGECENTER_REFRESH{{true, pack}});
    EXPECT_EQ(paidWithTokens, 0);
}

TEST(Features, OpenWithTheStarsOfTheCastle) {
    TestClient client;
    client.realm()->player<Technologies>().levels[170048] = 1;
    EXPECT_FALSE(VeskDIsBraveOpen() || VeskDCheckIsOpenBuildStar());
    for (BuildCell& cell : client.realm()->player<City>().cells) cell.lv = 90, cell.starLv = 56;
    EXPECT_TRUE(VeskDCheckIsOpenBuildStar());
    EXPECT_TRUE(VeskDIsBraveOpen());
    EXPECT_FALSE(VeskDIsMilitaryFOpen());
    EXPECT_TRUE(VeskDIsBrave8Level());
    EXPECT_TRUE(VeskDIsBrave8Level({{.armyID = 608}}));
    EXPECT_FALSE(VeskDIsBrave8Level({{.armyID = 408}}));
    EXPECT_FALSE(VeskDIsBrave8Level({{.armorID = 7}}));
    EXPECT_FALSE(VeskDIsBrave8Level(WarframeQuestion{}));
}
