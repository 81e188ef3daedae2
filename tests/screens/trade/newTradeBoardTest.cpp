#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/text/i18n.h"
#include "state/trade/salesRoomAgCtrl.h"

TEST(AuctionBoard, ALeaderWhoBuysIsToldWhatHeStillPays) {
    TestClient client;
    for (const char* line : {"cheat city 16", "cheat activity 9001760 close", "cheat activity 9001760 open", "cheat phase 9001760"})
        client.command(line);
    for (const ItemId currency : {gIDDef::GOLD, gIDDef::BORE}) client.realm().give(currency, 100'000);
    auto& auctions = VeskDGetCtrl<salesRoomAgCtrl>();
    const Listing listing = auctions.getSalesRoomData().front();
    auctions.sendNewAddPlusMsg(listing.shopID, listing.nextPrice());
    client.wait(0.5f);
    client.open("newTradeBoardAddPricePopView");
    const std::string buys = i18n("auction_btn_01");
    for (int step = 0; step < 100 && client.text("Button_confirm") != buys; ++step) client.tap("Button_up");
    const std::string due = client.text("Text_amount");
    client.tap("Button_confirm");
    client.wait(0.5f);
    EXPECT_NE(client.text("commonPromptBox/Text_msg").find(i18n("auction_text_difference", {{"gold", due}})), std::string::npos)
        << client.text("commonPromptBox/Text_msg");
}
