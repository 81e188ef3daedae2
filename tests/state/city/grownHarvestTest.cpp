#include "state/city/grownHarvest.h"

#include <gtest/gtest.h>

#include "app/testClient.h"

TEST(GrownReward, HasFewerAndLargerPacks) {
    constexpr ItemId food = 300101, wood = 300201, speedUp = 510101;  // the next packs hold 10 and 100 times as much
    constexpr int from = 10;
    struct Case {
        const char* castle;
        ItemStack reward, grown;
    };
    const Case cases[] = {{"city 10", {food, 5}, {food, 5}},
                          {"city 8", {food, 5}, {food, 5}},
                          {"city 30", {food, 5}, {food + 1, 6}},
                          {"city 130", {wood, 5}, {wood + 2, 5}},
                          {"city 130", {speedUp, 5}, {speedUp, 5}}};
    for (const auto& [castle, reward, grown] : cases) {
        TestClient client;
        client.command(std::string("cheat ") + castle);
        const ItemStack given = grownReward(Realm::seen(), Realm::seen().uid(), {reward}, from).front();
        EXPECT_EQ(given.id, grown.id) << castle;
        EXPECT_EQ(given.count, grown.count) << castle;
    }
}
