#include "ui/guide/hand.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/input/touch.h"
#include "engine/widget/widgets.h"
#include "ui/nodes/geometry.h"
#include "ui/panels/secondTap.h"

using engine::Rect, engine::Vec2;

static bool isSeen(engine::Stage& stage, const engine::Node& hand) {
    stage.steps(2);
    return hand.find("shouzhi")->visible();
}

TEST(Finger, OnlyOneIsSeenAtATime) {
    engine::Stage stage;
    engine::Node &older = stage.root().add(VeskDFingerAction()), &newer = stage.root().add(VeskDFingerAction());
    EXPECT_FALSE(isSeen(stage, older));
    EXPECT_TRUE(isSeen(stage, newer));
    newer.setVisible(false);
    EXPECT_TRUE(isSeen(stage, older));

    engine::Node& tutorial = stage.root().add(VeskDFingerAction({.isTutorial = true}));
    engine::Node& latest = stage.root().add(VeskDFingerAction());
    EXPECT_TRUE(isSeen(stage, tutorial));
    EXPECT_FALSE(isSeen(stage, latest));
    tutorial.remove();
    EXPECT_TRUE(isSeen(stage, latest));
}

TEST(Finger, HidesAfterItsTaps) {
    engine::Stage stage;
    auto& finger = stage.root().add(VeskDFingerAction({.isHideEffect = true, .actionTimes = 5}));
    EXPECT_FALSE(finger.find("Node_effect")->visible());
    stage.steps(5 * 95 - 5);
    EXPECT_TRUE(finger.visible());
    stage.steps(10);
    EXPECT_FALSE(finger.visible());
}

static engine::Button& addButton(engine::Stage& stage, Rect area, int* clicks = nullptr) {
    auto& button = stage.root().add(engine::create<engine::Button>());
    button.setSize({area.w, area.h});
    button.setPosition({area.x + area.w / 2, area.y + area.h / 2});
    button.onClick([clicks] {
        if (clicks) ++*clicks;
    });
    return button;
}

TEST(GuideHand, TakesATouchAsItsTargetDoes) {
    for (const auto& [slip, counts] : {std::pair(0.f, true), {9.f, true}, {60.f, true}, {150.f, false}}) {
        engine::Stage stage;
        int clicks = 0, others = 0;
        const auto& target = addButton(stage, {220, 400, 200, 60}, &clicks);
        addButton(stage, {0, 200, 640, 199}, &others);  // behind the hand
        auto& hand = showHand(stage.root(), [&] { return placeOf(&target); });
        stage.steps(2);
        const Rect painted = boxOfHand(hand).value();
        const Vec2 palm{painted.x + painted.w / 2, painted.y + painted.h / 2};
        stage.drag(palm, palm + Vec2(slip, 0));
        EXPECT_EQ(clicks, counts) << slip;
        EXPECT_EQ(others, 0) << slip;
    }
}

TEST(GuideHand, IsSeenWholeAndHidesNoOtherButton) {
    struct Case {
        Rect target, other;
    };
    const Case cases[] = {{{350, 40, 240, 66}, {50, 40, 240, 66}},     // two at the lower edge
                          {{50, 40, 240, 66}, {350, 40, 240, 66}},     //
                          {{450, 400, 130, 50}, {450, 322, 130, 50}},  // the rows of a list
                          {{580, 790, 60, 60}, {0, 600, 640, 100}},    // a corner above a wide one
                          {{0, 0, 60, 60}, {0, 70, 60, 60}}};
    for (const float height : {853.f, 1386.f})
        for (const auto& [target, other] : cases) {
            engine::Stage stage(height);
            const auto &wanted = addButton(stage, target), &neighbour = addButton(stage, other);
            auto& hand = showHand(stage.root(), [&] { return placeOf(&wanted); });
            stage.steps(2);
            const Rect painted = boxOfHand(hand).value();
            EXPECT_NEAR(areaOf(commonPart(painted, {0, 0, 640, height})), areaOf(painted), 1) << target.x << " " << target.y;
            EXPECT_EQ(areaOf(commonPart(painted, *placeOf(&neighbour))), 0) << target.x << " " << target.y;
        }
}

TEST(GuideHand, StandsOnTheRowThatItMeansNotOnTheNext) {
    engine::Stage stage;
    const engine::Button& row = addButton(stage, {0, 500, 640, 105});
    addButton(stage, {0, 395, 640, 105}), addButton(stage, {0, 605, 640, 105});
    auto& hand = showHand(stage.root(), [&] { return placeOf(&row); });
    stage.steps(2);
    const Rect painted = boxOfHand(hand).value();
    EXPECT_NEAR(areaOf(commonPart(painted, *placeOf(&row))), areaOf(painted), 1);
}

TEST(GuideHand, FollowsWhatItMeansUntilTheNextTouch) {
    engine::Stage stage;
    engine::Button* row = &addButton(stage, {220, 400, 200, 60});
    const engine::Ref<engine::Node> hand = &showHand(stage.root(), [&] { return placeOf(row); });
    EXPECT_TRUE(isSeen(stage, *hand));
    row->setEnabled(false);
    EXPECT_FALSE(isSeen(stage, *hand));
    row->setEnabled(true);
    row->setOpacity(0);  // it has given way to a pop-up
    EXPECT_FALSE(isSeen(stage, *hand));
    row->remove();
    row = &addButton(stage, {220, 600, 200, 60});  // the list has made its rows anew
    EXPECT_TRUE(isSeen(stage, *hand));
    EXPECT_TRUE(placeOf(row)->contains(hand->toWorld({0, 0})));
    stage.drag({10, 10}, {10, 10});
    stage.steps(2);
    EXPECT_FALSE(hand->inScene());
}

TEST(GuideHand, OutlastsTheSecondHalfOfTheDoubleTapThatHasBroughtIt) {
    engine::Stage stage;
    stage.root().add(engine::create<SecondTapGuard>(), 100);
    const engine::Button& target = addButton(stage, {220, 400, 200, 60});
    const auto tap = [&](int stepsLater) {
        stage.steps(stepsLater);
        stage.drag({100, 100}, {100, 100});
    };
    tap(0);
    const engine::Ref<engine::Node> hand = &showHand(stage.root(), [&] { return placeOf(&target); });
    tap(5);
    EXPECT_TRUE(isSeen(stage, *hand));
    tap(30);
    stage.steps(2);
    EXPECT_FALSE(hand->inScene());
}
