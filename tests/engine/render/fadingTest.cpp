/*
 * Checks that a page can fade in over another that is itself half faded in. Red is covered by
 * green, and after four steps by blue; the middle of the screen is read before and after the
 * second fadeOver.
 */
#include "engine/render/fading.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/loop/loop.h"
#include "engine/render/render.h"
#include "engine/widget/widgets.h"

using namespace engine;

namespace {
Panel& cover(Stage& stage, Colour colour) {
    auto& page = stage.root().add(create<Panel>());
    page.setSize(screenSize());
    page.setBackground(colour, 255);
    return page;
}
/// How much red, green and blue the middle of the screen has now.
std::array<int, 3> seen() {
    const Snapshot shot = snapshotOfScreen();
    const uint8_t* middle = &shot.pixels[size_t(shot.height / 2 * shot.width + shot.width / 2) * 3];
    return {middle[0], middle[1], middle[2]};
}
}  // namespace

TEST(Fading, APageThatOpensWhileAnotherStillFadesBeginsWithWhatIsSeenAndLeavesNothingBehind) {
    Stage stage;
    cover(stage, {255, 0, 0});
    stage.steps();
    drawFrame();
    fadeOver(cover(stage, {0, 255, 0}));
    stage.steps(4);
    const auto [red, green, none] = seen();
    EXPECT_GT(red, 60);
    EXPECT_GT(green, 60);
    EXPECT_EQ(none, 0);

    fadeOver(cover(stage, {0, 0, 255}));
    // No step lies between the two readings, so the blue page must not show yet: a jump here would
    // be a visible flash.
    const auto next = seen();
    EXPECT_NEAR(next[0], red, 2);
    EXPECT_NEAR(next[1], green, 2);
    stage.steps(12);
    EXPECT_EQ(seen(), (std::array{0, 0, 255}));
    EXPECT_EQ(stage.root().children().size(), 3);
}
