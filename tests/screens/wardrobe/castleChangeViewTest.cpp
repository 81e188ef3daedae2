#include "screens/wardrobe/castleChangeView.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/wardrobe/castleSkinRead.h"

namespace {
constexpr int64_t coralCastle = 9002101, rubyDay = 9002132, classicCastle = 9002400;

struct WardrobeScreen : testing::Test {
    WardrobeScreen() {
        VeskDAddMessage<MESSAGE_CASTLE_SKIN_CHANGE>(ears, [this](auto& wish) { tried = wish.skinID; });
    }
    ~WardrobeScreen() override { VeskDRemoveMessageByTarget(ears); }
    void openBag(int64_t dress) { client.open("castleChangeView", {{"toShop", false}, {"dressID", dress}}); }

    TestClient client;
    const engine::OwnerId ears = engine::ownerKey("wardrobeScreen");
    int64_t tried = 0;
};
}  // namespace

TEST_F(WardrobeScreen, WhenALookEndsTheNearestIsSelectedAndTriedOn) {
    client.command("cheat dress " + std::to_string(rubyDay) + " 60");
    openBag(rubyDay);
    EXPECT_EQ(tried, rubyDay);
    client.command("clock 61");
    client.frames(3);
    EXPECT_EQ(tried, classicCastle);
    EXPECT_EQ(client.text("Text_curDressName"), castleSkinRead::getName(classicCastle));
}

TEST_F(WardrobeScreen, AConfirmationIsAboutTheItemThatItNames) {
    const ItemId first = backpackltCtrl::getDressItemID(rubyDay), other = backpackltCtrl::getDressItemID(coralCastle);
    client.realm().give(first, 1);
    openBag(rubyDay);
    client.tap("Button_use");
    client.realm().give(other, 1);
    client.command("cheat dressSale " + std::to_string(coralCastle) + " 60");  // all is listed anew meanwhile
    client.tap("commonPromptBox/Button_yes");
    client.frames(3);
    EXPECT_EQ(ownCount(first), 0);
    EXPECT_EQ(ownCount(other), 1);
}

TEST_F(WardrobeScreen, TriesOnItsOwnSelectionAgainAfterTheFloorsAboveIt) {
    client.open("castleChangeView");
    const int64_t selected = tried;
    client.tap("Button_basket");
    client.command("back");
    client.frames(3);
    EXPECT_EQ(client.panels(), "castleChangeView");
    EXPECT_EQ(tried, selected);
}
