#include "app/game/baseView.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/render/render.h"
#include "engine/store/files.h"
#include "engine/texture/texture.h"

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
