#include "engine/action/action.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"

using namespace engine;

namespace {
struct Actions : testing::Test {
    Node& node() { return stage.root().add(create<Node>()); }
    Stage stage;
};
}  // namespace

TEST(Easing, EveryCurveAtAQuarterAHalfAndThreeQuarters) {
    const struct {
        Ease ease;
        float quarter, half, threeQuarters;
    } cases[] = {
        {Ease::Linear, 0.25f, 0.5f, 0.75f},
        {Ease::QuadIn, 0.0625f, 0.25f, 0.5625f},
        {Ease::QuadOut, 0.4375f, 0.75f, 0.9375f},
        {Ease::QuadInOut, 0.125f, 0.5f, 0.875f},
        {Ease::CubicIn, 0.015625f, 0.125f, 0.421875f},
        {Ease::CubicOut, 0.578125f, 0.875f, 0.984375f},
        {Ease::CubicInOut, 0.0625f, 0.5f, 0.9375f},
        {Ease::QuintIn, 0.000977f, 0.03125f, 0.237305f},
        {Ease::QuintOut, 0.762695f, 0.96875f, 0.999023f},
        {Ease::QuintInOut, 0.015625f, 0.5f, 0.984375f},
        {Ease::SineIn, 0.076120f, 0.292893f, 0.617317f},
        {Ease::SineOut, 0.382683f, 0.707107f, 0.923880f},
        {Ease::SineInOut, 0.146447f, 0.5f, 0.853553f},
        {Ease::ExpoIn, 0.005524f, 0.03125f, 0.176777f},
        {Ease::ExpoOut, 0.823223f, 0.96875f, 0.994476f},
        {Ease::ExpoInOut, 0.015625f, 0.5f, 0.984375f},
        {Ease::CircleIn, 0.031754f, 0.133975f, 0.338562f},
        {Ease::CircleOut, 0.661438f, 0.866025f, 0.968246f},
        {Ease::CircleInOut, 0.066987f, 0.5f, 0.933013f},
        {Ease::BackIn, -0.064137f, -0.087698f, 0.182590f},
        {Ease::BackOut, 0.817410f, 1.087698f, 1.064137f},
        {Ease::BackInOut, -0.099682f, 0.5f, 1.099682f},
        {Ease::BounceIn, 0.027344f, 0.234375f, 0.527344f},
        {Ease::BounceOut, 0.472656f, 0.765625f, 0.972656f},
        {Ease::BounceInOut, 0.117188f, 0.5f, 0.882812f},
    };
    EXPECT_EQ(std::size(cases), size_t(Ease::BounceInOut) + 1);
    for (const auto& [ease, quarter, half, threeQuarters] : cases) {
        EXPECT_NEAR(eased(ease, 0.25f), quarter, 1e-5f) << int(ease);
        EXPECT_NEAR(eased(ease, 0.5f), half, 1e-5f) << int(ease);
        EXPECT_NEAR(eased(ease, 0.75f), threeQuarters, 1e-5f) << int(ease);
        EXPECT_NEAR(eased(ease, 0), ease == Ease::ExpoIn ? 1 / 1024.f : ease == Ease::ExpoInOut ? 1 / 2048.f : 0, 1e-6f) << int(ease);
    }
}

TEST_F(Actions, ThirtyStepsAreHalfASecondAndArriveExactly) {
    Node& moving = node();
    moving.run(moveTo(0.5f, {100, 50}).ease(Ease::ExpoOut));
    stage.steps(29);
    EXPECT_NE(moving.position(), Vec2(100, 50));
    stage.steps();
    EXPECT_EQ(moving.position(), Vec2(100, 50)) << "the curve itself ends a thousandth short";
}

TEST_F(Actions, ParallelMovesByAddUpAndTheLastMoveToWins) {
    Node& adding = node();
    adding.run(moveBy(0.5f, {60, 0}));
    adding.run(moveBy(1, {0, 30}).ease(Ease::BackOut));
    adding.run(jumpBy(0.5f, {40, 0}, 20, 2));
    Node& going = node();
    going.run(moveTo(0.5f, {10, 10}));
    going.run(moveTo(0.5f, {20, 20}));
    stage.steps(60);
    EXPECT_NEAR(adding.position().x, 100, 1e-3);
    EXPECT_NEAR(adding.position().y, 30, 1e-3);
    EXPECT_EQ(going.position(), Vec2(20, 20));
}

