#include "ui/nodes/heads.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "engine/store/files.h"
#include "state/player/lordInfoCtrl.h"
#include "ui/phone/simulatedPhone.h"

namespace {
/// A picture that is already on the device, under the name that its avatar has there.
void store(const std::string& avatar) {
    static const std::string pixel =
        engine::fromBase64("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==");
    // The md5 turns a path with slashes, even "/../../settings.json", into a plain file name.
    engine::writeFile("head-" + engine::md5(avatar) + ".png", pixel);
}
// Loading goes on over several frames, so a result may be looked at only after some have run.
void settle(TestClient& client) { client.frames(9); }
}  // namespace

TEST(Heads, ARecycledCellGetsItsOwnPicture) {
    TestClient client;
    const std::string one = "/a/108x108_one.png", two = "/a/108x108_two.png";
    store(one), store(two);
    const auto cell = engine::create<engine::Sprite>();
    VeskDGetHeadFromManager(*cell, 3, one);
    EXPECT_EQ(cell->frame(), "head_3");
    // The second request comes before any frame has run, so the first picture is still on its way
    // to the same cell and must not land there.
    VeskDGetHeadFromManager(*cell, 4, two);
    settle(client);
    EXPECT_EQ(cell->frame(), "head-" + engine::md5(two) + ".png");
    // The overtaken picture is loaded all the same; it just isn't put on the cell.
    EXPECT_TRUE(VeskDHasHeadFromManager(one, false));
    // Without an avatar the cell drops its picture and goes back to the numbered frame.
    VeskDGetHeadFromManager(*cell, 5);
    EXPECT_EQ(cell->frame(), "head_5");
}

TEST(Heads, ACellThatShowsSomethingElseMeanwhileKeepsIt) {
    TestClient client;
    const std::string avatar = "/a/108x108_late.png";
    store(avatar);
    const auto cell = engine::create<engine::Sprite>();
    VeskDGetHeadFromManager(*cell, 3, avatar);
    // The frame changes between the request and the arrival, as when other code reuses the sprite.
    // The late picture has to notice that and leave it alone.
    cell->setFrame("icon_hero");
    settle(client);
    EXPECT_EQ(cell->frame(), "icon_hero");
}

TEST(Heads, APhoneBringsRealPictures) {
    SimulatedPhone& phone = SimulatedPhone::running();
    for (const auto platform : {engine::Platform::Android, engine::Platform::Ios}) {
        phone.start(platform);
        TestClient client;
        const std::string avatar = "/avatar/7/108x108_" + std::to_string(int(platform)) + ".png";
        const auto head = engine::create<engine::Sprite>();
        const auto ask = [&](float seconds) {
            VeskDGetHeadFromManager(*head, 2, avatar);
            client.wait(seconds);
            settle(client);
            return head->frame() != "head_2";
        };
        // A file with the right name but unusable content must not pass for a picture, nor stop
        // the later attempts.
        engine::writeFile("head-" + engine::md5(avatar) + ".png", "no picture");
        EXPECT_FALSE(ask(1));
        phone.behave("downloadHead", SimulatedPhone::Refuse);
        EXPECT_FALSE(ask(1));
        phone.behave("downloadHead", SimulatedPhone::Never);
        // No answer ever comes here, so 31 seconds have to be enough to end the waiting; otherwise
        // the next request would be held up behind this one.
        EXPECT_FALSE(ask(31)) << "given up";
        phone.behave("downloadHead", SimulatedPhone::Twice);
        EXPECT_TRUE(ask(1));
        EXPECT_TRUE(VeskDPlayerHeadExist(avatar, false));
        // Four requests make three downloads, and the answer that comes twice adds none. The same
        // 3 holds on both platforms, so the count has to begin anew with each start.
        EXPECT_EQ(phone.count("DownloadManager.downloadHead"), 3);

        client.open("lordView");
        client.tap("lordView/CCS_commonHead_head");
        client.wait(2);
        settle(client);
        EXPECT_EQ(VeskDGetCtrl<lordInfoCtrl>().getAvatar().find("/avatar/"), 0u) << "everybody sees the new picture";
        EXPECT_TRUE(VeskDHasHeadFromManager(VeskDGetCtrl<lordInfoCtrl>().getAvatar(), false));
        // A second tap opens no second menu: the count is still 1 after two taps.
        client.tap("lordView/CCS_commonHead_head");
        EXPECT_EQ(phone.count("UserSDKManager.popSelectAvatarMenu"), 1) << "the next one has to wait";
    }
    phone.stop();
}

