#include "app/common/utilAlign.h"

#include <gtest/gtest.h>

using engine::Node;
using engine::Vec2;

TEST(AlignedLines, PlaceEqualItems) {
    using namespace utilAlign;
    using Places = std::vector<float>;
    const struct { const char* what; Places places, expected; } cases[] = {
        {"grid", calcGrid({.direction = Direction::LEFT, .item = 60, .total = 300, .num = 3}), {60, 150, 240}},
        {"from the right", calcGrid({.item = 60, .total = 300, .num = 3}), {240, 150, 60}},
        {"to the edges", calcGrid({.direction = Direction::LEFT, .item = 60, .total = 300, .margin = 0, .num = 3}), {30, 150, 270}},
        {"one with a margin", calcGrid({.direction = Direction::LEFT, .item = 60, .total = 300, .margin = 10, .num = 1}), {40}},
        {"fitted", calcFit({.direction = Direction::LEFT, .total = 300, .num = 3}), {50, 150, 250}},
        {"none", calcFit({.total = 300, .num = 0}), {}},
    };
    for (const auto& [what, places, expected] : cases) EXPECT_EQ(places, expected) << what;

    std::vector<engine::Ref<Node>> nodes;
    std::vector<Node*> list;
    for (int i = 0; i < 5; ++i) list.push_back(nodes.emplace_back(engine::create<Node>()).get());
    alignHFits(list, {.direction = Direction::LEFT, .item = 60, .total = 300, .num = 3}, {.direction = Direction::UP, .item = 50}, 10);
    EXPECT_EQ(list[2]->position(), Vec2(240, 85));
    EXPECT_EQ(list[3]->position(), Vec2(75, 25));
    EXPECT_EQ(list[4]->position(), Vec2(225, 25));
}
