#include "ui/basePanel.h"

#include <gtest/gtest.h>

#include "app/testClient.h"
#include "engine/phone/phone.h"

using engine::Node;
using engine::Vec2;

namespace {
/// A layout as high as it was authored, with one child for each name, all at (100, 900) and 100 x 100.
engine::Ref<basePanel> panelWith(float height, std::initializer_list<std::string_view> names) {
    const auto layout = engine::create<Node>();
    layout->name = "fitted";
    layout->setSize({640, height});
    for (const std::string_view name : names) {
        Node& child = layout->add(engine::create<Node>());
        child.name = name;
        child.setPosition({100, 900});
        child.setSize({100, 100});
    }
    return engine::create<basePanel>(engine::Ref<Node>(layout));
}
}  // namespace

TEST(PanelFit, FollowsTheNamesOfItsChildren) {
    TestClient client("ar", 1280);
    const struct {
        const char* name;
        float y, width, height;
    } cases[] = {
        {"Top_Node", 1220, 100, 100}, {"Center_Node", 1200, 100, 100}, {"Bottom_Node", 900, 100, 100},    {"Node_Top", 900, 100, 100},
        {"Node_Size", 900, 100, 420}, {"Node_ySize", 900, 420, 100},   {"Top_Size_Node", 1220, 100, 420}, {"Image_bg", 900, 640, 1280},
    };
    for (const auto& [name, y, width, height] : cases) {
        const auto panel = panelWith(960, {name});
        const Node& child = *panel->node().find(name);
        EXPECT_EQ(child.position(), Vec2(100, y)) << name;
        EXPECT_EQ(child.size(), (engine::Size{width, height})) << name;
    }
    EXPECT_EQ(panelWith(640, {"Top_Node"})->node().find("Top_Node")->position().y, 900) << "small dialogs stay as they are";
}

TEST(PanelFit, LeavesRoomForAnAdvertBelowTheTitle) {
    TestClient client("ar", 1280);
    client.command("cheat advertStrip fitted 0");
    const auto panel = panelWith(960, {"Top_CCS_commonFramTitle_node", "Top_Node"});
    EXPECT_EQ(panel->node().find("Top_CCS_commonFramTitle_node")->position().y, 1220);
    EXPECT_EQ(panel->node().find("Top_Node")->position().y, 1100);
    EXPECT_EQ(panel->isADShow.ADType, 1) << "nobody makes the advert itself";
}
