#include "state/descriptions/goodsInWords.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"

TEST(GoodsInWords, NameOfManyWhatComesIntoNoBag) {
    TestClient client;
    const std::vector<ItemStack> few{{gIDDef::FOOD, 900}, {510104, 2}};
    EXPECT_EQ(goodsInWords(few), "Speed-up: 1 hour ×2, 900\u00a0Food");
    std::vector<ItemStack> many = few;
    for (const ItemId speedUp : {510101, 510102, 510103}) many.push_back({speedUp, 1});
    EXPECT_TRUE(goodsInWords(many).starts_with("900\u00a0Food, ")) << goodsInWords(many);
}

TEST(GoodsInWords, NameTheLargestOfManyResources) {
    TestClient client;
    const std::string harvest =
        goodsInWords({{gIDDef::GOLD, 9}, {gIDDef::FOOD, 900}, {gIDDef::WOOD, 900}, {gIDDef::IRON, 66500}, {gIDDef::EXP, 90}});
    EXPECT_TRUE(harvest.starts_with("9\u00a0Gold, 90\u00a0Experience, 66,500\u00a0Iron, ")) << harvest;
}
