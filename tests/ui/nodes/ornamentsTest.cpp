/*
 * Checks decorations that are added to nodes already on the screen: a reward chest that shakes,
 * lights around a VIP badge and names over buildings. The helpers are called again whenever a
 * state changes, so the tests repeat each call and count the children to see that parts are reused
 * or replaced. The names come and go by messages, which a building has to stop hearing once it is
 * removed.
 */
#include "ui/nodes/ornaments.h"

#include <gtest/gtest.h>

#include "base/records/mainCity.h"
#include "engine/dev/stage.h"
#include "ui/viewClass.h"

TEST(Ornaments, AChestThatCanBeOpenedShakesInItsPlace) {
    engine::Stage stage(960, "en");
    auto& chest = stage.root().add(VeskDGetCommonBox());
    EXPECT_TRUE(chest.children().empty());
    chest.setPosition({300, 300});
    const engine::Vec2 corner = chest.toWorld({0, 0});
    for (int i = 0; i < 2; ++i) {
        VeskDGetCommonBox(1, gBtnTargetStatusDef::GET, chest);
        // Shaking needs another point to turn around, and changing that point must not shift the
        // chest, on the second call either.
        EXPECT_NEAR(glm::distance(chest.toWorld({0, 0}), corner), 0, 0.01);
        EXPECT_EQ(chest.children().size(), 2u);
    }
    stage.steps(10);
    EXPECT_GT(std::abs(chest.rotation()), 1);
    // Once the reward is taken, the shaking ends upright and the glow is hidden but kept.
    VeskDGetCommonBox(1, gBtnTargetStatusDef::GOT, chest);
    EXPECT_EQ(chest.rotation(), 0);
    EXPECT_FALSE(chest.find("et_glow")->visible());
}

TEST(Ornaments, AVipBadgeShinesByItsLevel) {
    engine::Stage stage;
    auto& badge = stage.root().add(engine::create<engine::Node>());
    // Describes each light by the last part of its name and its number of children: a child ending
    // in "_top" with two children gives "top2 ".
    const auto lights = [&](int level) {
        VeskDGetVIPEffectByLv(badge, level);
        std::string names;
        for (const auto& child : badge.children())
            names += child->name.substr(child->name.rfind('_') + 1) + std::to_string(child->children().size()) + " ";
        return names;
    };
    EXPECT_EQ(lights(3), "");
    for (int level : {4, 7}) EXPECT_EQ(lights(level), "top1 ") << level;
    EXPECT_EQ(lights(8), "top2 ");
    for (int i = 0; i < 2; ++i) EXPECT_EQ(lights(9), "bg1 top2 ");
    // A level without lights leaves the badge as it is, so the result depends on what was shown
    // before.
    EXPECT_EQ(lights(3), "bg1 top2 ") << "it stays";
    for (int level : {10, 15}) EXPECT_EQ(lights(level), "top3 ") << level;
    for (int level : {16, 18, 19, 21}) EXPECT_EQ(lights(level), "bg1 top2 ") << level;
    for (int level : {22, 26}) EXPECT_EQ(lights(level), "bg1 top4 ") << level;
}

namespace {
struct cityBuildName : baseView {
    cityBuildName() : baseView(engine::Size{10, 10}) {}
};
}  // namespace

TEST(Ornaments, AnIdleBuildingShowsItsNameWhileTheGroundIsTouched) {
    if (!findView("cityBuildName"))
        registerView({"cityBuildName", typeid(cityBuildName), false, false,
                      [] { return engine::Ref<baseView>(engine::create<cityBuildName>()); }, nullptr, nullptr});
    engine::Stage stage;
    auto& building = stage.root().add(engine::create<engine::Node>());
    bool busy = true;
    // Set up twice, the building must still show one name, which the count of children below
    // confirms.
    for (int i = 0; i < 2; ++i) VeskDShowNameOnTouchEvent(building, {.name = "Farm", .isBusy = [&] { return busy; }});
    // Whether the building is busy is asked when the message comes, not when the name is set up.
    VeskDSendMessage(MESSAGE_SHOW_NAME_ON_TOUCH{});
    EXPECT_TRUE(building.children().empty());
    busy = false;
    VeskDSendMessage(MESSAGE_SHOW_NAME_ON_TOUCH{});
    ASSERT_EQ(building.children().size(), 1u);
    EXPECT_TRUE(building.children()[0]->visible());
    VeskDSendMessage(MESSAGE_HIDE_NAME_ON_TOUCH{});
    EXPECT_FALSE(building.children()[0]->visible());
    building.remove();
    // Nothing is expected here but that the message doesn't reach the building that is gone.
    VeskDSendMessage(MESSAGE_SHOW_NAME_ON_TOUCH{});
}
