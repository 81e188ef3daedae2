#include "ui/nodes/util.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/input/touch.h"
#include "engine/render/render.h"

using engine::Node;
using engine::Value;
using engine::Vec2;

TEST(RecordsAsText, ComeBackAsTheyWere) {
    const Value record{
        {"x", 1}, {"share", 0.25}, {"on", true}, {"name", "a \"b\"\\\n\r c"}, {"list", Value::list({1, "two", Value{{"deep", 3}}})}};
    EXPECT_EQ(util::unserialize(util::serialize(record)), record);
    EXPECT_EQ(util::unserialize(R"( { ["x"] = -1.5e1 , [2]="a" } )"), (Value{{"x", -15}, {"2", "a"}}));
    for (const char* broken :
         {"", "1", "{", "{[1]=}", "{[1]=2", "{[1]=2} x", "{[\"a]=1}", "{[1]=os}", "{1=2}", "{[1]=1 [2]=2}", "{[1]=\"\\", "{[1]=\"\\300\"}"})
        EXPECT_FALSE(util::unserialize(broken)) << broken;
    EXPECT_FALSE(util::unserialize(std::string_view("{}\0{}", 5))) << "it doesn't end there";
    EXPECT_FALSE(util::unserialize(std::string(100000, '{')));
}

namespace {
struct NodeTools : testing::Test {
    Node& box(Node& parent, engine::Rect area) {
        Node& node = parent.add(engine::create<Node>());
        node.setPosition({area.x, area.y});
        node.setSize({area.w, area.h});
        return node;
    }
    engine::Stage stage;
};
}  // namespace

TEST_F(NodeTools, MeasureGroups) {
    Node& parent = box(stage.root(), {100, 0, 0, 0});
    Node& first = box(parent, {10, 80, 10, 10});
    box(parent, {50, -20, 10, 10});
    EXPECT_EQ(util::calMaxBox(parent), (engine::Rect{110, -20, 50, 110}));
    EXPECT_EQ(util::findRealNode(parent), &first);
    const auto seen = util::getVirtualNode(parent);
    EXPECT_EQ(seen->anchor, Vec2(-1, -8)) << "it stands that far from the box";
    EXPECT_FALSE(util::getVirtualNode(box(stage.root(), {})));

    Node& row = box(stage.root(), {0, 0, 300, 50});
    const std::vector nodes{&box(row, {0, 5, 60, 10}), &box(row, {0, 0, 100, 10})};
    util::layoutHorizontal(nodes, 20);
    EXPECT_EQ(nodes[0]->position(), Vec2(60, 5));
    EXPECT_EQ(nodes[1]->position(), Vec2(140, 0));
    nodes[1]->setAnchor({0.5f, 1});
    EXPECT_EQ(util::convertOriginToAnchor({10, 10}, *nodes[1]), Vec2(60, 20));
    EXPECT_EQ(util::convertAnchorToOrigin({60, 20}, *nodes[1]), Vec2(10, 10));
}

TEST_F(NodeTools, KnowBearingsAndNumbers) {
    const float quarter = std::acos(0.f);
    const struct {
        Vec2 to;
        float turns;
    } bearings[] = {{{0, 1}, 0}, {{1, 0}, 1}, {{0, -1}, 2}, {{-1, 0}, 3}};
    for (const auto& [to, turns] : bearings) {
        EXPECT_NEAR(util::getRadian({0, 0}, to), turns * quarter, 0.0001f);
        EXPECT_NEAR(util::getAngle({0, 0}, to), turns * 90, 0.001f);
    }
    EXPECT_EQ(util::mod(0, 5) * 100 + util::mod(6, 5) * 10 + util::mod(-1, 5), 514);
    EXPECT_NEAR(util::hueMatrix(4 * quarter / 3)[1][0], util::hueMatrix(4 * quarter / 3)[0][2], 0.0001f);
    EXPECT_EQ(util::splitNum("1,x,3.5,", ","), (std::vector{1, 3.5}));
}

TEST_F(NodeTools, HearTouchesByPriorityAndOnWhatIsDrawn) {
    std::string heard;
    const auto writes = [&](std::string sign) {
        return [&heard, sign](Node&, engine::Phase phase, Vec2) { heard += sign + "bmec"[int(phase)] + ' '; };
    };
    const auto tap = [&](Vec2 at, Vec2 to) {
        heard.clear();
        engine::input::press(at), engine::input::lift(to);
        return heard;
    };
    Node& behind = box(stage.root(), {0, 0, 200, 200});
    Node& front = box(stage.root(), {0, 0, 200, 200});
    util::addTouch(front, writes("front"));
    util::addTouchByPriority(behind, writes("behind"), false, 1);
    EXPECT_EQ(tap({50, 50}, {50, 50}), "frontb behindb fronte behinde ");
    util::addTouchByPriority(behind, writes("behind"), true, -1);
    EXPECT_EQ(tap({50, 50}, {300, 50}), "behindb behindc ") << "it swallows, and the finger left it";
    util::delTouch(behind);

    auto disc = engine::create<engine::Shapes>();
    disc->setSize({100, 100});
    disc->circle({50, 50}, 50, {255, 0, 0});
    Node& drawn = box(stage.root(), {300, 300, 100, 100});
    drawn.add(disc);
    EXPECT_TRUE(util::hitAlphaTest(drawn, {350, 350}));
    EXPECT_FALSE(util::hitAlphaTest(drawn, {303, 303})) << "a corner that the disc leaves free";
    util::addTouch(drawn, writes("disc"), true, &behind, util::hitAlphaTest);
    EXPECT_EQ(tap({350, 350}, {350, 350}), "") << "not on the clip";
    util::addTouch(drawn, writes("disc"), true, nullptr, util::hitAlphaTest);
    EXPECT_EQ(tap({303, 303}, {350, 350}) + tap({350, 350}, {350, 350}), "discb disce ");
}

TEST_F(NodeTools, ChangeAsFarAsTheirOwnerWants) {
    Node& node = box(stage.root(), {0, 0, 10, 10});
    util::MoveTo({0, 0}, {100, 50}).update(node, 0.5f);
    EXPECT_EQ(node.position(), Vec2(50, 25));
    node.setScale(2);
    util::ScaleTo(1, 0.5f).update(node, 1);
    util::ScaleTo(1, 3).update(node, 0.5f);
    EXPECT_EQ(node.scale(), Vec2(4)) << "of its first scale";
    const auto fade = util::FadeTimeTo(255, 170, 255, 0.5f);
    for (const auto& [share, opacity] : {std::pair{0.f, 255.f}, {0.5f, 170.f}, {1.f, 255.f}}) {
        fade.update(node, share);
        EXPECT_EQ(node.opacity(), opacity);
    }

    std::vector<float> values;
    int finished = 0;
    auto counting = util::ValueTo([&](float value) { values.push_back(value); }, 0, 3);
    counting.setFinishCb([&] { ++finished; });
    counting.startWithDuration(node, 0.75f);
    while (!counting.isFinish()) counting.updateByTime(0.25f);
    EXPECT_EQ(values, (std::vector{1.f, 2.f, 3.f}));
    EXPECT_EQ(finished, 1);
    counting.startWithDuration(node, 1.5f);
    counting.updateByTime(0.25f);
    EXPECT_FLOAT_EQ(values.back(), 2) << "with more time it goes on from where it was";
}
