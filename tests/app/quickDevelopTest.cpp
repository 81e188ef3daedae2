#include "editedFiles.h"

#include "app/testClient.h"
#include "engine/dev/commands.h"
#include "engine/dev/reload.h"
#include "ui/baseView.h"
#include "ui/mainScene.h"

namespace {
class QuickDevelopment : public testing::Test {
protected:
    QuickDevelopment() { quickDevelop_({}); }
    ~QuickDevelopment() override { engine::stopReloading(); }
    TestClient client;
    EditedFiles files;
};
}  // namespace

TEST_F(QuickDevelopment, AnEditedScreenIsShownAgain) {
    client.open("itemSingleUse");
    EXPECT_EQ(client.text("Button_use"), "Use");
    files.edit("texts/common_text.csv", "استخدام,Use", "استخدام,Use it up");
    files.edit("layouts/items/itemSingleUse.xml", "width=\"220\"", "width=\"300\"");
    EXPECT_EQ(engine::runCommand("reload"), "done");
    client.frames(30);
    EXPECT_EQ(client.text("Button_use"), "Use it up");
    EXPECT_EQ(play::find("Button_use")->size().w, 300);
    EXPECT_EQ(client.panels(), "itemSingleUse");
}

TEST_F(QuickDevelopment, WithoutAPanelTheCityIsShownAgain) {
    const auto shown = [] { return MainScene::running()->currentSceneShowView(); };
    const engine::OwnerId before = shown()->id();
    callReloadScr4Dev(false);
    EXPECT_EQ(shown()->id(), before);
    callReloadScr4Dev();
    EXPECT_NE(shown()->id(), before);
    EXPECT_EQ(shown()->className(), "mainCityView");
    client.open("itemSingleUse");
    returnToMainScene4Dev();
    client.frames(2);
    EXPECT_EQ(client.panels(), "");
    EXPECT_EQ(shown()->className(), "mainCityView");
}
