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