TEST(Heads, OneDownloadAfterTheOtherTheNewestFirst) {
    SimulatedPhone& phone = SimulatedPhone::running();
    phone.start(engine::Platform::Android);
    TestClient client;
    std::vector<engine::Ref<engine::Sprite>> heads;
    for (int i = 0; i < 4; ++i) {
        heads.push_back(engine::create<engine::Sprite>());
        VeskDGetHeadFromManager(*heads.back(), 1, "/b/108x108_" + std::to_string(i) + ".png");
    }
    // Four pictures are wanted, but one download runs at a time; the other three wait.
    EXPECT_EQ(phone.count("DownloadManager.downloadHead"), 1);
    // Each round gives a running download time to end and the next one time to start.
    for (int i = 0; i < 8; ++i) client.wait(0.5f), settle(client);
    std::string order;
    // The prefix is cut off by its length, which leaves the digit of the picture at that place; a
    // shorter url would make at() throw.
    for (const auto& call : phone.log())
        if (call.name == "DownloadManager.downloadHead")
            order += SimulatedPhone::argument(call, 0, "url").at(std::string_view("https://127.0.0.1/b/108x108_").size());
    // Number 0 was already under way when the others came. Of those waiting, the last one asked
    // for goes first: 3, 2, 1.
    EXPECT_EQ(order, "0321");
    for (const auto& head : heads) EXPECT_NE(head->frame(), "head_1");
    phone.stop();
}

TEST(Heads, AFailedPictureBlocksNothingAndIsTriedAgain) {
    TestClient client;
    const std::string outside = "/../../settings.json", good = "/a/108x108_good.png";
    const auto cell = engine::create<engine::Sprite>(), other = engine::create<engine::Sprite>();
    // Nothing is stored for this path yet, so the request fails; the good picture asked for next
    // must still arrive.
    VeskDGetHeadFromManager(*cell, 1, outside);
    store(good);
    VeskDGetHeadFromManager(*other, 1, good);
    settle(client);
    EXPECT_TRUE(VeskDHasHeadFromManager(good, false));
    // A failure may hold off new attempts for a while, so the request is repeated for up to 100
    // rounds of 0.1 seconds and stops as soon as the picture is there.
    for (int i = 0; i < 100 && !VeskDHasHeadFromManager(outside, false); ++i) {
        store(outside);
        VeskDGetHeadFromManager(*cell, 1, outside);
        client.wait(0.1f);
        settle(client);
    }
    EXPECT_TRUE(VeskDHasHeadFromManager(outside, false)) << "asked again after the failure";
}

/// Whatever size the small one has.
TEST(Heads, TheBigPictureIsTheFileWithoutASize) {
    TestClient client;
    const auto head = engine::create<engine::Sprite>();
    store("/a/five_10x.png");
    // Leading sizes are dropped, even two in a row, while "10x" in the name itself stays because
    // it is no full size. All four paths lead to "/a/five_10x.png".
    for (const std::string size : {"108x108_", "64x64_", "64x64_108x108_", ""}) {
        VeskDGetHeadFromManager(*head, 3, "/a/" + size + "five_10x.png", true);
        settle(client);
        EXPECT_EQ(head->frame(), "head-" + engine::md5("/a/five_10x.png") + ".png") << size;
    }
}
