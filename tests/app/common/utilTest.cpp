#include "app/common/util.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"

using engine::Node;
using engine::Value;
using engine::Vec2;

TEST(RecordsAsText, ComeBackAsTheyWere) {
    const Value record{{"x", 1}, {"share", 0.25}, {"on", true}, {"name", "a \"b\"\\\n\r c"}, {"list", Value::list({1, "two", Value{{"deep", 3}}})}};
    EXPECT_EQ(util::unserialize(util::serialize(record)), record);
    EXPECT_EQ(util::unserialize(R"( { ["x"] = -1.5e1 , [2]="a" } )"), (Value{{"x", -15}, {"2", "a"}}));
    for (const char* broken : {"", "1", "{", "{[1]=}", "{[1]=2", "{[1]=2} x", "{[\"a]=1}", "{[1]=os}", "{1=2}", "{[1]=1 [2]=2}", "{[1]=\"\\"})
        EXPECT_FALSE(util::unserialize(broken)) << broken;
    EXPECT_FALSE(util::unserialize(std::string(100000, '{')));
}

TEST(NodeTools, PlaceAndMeasure) {
    engine::Stage stage;
    Node& parent = stage.root().add(engine::create<Node>());
    parent.setPosition({100, 0});
    Node& area = stage.root().add(engine::create<Node>());
    area.setSize({200, 100});
    area.setPosition({20, 300});
    Node& node = parent.add(engine::create<Node>());
    node.setSize({10, 10});
    util::alignRelative(node, area, {0, 1}, {}, {5, -5});
    EXPECT_EQ(node.toWorld({0, 10}), Vec2(25, 395));
    util::alignNode(node, {200, 100}, {0, 1}, 10);
    EXPECT_EQ(node.box(), (engine::Rect{10, 80, 10, 10}));
    Node& other = parent.add(engine::create<Node>());
    other.setSize({10, 10});
    other.setPosition({50, -20});
    EXPECT_EQ(util::calMaxBox(parent), (engine::Rect{110, -20, 50, 110}));

    std::string calls;
    util::scheduleInDuration(node, [&](bool last, int number) { calls += std::to_string(number) + (last ? "!" : " "); }, 1, 0.25f);
    stage.steps(90);
    util::scheduleInDuration(node, [&](bool last, int number) { calls += std::to_string(number) + (last ? "!" : " "); }, 0.5f, 0.25f, true);
    EXPECT_EQ(calls, "1 2 3 4!1 ");
    stage.steps(60);
    EXPECT_EQ(calls, "1 2 3 4!1 2!");

    const float quarter = std::acos(0.f);
    const struct { Vec2 to; float turns; } bearings[] = {{{0, 1}, 0}, {{1, 0}, 1}, {{0, -1}, 2}, {{-1, 0}, 3}};
    for (const auto& [to, turns] : bearings) EXPECT_NEAR(util::getRadian({0, 0}, to), turns * quarter, 0.0001f);
    EXPECT_EQ(util::mod(0, 5) * 100 + util::mod(6, 5) * 10 + util::mod(-1, 5), 514);
    EXPECT_NEAR(util::hueMatrix(4 * quarter / 3)[1][0], util::hueMatrix(4 * quarter / 3)[0][2], 0.0001f);
}
