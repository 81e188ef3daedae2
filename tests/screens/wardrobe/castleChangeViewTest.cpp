#include "screens/wardrobe/castleChangeView.h"

#include <gtest/gtest.h>

#include "app/play/targets.h"
#include "app/testClient.h"
#include "base/constants/cityBuildConstDef.h"
#include "engine/loop/loop.h"
#include "engine/texture/body.h"
#include "engine/texture/model.h"
#include "engine/texture/texture.h"
#include "screens/city/mainCityView.h"
#include "screens/worldMap/objects/worldMapBuildingPreview.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/wardrobe/castleSkinRead.h"
#include "ui/scenes.h"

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

/// The tallest of all.
TEST(Wardrobe, ShowsAWholeCastleOnATabletToo) {
    for (const float height : {853.f, 960.f}) {
        TestClient client("en", height);
        client.open("castleChangeView", {{"dressID", coralCastle}});
        client.wait(2);
        const auto* city = dynamic_cast<mainCityView*>(VeskDCurrentSceneShowView("mainCityView"));
        const engine::Node& picture = *city->getBuildByIndex(cityBuildConstDef::buildIndexDef::index_Castle)->getNode("buildImg");
        const auto art = engine::modelArt();
        const engine::Rect tip = engine::bandsOf(engine::buildModel(*art, art->models.at("castleCoral"), {})).back();
        const auto foot = engine::frameFoot("castleSkin_15") * engine::Vec2(picture.size().w, picture.size().h);
        const auto topOf = [](const char* name) { return engine::scene().find(name)->toWorld({0, 0}).y; };
        EXPECT_LT(picture.toWorld(foot + engine::Vec2(0, tip.y)).y, topOf("Top_Node_menu")) << height;
        EXPECT_GT(picture.toWorld(foot).y, topOf("Top_Node_dressName")) << height;

        client.tap("Button_jump");
        client.wait(2);
        const auto& onMap = play::find("worldMapBuildingPreview")->attached<worldMapBuildingPreview>()->figure();
        const auto footOnMap = engine::frameFoot(onMap.frame()) * engine::Vec2(onMap.size().w, onMap.size().h);
        while (!engine::frameBody(onMap.frame())) client.wait(0.1f);  // measured on another thread
        const engine::Rect highest = engine::frameBody(onMap.frame())->back();
        EXPECT_LT(onMap.toWorld(footOnMap + engine::Vec2(0, highest.y + highest.h)).y, topOf("Top_Node_menu")) << height;
    }
}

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
