#include "ui/baseView.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/render/render.h"
#include "engine/store/files.h"
#include "engine/texture/texture.h"
#include "engine/widget/widgets.h"

namespace {
struct Sheets : testing::Test {
    Sheets() {
        engine::setPlayerFolder(testing::TempDir() + "sheets");
        engine::writeFile("sheets/testSheet.csv", "name,x,y,width,height\nsheet_test_frame,0,0,20,10\n");
        engine::saveScreenshot(engine::playerFolder() + "/sheets/testSheet.png");
    }
    engine::Ref<baseView> view() {
        auto made = engine::create<baseView>(engine::Size{10, 10});
        stage.root().add(made);
        return made;
    }
    bool isThere() {
        stage.steps(2);
        return engine::hasFrame("sheet_test_frame");
    }
    engine::Stage stage;
};
}  // namespace

TEST_F(Sheets, StayAsLongAsAViewShowsThem) {
    const auto first = view(), second = view();
    int loaded = 0;
    first->loadImages({"testSheet"}, [&] { ++loaded; });
    ASSERT_TRUE(isThere());
    first->loadImages({"testSheet"}, [&] { ++loaded; });
    EXPECT_TRUE(engine::hasFrame("sheet_test_frame")) << "also while it is loaded once more";
    second->loadImages({"testSheet"}, [&] { ++loaded; });
    EXPECT_TRUE(isThere() && first->isImageLoad("testSheet"));
    EXPECT_EQ(loaded, 3);
    first->node().remove();
    EXPECT_TRUE(isThere()) << "the other one's";
    second->freeImagesOnExit = false;
    second->node().remove();
    EXPECT_TRUE(isThere());
    second->freeImagesOnExit = true;
    second->freeImages();
    EXPECT_FALSE(isThere());
}

TEST_F(Sheets, LendAButtonNoLookThatIsPaintedForOthers) {
    engine::writeFile("sheets/testSheet.csv", "name,x,y,width,height\nbtn_gold_test,0,0,20,10\nsheet_test_frame,0,0,20,10\n");
    const auto owner = view();
    owner->loadImages({"testSheet"}, [] {});
    ASSERT_TRUE(isThere());
    const auto seen = [&](const engine::Ref<engine::Node>& shown) {
        shown->setSize({200, 72});
        shown->setPosition({320, 480});
        stage.root().add(shown);
        stage.steps(2);
        const std::string file = engine::playerFolder() + "/seen.png";
        EXPECT_TRUE(stage.screenshot(file));
        shown->remove();
        return engine::readFile("seen.png");
    };
    const auto button = engine::create<engine::Button>();
    const auto picture = engine::create<engine::Image>();
    button->setFrames("btn_gold_test.png");
    button->setBright(false);
    picture->setFrame("btn_gold_test.png");
    picture->setGrey(true);
    EXPECT_EQ(seen(button), seen(picture));
}
