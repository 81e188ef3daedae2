#include "app/common/ornaments.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"

TEST(Ornaments, AnUnderlineFollowsItsText) {
    engine::Stage stage(960, "en");
    auto& text = stage.root().add(engine::create<engine::Text>());
    text.setText("X:1 Y:2");
    auto& line = VeskDDrawTextUnderLine(text);
    VeskDHideTextUnderLine(text);
    EXPECT_FALSE(line.visible());
    EXPECT_EQ(&VeskDDrawTextUnderLine(text, {.rough = 2}), &line);
    EXPECT_TRUE(line.visible());
    VeskDHideTextUnderLine(text, true);
    EXPECT_EQ(text.find("__underline"), nullptr);
}

TEST(Ornaments, TheFingerHidesAfterItsTaps) {
    engine::Stage stage;
    auto& finger = stage.root().add(VeskDFingerAction({.isHideEffect = true, .actionTimes = 5}));
    EXPECT_FALSE(finger.find("Node_effect")->visible());
    stage.steps(5 * 95 - 5);
    EXPECT_TRUE(finger.visible());
    stage.steps(10);
    EXPECT_FALSE(finger.visible());
}

TEST(Ornaments, AChestThatCanBeOpenedShakesInItsPlace) {
    engine::Stage stage(960, "en");
    auto& chest = stage.root().add(VeskDGetCommonBox());
    EXPECT_TRUE(chest.children().empty());
    chest.setPosition({300, 300});
    const engine::Vec2 corner = chest.toWorld({0, 0});
    for (int i = 0; i < 2; ++i) {
        VeskDGetCommonBox(1, gBtnTargetStatusDef::GET, chest);
        EXPECT_NEAR(glm::distance(chest.toWorld({0, 0}), corner), 0, 0.01);
        EXPECT_EQ(chest.children().size(), 2u);
    }
    stage.steps(10);
    EXPECT_GT(std::abs(chest.rotation()), 1);
    VeskDGetCommonBox(1, gBtnTargetStatusDef::GOT, chest);
    EXPECT_EQ(chest.rotation(), 0);
    EXPECT_FALSE(chest.find("et_glow")->visible());
}
