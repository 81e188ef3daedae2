/*
 * Tries the helpers that work on whole trees of nodes: finding by name or path, fitting to a
 * higher screen, greying, picking images by language and sliding a list to its top. Small trees
 * are built under a stage, and names matter, since both the lookups and the fitting go by them.
 */
#include <gmock/gmock.h>

#include "engine/dev/stage.h"
#include "engine/list/scrollView.h"
#include "ui/nodes/nodeSets.h"

using engine::Node;

namespace {
template <class T = Node>
T& child(Node& parent, std::string name) {
    T& made = parent.add(engine::create<T>());
    made.name = std::move(name);
    return made;
}
}  // namespace

TEST(NodeSets, AreFoundByNameAndPath) {
    engine::Stage stage;
    Node &panel = child(stage.root(), "panel"), &row = child(panel, "row");
    Node& first = child(row, "Text_1");
    Node& second = child(panel, "Text_1");
    EXPECT_EQ(VeskDGetAllChildFromWidget(panel)["Text_1"], &second);  // met last
    EXPECT_EQ(VeskDGetAllChildren(panel, {{"row", "line"}})["line"], &row);
    EXPECT_EQ(VeskDGetChildByFullPath(&panel, {"row", "Text_1"}), &first);
    EXPECT_EQ(VeskDGetChildByFullPath(&stage.root(), {"panel", "row", "nobody"}), nullptr);
    EXPECT_EQ(VeskDGetChildByFullPath(&stage.root(), {"row"}), nullptr);  // one level at a time
}

TEST(NodeSets, FitTheScreenByTheirNames) {
    // The screen is 320 higher than the usual 960. This name makes the list both grow and move up
    // by that much: 400 + 320 = 720 and 500 + 320 = 820.
    engine::Stage stage(1280);
    auto& list = child(stage.root(), "Top_Size_list");
    list.setSize({100, 400});
    list.setPosition({0, 500});
    VeskDNodeRootFitOffset(stage.root());
    EXPECT_FLOAT_EQ(list.size().h, 720);
    EXPECT_FLOAT_EQ(list.position().y, 820);
}

TEST(NodeSets, GreyIsRememberedForEachOfThem) {
    engine::Stage stage;
    auto& row = child<engine::Sprite>(stage.root(), "row");
    auto& locked = child<engine::Sprite>(row, "locked");
    auto& icon = child<engine::Sprite>(locked, "icon");
    VeskDSetGray(locked, true);     // itself only
    VeskDSetGray(row, true, true);  // skips it and what is below
    EXPECT_TRUE(row.grey() && locked.grey());
    // The icon stays coloured because the walk stops at a node that is already marked grey.
    EXPECT_FALSE(icon.grey());
    VeskDSetGray(row, false, true);
    EXPECT_FALSE(row.grey() || locked.grey() || icon.grey());
    // This greys the node without marking it, so the unmarked row gives the next call no reason to
    // go down to it.
    VeskDSetNodeGray(locked, true);  // not remembered
    VeskDSetGray(row, false, true);  // already so: nothing below is visited
    EXPECT_TRUE(locked.grey());
}

TEST(NodeSets, ImagesFollowTheLanguageWhereTheyCan) {
    // Turkish has no image of its own here and falls back to the English one.
    for (const auto& [language, name] : {std::pair("ar", "bg_ar.png"), {"en", "bg_en.png"}, {"tr", "bg_en.png"}}) {
        engine::Stage stage(960, language);
        EXPECT_EQ(VeskDGetImageNameByLang("bg_%s.png"), name);
    }
    // A value a hair below a whole number counts as that number, which absorbs rounding errors.
    // Others go down, not towards zero.
    EXPECT_EQ(VeskDFloor(2.9999995), 3);
    EXPECT_EQ(VeskDFloor(-0.5), -1);
}

TEST(NodeSets, AListThatGrowsWhileItSlidesEndsAtItsNewTop) {
    engine::Stage stage;
    auto& list = child<engine::ScrollView>(stage.root(), "list");
    list.setSize({200, 300});
    list.setContentSize({200, 900});
    VeskDActJumpToTop(list);
    // The top of the list is at 300 - 900 = -600; the slide starts 100 beyond it.
    EXPECT_EQ(list.offset().y, -700);
    stage.steps(5);
    list.setContentSize({200, 1200});
    stage.steps(30);
    // The content grew on the way, so the end is worked out anew: 300 - 1200 = -900. A target
    // fixed at the start would leave the list 300 short.
    EXPECT_EQ(list.offset().y, -900);
}
