#include "ui/nodes/utilAlign.h"

#include <gtest/gtest.h>

using engine::Node;
using engine::Vec2;

TEST(AlignedLines, PlaceEqualItems) {
    using namespace utilAlign;
    using Places = std::vector<float>;
    const struct {
        const char* what;
        Places places, expected;
    } cases[] = {
        {"grid", calcHGrid({.directionx = Direction::LEFT, .itemWidth = 60, .totalWidth = 300, .numx = 3}), {60, 150, 240}},
        {"from the right", calcHGrid({.itemWidth = 60, .totalWidth = 300, .offsetx = 5, .numx = 3}), {245, 155, 65}},
        {"to the edges",
         calcHGrid({.directionx = Direction::LEFT, .itemWidth = 60, .totalWidth = 300, .marginx = 0, .numx = 3}),
         {30, 150, 270}},
        {"one with a margin",
         calcHGrid({.directionx = Direction::LEFT, .itemWidth = 60, .totalWidth = 300, .marginx = 10, .numx = 1}),
         {40}},
        {"a column", calcVGrid({.itemHeight = 60, .totalHeight = 300, .numy = 3}), {60, 150, 240}},
        {"from the top", calcVGrid({.directiony = Direction::UP, .itemHeight = 60, .totalHeight = 300, .numy = 3}), {240, 150, 60}},
        {"fitted", calcHFit({.directionx = Direction::LEFT, .totalWidth = 300, .numx = 3}), {50, 150, 250}},
        {"a row from the top", calcHGrid({.directionx = Direction::UP, .itemWidth = 60, .totalWidth = 300, .numx = 3}), {}},
        {"none", calcHFit({.totalWidth = 300, .numx = 0}), {}},
    };
    for (const auto& [what, places, expected] : cases) EXPECT_EQ(places, expected) << what;

    std::vector<engine::Ref<Node>> nodes;
    std::vector<Node*> list;
    for (int i = 0; i < 5; ++i) list.push_back(nodes.emplace_back(engine::create<Node>()).get());
    Param rows{.directionx = Direction::LEFT,
               .directiony = Direction::UP,
               .itemWidth = 60,
               .itemHeight = 50,
               .totalWidth = 300,
               .numx = 3,
               .paddingy = 10};
    alignHFits(list, rows);
    EXPECT_EQ(list[2]->position(), Vec2(240, 85));
    EXPECT_EQ(list[3]->position(), Vec2(75, 25));
    EXPECT_EQ(list[4]->position(), Vec2(225, 25));
    rows.isSamePadding = true;
    alignHFits(list, rows);
    EXPECT_EQ(list[3]->position(), Vec2(90, 25));
    EXPECT_EQ(list[4]->position(), Vec2(210, 25));
}
