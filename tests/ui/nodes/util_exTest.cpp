#include "ui/nodes/util_ex.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"

using engine::Node;
using engine::Vec2;

namespace {
struct ScreenTools : testing::Test {
    Node& box(Node& parent, engine::Rect area) {
        auto node = engine::create<Node>();
        util::initView(node, {.position = Vec2(area.x, area.y), .size = engine::Size{area.w, area.h}, .parent = &parent});
        return *node;
    }
    engine::Stage stage;
};
}  // namespace

TEST_F(ScreenTools, PlaceNodesBesideOthers) {
    Node& parent = box(stage.root(), {100, 0, 0, 0});
    Node& area = box(stage.root(), {20, 300, 200, 100});
    Node& node = box(parent, {0, 0, 10, 10});
    util::alignRelative(node, area, {0, 1}, {}, {5, -5});
    EXPECT_EQ(node.toWorld({0, 10}), Vec2(25, 395));
    util::alignRelative(node, engine::Rect{10, 20, 200, 100}, {1, 0});
    EXPECT_EQ(node.box(), (engine::Rect{200, 20, 10, 10}));
    util::alignNode(node, {200, 100}, {0, 1}, 10);
    EXPECT_EQ(node.box(), (engine::Rect{10, 80, 10, 10}));
}

TEST_F(ScreenTools, SpreadCallsOverTime) {
    std::string calls;
    const auto write = [&](bool last, int number) { calls += std::to_string(number) + (last ? "!" : " "); };
    Node& node = box(stage.root(), {});
    util::scheduleInDuration(node, write, 1, 0.25f);
    stage.steps(90);
    util::scheduleInDuration(node, write, 0.5f, 0.25f, true);
    EXPECT_EQ(calls, "1 2 3 4!1 ");
    stage.steps(60);
    EXPECT_EQ(calls, "1 2 3 4!1 2!");
    calls.clear();
    util::scheduleInDuration(node, write, 0.9f, 0.5f);
    stage.steps(35);
    EXPECT_EQ(calls, "1!");
    util::delayCall([&] { calls = "now"; }, 0);
    EXPECT_EQ(calls, "now");
}

TEST_F(ScreenTools, ClicksByTheWayOfTheFingerOrWhereItEnds) {
    int clicks = 0;
    Node& node = box(stage.root(), {100, 100, 100, 100});
    const auto clicksOf = [&](const util::TouchEvents& events, Vec2 way, int steps = 0) {
        util::TouchEvents counting = events;
        counting.clickListener = [&](Node&, Vec2) { ++clicks; };
        util::bindNodeTouchEvent(node, counting);
        clicks = 0;
        engine::input::press({150, 150});
        engine::input::move(Vec2(150, 150) + way);
        stage.steps(steps);
        engine::input::lift(Vec2(150, 150) + way);
        return clicks;
    };
    EXPECT_EQ(clicksOf({}, {10, 10}), 1);
    EXPECT_EQ(clicksOf({}, {0, 11}), 0);
    EXPECT_EQ(clicksOf({.clickInner = true}, {0, 40}), 1);
    EXPECT_EQ(clicksOf({.clickInner = true}, {0, 60}), 0);
    EXPECT_EQ(clicksOf({.interval = 0.1f}, {0, 0}, 25), 1) << "it has only begun to hold";
    EXPECT_EQ(clicksOf({.interval = 0.1f}, {0, 0}, 51), 4) << "three while it holds, one when it lifts";
    EXPECT_EQ(clicksOf({.interval = 0.1f}, {20, 0}, 51), 0);
    EXPECT_EQ(clicksOf({.container = &box(stage.root(), {0, 0, 120, 960})}, {0, 0}), 0) << "it began elsewhere";
}

TEST_F(ScreenTools, ClickForOneFingerAtATime) {
    int clicks = 0;
    Node& node = box(stage.root(), {100, 100, 100, 100});
    util::bindNodeTouchEvent(node, {.clickListener = [&](Node&, Vec2) { ++clicks; }, .interval = 0.1f});
    engine::input::press({120, 150}, 1);
    stage.steps(51);
    engine::input::press({180, 150}, 2);
    engine::input::lift({120, 150}, 1);
    EXPECT_EQ(clicks, 4) << "three while it holds, one when it lifts";
    stage.steps(60);
    engine::input::lift({180, 150}, 2);
    stage.steps(60);
    EXPECT_EQ(clicks, 4) << "nothing is held any more";
}

TEST(Diamonds, HoldWhatLiesWithinTheirSides) {
    const std::pair<Vec2, bool> points[] = {{{50, 25}, true},  {{0, 25}, true},   {{26, 13}, true},  {{20, 10}, false},
                                            {{80, 10}, false}, {{20, 40}, false}, {{80, 40}, false}, {{50, -1}, false}};
    for (const auto& [point, inside] : points)
        EXPECT_EQ(util::quadContainsPointGL({0, 25}, {50, 0}, {100, 25}, {50, 50}, point), inside) << point.x << ' ' << point.y;
}
