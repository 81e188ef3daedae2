/*
 * Checks the pairs of points that form a band along a closed boundary, by their number, place and
 * width, and then that a blurred picture added to a panel covers the screen.
 */
#include "ui/nodes/bands.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "ui/nodes/shaderSprites.h"

using engine::Vec2;

TEST(Bands, HaveAsManyPairsAsTheirStretchesAndCornersNeed) {
    const std::vector<Vec2> square = {{0, 0}, {400, 0}, {400, 400}, {0, 400}}, small = {{0, 0}, {100, 0}, {100, 100}, {0, 100}},
                            middle = {{0, 0}, {300, 0}, {300, 300}, {0, 300}};
    EXPECT_EQ(VeskDConvertBoundaryData(square, 20).size(), 112u);
    const auto plain = VeskDConvertBoundaryData(square, 20, {.isDisablePerlin = true});
    EXPECT_EQ(plain.size(), 36u);
    EXPECT_EQ(plain[0].bottom, Vec2(60, 0));
    EXPECT_EQ(plain[0].top, Vec2(60, 20)) << "the left side is the inside";
    EXPECT_LT(glm::distance(plain.back().bottom, plain.front().bottom), 0.01f) << "it closes";
    // These sides are too short for pairs of their own, so the 24 are six for each of the four
    // corners; sides of 300 add one each, which makes 28.
    EXPECT_EQ(VeskDConvertBoundaryData(small, 20).size(), 24u) << "only corners";
    EXPECT_EQ(VeskDConvertBoundaryData(middle, 20).size(), 28u) << "one pair before each corner";
    EXPECT_EQ(VeskDConvertBoundaryData(square, 20, {.isDisablePerlin = true, .disCross = 0}).size(), 16u);
    // Noise shifts the points, so the width of 20 is met only to within 9.
    for (const BandPair& pair : VeskDConvertBoundaryData(square, 20)) EXPECT_LT(std::abs(glm::distance(pair.bottom, pair.top) - 20), 9);
}

TEST(ShaderSprites, ABlurredSceneFillsTheScreenBehindItsPanel) {
    engine::Stage stage(960, "en");
    auto& panel = stage.root().add(engine::create<engine::Node>());
    panel.setPosition({100, 50});
    VeskDAddBlurBg(panel);
    const engine::Node& picture = *panel.children().at(0);
    EXPECT_LT(picture.z(), 0);
    // The picture has to undo the panel's place at (100, 50) to begin at the corner of the screen.
    EXPECT_EQ(picture.toWorld({0, 0}), Vec2(0, 0));
    EXPECT_EQ(picture.toWorld({picture.size().w, picture.size().h}), Vec2(640, 960));
}
