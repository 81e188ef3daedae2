#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/text/colours.h"
#include "ui/widgets/controls/commonGoldNormalBtn.h"
#include "ui/widgets/controls/commonGoldSmallBtn.h"

static engine::Colour colourOf(const commonGoldBtn& button) { return button.node().find<engine::Text>("Text_gold")->colour(); }

TEST(PriceButton, KnowsItsPriceAndWhetherItCanBePaid) {
    TestClient client;
    const auto button = engine::create<commonGoldNormalBtn>();
    button->initData({.gold = 12345});
    engine::scene().add(button);
    EXPECT_EQ(client.text("Text_gold"), "12,345");
    EXPECT_EQ(button->getGoldValue(), 12345);
    for (const auto& [text, value] : std::map<std::string, int64_t>{{"67890", 67890}, {"3/5", 0}}) {
        button->setGoldText(text);
        EXPECT_EQ(button->getGoldValue(), value);
    }

    client.realm().give(gIDDef::GOLD, 100);
    button->checkEnoughGold(1000000);
    EXPECT_EQ(colourOf(*button), colours::cardMissing);
    client.realm().give(gIDDef::GOLD, 1000000);
    client.frames(2);
    EXPECT_EQ(colourOf(*button), commonGoldNormalBtn::priceColour) << "he has got it meanwhile";
    button->setEnouhGold(false);
    EXPECT_EQ(colourOf(*button), colours::cardMissing);
    button->setEnouhGold(true);
    EXPECT_EQ(colourOf(*button), commonGoldNormalBtn::priceColour);
}

TEST(PriceButton, AsksForItemsFromTheBag) {
    TestClient client;
    const auto button = engine::create<commonGoldNormalBtn>();
    engine::scene().add(button);
    for (const int64_t owned : {0, 3}) {
        client.realm().give(853103, owned);
        button->initData({.gold = 3, .id = 853103, .have = true, .checkColor = true}, commonGoldNormalBtn::item);
        EXPECT_EQ(client.text("Text_gold"), std::to_string(owned) + "/3");
        EXPECT_EQ(button->getBtnCheck(), owned == 3);
        EXPECT_EQ(colourOf(*button), owned == 3 ? commonGoldNormalBtn::priceColour : colours::cardMissing);
    }
}

TEST(PriceButton, CountsDownAgainWhenItIsFilledAgain) {
    TestClient client;
    const auto button = engine::create<commonGoldSmallBtn>();
    engine::scene().add(button);
    int ended = 0;
    for (const double seconds : {100, 2})
        button->initData({.time = seconds, .timeEndListener = [&] { ++ended; }}, commonGoldSmallBtn::time);
    EXPECT_EQ(client.text("Text_gold"), "00:00:02");
    client.wait(3);
    EXPECT_EQ(ended, 1);
    button->initData({.time = 60}, commonGoldSmallBtn::time);
    button->initData({.gold = 1500});
    client.wait(2);
    EXPECT_EQ(client.text("Text_gold"), "1,500");
}
