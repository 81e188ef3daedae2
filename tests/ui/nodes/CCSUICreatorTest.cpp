/*
 * Builds node trees from descriptions and checks which options are honoured, which are ignored and
 * which defaults step in. A description has a classname, options and children; the children are
 * built in turn and added to their parent, or to the content of one that scrolls. A child without
 * a classname is skipped, while an unknown one, even two levels down, makes the whole result null.
 */
#include "ui/nodes/CCSUICreator.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/list/scrollView.h"
#include "engine/widget/widgets.h"

using namespace engine;

TEST(CCSUICreator, BuildsTheTreeOfADescription) {
    Stage stage(960, "en");
    const auto description = Value::parse(
        R"({"classname": "Panel", "options": {"name": "box", "x": 20, "width": 300, "height": 200,
        "visible": false, "anchorPointX": 0.5}, "children": [
        {"classname": "Button", "options": {"name": "go", "x": 50, "y": 60, "ZOrder": 3, "buttonText": "Go", "fontSize": 31,
            "textColorR": 10, "textColorG": 20, "textColorB": 30}},
        {"classname": "Text", "options": {"name": "words", "x": 100, "text": "Hello", "textAlign": "HT_Right"}},
        {"options": {"name": "nothing"}},
        {"classname": "Label", "options": {"name": "label", "x": 7, "text": "Hi", "colorR": 0, "ZOrder": 9}},
        {"classname": "Sprite", "options": {"fileData": {"path": "icon_food"}}}]})");
    const Ref<Node> made = CCSUICreator().generateUINode(*description);
    ASSERT_TRUE(made);
    EXPECT_EQ(made->name, "box");
    EXPECT_EQ(made->position(), Vec2(20, 0));
    EXPECT_EQ(made->anchor(), Vec2(0.5f, 0));
    // The description says false, but that option is not applied.
    EXPECT_TRUE(made->visible());
    EXPECT_EQ(made->size(), (Size{300, 200}));
    EXPECT_EQ(made->children().size(), 4u) << "what has no kind is left out";
    auto& button = *made->find<Button>("go");
    EXPECT_EQ(button.z(), 3);
    EXPECT_EQ(button.title().text(), "Go");
    EXPECT_EQ(button.title().colour(), (Colour{10, 20, 30}));
    const auto& text = *made->find<Text>("words");
    EXPECT_EQ(text.position(), Vec2(0, 0)) << "texts take no place";
    EXPECT_EQ(text.style().align, Align::Right);
    const auto& label = *made->find<Text>("label");
    // Only colorR is given, so green and blue are 255. The ZOrder of 9 has no effect on a label,
    // though it has on a button.
    EXPECT_EQ(label.colour(), (Colour{0, 255, 255}));
    EXPECT_EQ(label.anchor(), Vec2(0.5f, 0.5f));
    EXPECT_EQ(label.z(), 0);
}

TEST(CCSUICreator, WhatScrollsStandsInTheContentAndAListStacksIt) {
    Stage stage(960, "en");
    for (const std::string kind : {"ScrollView", "ListView"}) {
        Value item{{"classname", "Panel"}, {"options", {{"width", 100}, {"height", 200}, {"y", 30}}}};
        const Value description{{"classname", kind},
                                {"options", {{"width", 100}, {"height", 300}, {"itemMargin", 10}}},
                                {"children", Value::list({item, item})}};
        const Ref<Node> made = CCSUICreator().generateUINode(description);
        // Casting to a reference throws if another kind of node was made, so the test fails here.
        auto& view = dynamic_cast<ScrollView&>(*made);
        ASSERT_EQ(view.content().children().size(), 2u) << kind;
        // A list stacks from the top and ignores y: two items of 200 with a margin of 10 make 410,
        // so the first stands at 410 - 200 = 210. A plain scroll view keeps the y of 30 and its
        // own height of 300.
        EXPECT_EQ(view.content().children()[0]->position().y, kind == "ListView" ? 210 : 30);
        EXPECT_EQ(view.contentSize().h, kind == "ListView" ? 410 : 300);
    }
}

TEST(CCSUICreator, AnUnknownKindStopsIt) {
    Stage stage(960, "en");
    const auto description =
        Value::parse(R"({"classname": "Panel", "children": [{"classname": "Node", "children": [{"classname": "Hologram"}]}]})");
    EXPECT_FALSE(CCSUICreator().generateUINode(*description));
}