TEST_F(Actions, ASequencePassesOnItsLeftOverTime) {
    Node& moving = node();
    std::string heard;
    // 10 moves of 1.5 steps: 15 steps in all, not 20. A delay that is over already gives no time back.
    moving.run(sequence(
        {delay(-1), repeat(10, moveBy(0.025f, {1, 0})), call([&] { heard += 'a'; }), moveBy(0, {5, 0}), call([&] { heard += 'b'; })}));
    stage.steps(14);
    EXPECT_EQ(heard, "");
    stage.steps();
    EXPECT_EQ(heard, "ab");
    EXPECT_NEAR(moving.position().x, 15, 1e-4);
}

TEST_F(Actions, AnEndlessLoopOfNoLengthRunsOnceAStep) {
    int calls = 0;
    node().run(forever(call([&] { ++calls; })));
    stage.steps(5);
    EXPECT_EQ(calls, 5);
}

TEST_F(Actions, ACallBackStopsAllAndStartsAnew) {
    Node& moving = node();
    std::string heard;
    moving.run(sequence({call([&] {
                             heard += 'a';
                             moving.stopActions();
                             moving.run(call([&] { heard += 'c'; }));
                         }),
                         call([&] { heard += 'x'; })}));
    moving.run(call([&] { heard += 'y'; }));
    stage.steps();
    EXPECT_EQ(heard, "a");
    stage.steps(3);
    EXPECT_EQ(heard, "ac");
}

TEST_F(Actions, WaitForTheSceneAndForPausesAndEndWithRemoval) {
    auto moving = create<Node>();
    moving->run(moveBy(1, {60, 0}));
    stage.steps(10);
    EXPECT_EQ(moving->position().x, 0);
    stage.root().add(moving);
    stage.steps(10);
    EXPECT_NEAR(moving->position().x, 10, 1e-3);
    moving->detach();
    stage.steps(10);
    stage.root().add(moving);
    moving->pauseActions(true);
    stage.steps(10);
    moving->pauseActions(false);
    moving->setVisible(false);
    stage.steps(10);
    EXPECT_NEAR(moving->position().x, 20, 1e-3) << "hidden nodes keep moving";
    moving->remove();
    stage.root().add(moving);
    stage.steps(10);
    EXPECT_NEAR(moving->position().x, 20, 1e-3);
}

TEST_F(Actions, ChangeWhatTheyName) {
    Node& changed = node();
    changed.setScale(2);
    changed.setColour({10, 20, 30});
    changed.run(together({scaleXTo(0.1f, 4), scaleYTo(0.2f, 1), rotateBy(0.1f, 90), fadeTo(0.1f, 127.5f), tintBy(0.4f, {100, 7, -5})}));
    changed.run(sequence({delay(0.3f), scaleBy(0.1f, {2, 3}), hide()}));
    stage.steps(24);
    EXPECT_EQ(changed.scale(), Vec2(8, 3));
    EXPECT_EQ(changed.rotation(), 90);
    EXPECT_EQ(changed.opacity(), 127.5f);
    EXPECT_EQ(changed.colour(), (Colour{110, 27, 25}));
    EXPECT_FALSE(changed.visible());
    changed.run(sequence({moveThrough(0.5f, {{10, 0}, {10, 10}}), removeSelf()}));
    stage.steps(15);
    EXPECT_NEAR(changed.position().x, 10, 0.01f);
    stage.steps(15);
    EXPECT_TRUE(stage.root().children().empty());
}

TEST_F(Actions, AnimationsLeaveOutMissingFrames) {
    auto& flag = stage.root().add(create<Sprite>("first"));
    std::string seen;
    flag.run(sequence({animate("alliance_flag_%02d.png", 0, 2, 0.05f), call([&] { seen += "end "; }), animate("no_such_%d", 1, 3, 0.05f),
                       call([&] { seen += "end"; })}));
    for (int i = 0; i < 16; ++i) {
        stage.steps();
        if (i % 3 == 1) seen += flag.frame() + " ";
    }
    EXPECT_EQ(seen, "alliance_flag_01.png alliance_flag_02.png end alliance_flag_02.png alliance_flag_02.png alliance_flag_02.png end");
}
