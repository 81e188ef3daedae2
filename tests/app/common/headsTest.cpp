#include "app/common/heads.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "engine/store/files.h"

namespace {
/// A picture that is already on the device, under the name that its avatar has there.
void store(const std::string& avatar) {
    static const std::string pixel = engine::fromBase64("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==");
    engine::writeFile("head-" + engine::md5(avatar) + ".png", pixel);
}
void settle(TestClient& client) {
    for (int i = 0; i < 3; ++i) engine::finishBackground(), client.frames(3);
}
}  // namespace

TEST(Heads, ARecycledCellGetsItsOwnPicture) {
    TestClient client;
    const std::string one = "/a/108x108_one.png", two = "/a/108x108_two.png";
    store(one), store(two);
    const auto cell = engine::create<engine::Sprite>();
    VeskDGetHeadFromManager(*cell, 3, one);
    EXPECT_EQ(cell->frame(), "head_3");
    VeskDGetHeadFromManager(*cell, 4, two);
    settle(client);
    EXPECT_EQ(cell->frame(), "head-" + engine::md5(two) + ".png");
    EXPECT_TRUE(VeskDHasHeadFromManager(one, false));
    VeskDGetHeadFromManager(*cell, 5);
    EXPECT_EQ(cell->frame(), "head_5");
}

TEST(Heads, AFailedPictureBlocksNothingAndIsTriedAgain) {
    TestClient client;
    const std::string outside = "/../../settings.json", good = "/a/108x108_good.png";
    const auto cell = engine::create<engine::Sprite>(), other = engine::create<engine::Sprite>();
    VeskDGetHeadFromManager(*cell, 1, outside);
    store(good);
    VeskDGetHeadFromManager(*other, 1, good);
    settle(client);
    EXPECT_TRUE(VeskDHasHeadFromManager(good, false));
    for (int i = 0; i < 100 && !VeskDHasHeadFromManager(outside, false); ++i) {
        store(outside);
        VeskDGetHeadFromManager(*cell, 1, outside);
        client.wait(0.1f);
        settle(client);
    }
    EXPECT_TRUE(VeskDHasHeadFromManager(outside, false)) << "asked again after the failure";
}
