#include <gtest/gtest.h>

#include "app/testClient.h"
#include "base/constants/gameIDDef.h"
#include "base/text/i18n.h"
#include "screens/wardrobe/castleChangeFloor.h"
#include "screens/wardrobe/castleChangeSingle.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopCtrl.h"
#include "ui/widgets/commonItemAward.h"

namespace {
constexpr int64_t coral = 9002101, ruby = 9002102, ice = 9002107;

/// One floor of castles for sale in the scene, which reports what it tells its host.
struct DressFloor : testing::Test {
    TestClient client;
    engine::Ref<castleChangeFloor> floor = engine::create<castleChangeFloor>();
    int chosen = 0;
    std::vector<std::pair<bool, int64_t>> carted;

    explicit DressFloor(const char* language = "en") : client(language) {
        client.realm().give(gIDDef::GOLD, 20'000);
        engine::scene().add(floor, 100);
        floor->setHandle([this](castleChangeFloor&) { ++chosen; });
        floor->setActionHandle([this](std::optional<engine::Vec2> from, int64_t dress) { carted.push_back({from.has_value(), dress}); });
        floor->initData({offer(coral), offer(ruby), offer(ice)});
        floor->setInfo(true);
        client.wait(1);
    }
    ~DressFloor() { floor->node().remove(); }

    static DressRecord offer(int64_t dress) {
        const DressesByKind all = VeskDGetCtrl<shopCtrl>().getDressShopList();
        for (const DressRecord& each : all.at(1))
            if (each.dressID == dress) return each;
        throw std::runtime_error("that dress isn't sold");
    }
    int64_t current() const { return floor->current() ? floor->current()->dressID : 0; }
    /// So far beside the middle.
    void tapBeside(int points) {
        client.command("tap " + std::to_string(320 + points) + " 260");
        client.wait(1);
    }
};
struct ArabicDressFloor : DressFloor {
    ArabicDressFloor() : DressFloor("ar") {}
};
}  // namespace

TEST_F(DressFloor, ATapBesideTheMiddleStepsThereAndOneInTheMiddleChooses) {
    EXPECT_EQ(std::pair(current(), chosen), std::pair(coral, 0)) << "the first rest isn't reported";
    tapBeside(-100);
    EXPECT_EQ(std::pair(current(), chosen), std::pair(coral, 1)) << "before the first one nothing stands";
    tapBeside(100);
    EXPECT_EQ(std::pair(current(), chosen), std::pair(ruby, 2));
    tapBeside(0);
    EXPECT_EQ(std::pair(current(), chosen), std::pair(ruby, 3));
    client.command("drag 320 260 60 260 0.4");
    client.wait(1);
    EXPECT_EQ(current(), ice);
}

TEST_F(ArabicDressFloor, GoesOnToTheLeft) {
    tapBeside(-100);
    EXPECT_EQ(current(), ruby);
    client.command("drag 320 260 580 260 0.4");
    client.wait(1);
    EXPECT_EQ(current(), ice);
}

TEST_F(DressFloor, AChangedListKeepsTheDressInTheMiddle) {
    tapBeside(100);
    floor->updateData({offer(ruby), offer(ice)});
    client.wait(1);
    EXPECT_EQ(std::pair(current(), chosen), std::pair(ruby, 1));
    floor->updateData({offer(ice)});
    client.wait(1);
    EXPECT_EQ(std::pair(current(), chosen), std::pair(ice, 2)) << "what has gone is a change";
    floor->updateData({});
    client.wait(1);
    tapBeside(0);
    EXPECT_EQ(std::pair(current(), chosen), std::pair(int64_t{0}, 2));
    EXPECT_FALSE(client.sees("Button_buy"));
}

TEST_F(DressFloor, ARefusedOrLostChangeOfTheCartIsTakenBack) {
    client.tap("Node_btn/Button_collect");
    EXPECT_TRUE(floor->current()->inCart);
    client.wait(0.2f);
    client.command("cheat refuse removeFromShoppingCart");
    client.tap("Node_btn/Button_collect");
    client.wait(0.2f);
    EXPECT_TRUE(floor->current()->inCart);
    EXPECT_EQ(carted, (std::vector<std::pair<bool, int64_t>>{{true, coral}, {false, coral}}));
    client.command("cheat lose removeFromShoppingCart");
    client.tap("Node_btn/Button_collect");
    client.wait(15);
    EXPECT_TRUE(floor->current()->inCart);
}

TEST_F(DressFloor, AConfirmationBuysWhatItNamed) {
    client.tap("Node_btn/Button_buy");
    floor->updateData({offer(ice)});
    client.tap("commonBuyBox/CCS_commonItemUse_buy");
    client.wait(0.2f);
    EXPECT_EQ(client.realm().count(backpackltCtrl::getDressItemID(coral)), 1);
    EXPECT_EQ(client.realm().count(backpackltCtrl::getDressItemID(ice)), 0);
}

TEST_F(DressFloor, AnOfferOfAHeldLookCountsTheItemsInTheBag) {
    constexpr int64_t rubyForDays = 9002162;
    client.realm().give(backpackltCtrl::getDressItemID(rubyForDays), 2);
    floor->updateData({offer(rubyForDays)});
    client.wait(0.2f);
    EXPECT_FALSE(client.sees("Node_bagOwn"));
    client.command("cheat dress " + std::to_string(rubyForDays));
    floor->updateData({offer(rubyForDays)});
    client.wait(0.2f);
    EXPECT_EQ(client.text("Node_bagOwn/Text_num"), "×2");
}

TEST(HeldRewards, ShowTheirDress) {
    TestClient client;
    const auto reward = engine::create<commonItemAward>();
    reward->initData(backpackltCtrl::getDressItemID(coral), 1);
    reward->node().setPosition({320, 480});
    engine::scene().add(reward, 100);
    client.hold("commonItemAward", 0.5f);
    client.wait(0.5f);
    EXPECT_EQ(client.panels(), "commonDressPreview");
    reward->node().remove();
}
