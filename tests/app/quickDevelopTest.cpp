#include "app/quickDevelop.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "app/game/baseView.h"
#include "app/game/mainScene.h"
#include "app/testClient.h"
#include "engine/dev/commands.h"
#include "engine/dev/reload.h"
#include "engine/store/files.h"

namespace {
/// A folder in front of res/, in which files can be edited.
class QuickDevelopment : public testing::Test {
protected:
    QuickDevelopment() : folder_(testing::TempDir() + "edited" + std::to_string(getpid())) {
        engine::addLayer(folder_);
        quickDevelop_({});
    }
    ~QuickDevelopment() override {
        std::filesystem::remove_all(folder_);
        callReloadScr4Dev(false);
        engine::stopReloading();
    }
    void edit(const std::string& file, const std::string& old, const std::string& fresh) {
        std::string text = engine::readFile(file).value();
        const size_t at = text.find(old);
        ASSERT_NE(at, text.npos) << old;
        std::filesystem::create_directories(std::filesystem::path(folder_ + "/" + file).parent_path());
        std::ofstream(folder_ + "/" + file) << text.replace(at, old.size(), fresh);
    }
    TestClient client;

private:
    std::string folder_;
};
}  // namespace

TEST_F(QuickDevelopment, AnEditedScreenIsShownAgain) {
    client.open("itemSingleUse");
    EXPECT_EQ(client.text("Button_use"), "Use");
    edit("texts/common_text.csv", "استخدام,Use", "استخدام,Use it up");
    edit("layouts/bagView/itemSingleUse.xml", "width=\"220\"", "width=\"300\"");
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
