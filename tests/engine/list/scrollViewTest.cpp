#include "engine/list/scrollView.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/input/touch.h"
#include "engine/loop/loop.h"

using namespace engine;

namespace {
struct Scrolling : testing::Test {
    Stage stage;
    ScrollView& view = stage.root().add(create<ScrollView>());
    Scrolling() {
        view.setSize({400, 600});
        view.setContentSize({400, 2000});
        view.setPosition({100, 100});
    }
    void settle() {
        for (int i = 0; i < 600 && view.isMoving(); ++i) stage.steps();
        EXPECT_FALSE(view.isMoving());
    }
};
int secondsAsSteps(float seconds) { return int(std::lround(seconds / stepSeconds)); }
using Edge = ScrollView::Edge;
using Hold = ScrollView::Hold;
}  // namespace

TEST_F(Scrolling, StartsAtTheTopAndStaysWithinItsRange) {
    EXPECT_EQ(view.offset(), Vec2(0, -1400));
    view.setOffset({30, 50});
    EXPECT_EQ(view.offset(), Vec2(0, 0));
    view.scrollToPercent(25);
    EXPECT_EQ(view.offset(), Vec2(0, -1050));
    view.setContentSize({10, 10});
    EXPECT_EQ(view.contentSize(), view.size()) << "the content is never smaller than the view";
}

TEST_F(Scrolling, HoldsWhatWasAskedWhileTheContentGrows) {
    const auto grownFrom = [&](float offset, Hold hold) {
        view.setContentSize({400, 2000});
        view.setOffset({0, offset});
        view.setContentSize({400, 2300}, hold);
        return view.offset().y;
    };
    EXPECT_EQ(grownFrom(-700, Hold::Offset), -700);
    EXPECT_EQ(grownFrom(-700, Hold::Top), -1000);
    EXPECT_EQ(grownFrom(-700, Hold::End), -1000) << "far from the end the rows in view stay";
    EXPECT_EQ(grownFrom(-40, Hold::End), 0);
    EXPECT_EQ(grownFrom(-700, Hold::Start), -1700);
}

TEST_F(Scrolling, PointsOnWhereOnlyWholeRowsAreSeenAndMoreFollow) {
    constexpr float row = 100;
    Node& table = view.content().add(create<Node>());  // one that holds many says nothing, whether it has a size or not
    table.setSize({400, 2000});
    Node& rows = table.add(create<Node>());
    for (int i = 0; i < 20; ++i) {
        Node& each = rows.add(create<Node>());
        each.setSize({400, row - 4});
        each.setPosition({0, row * float(i)});
    }
    const auto pointsAt = [&](float offset) {
        view.setOffset({0, offset});
        return std::pair(view.pointsOn(Edge::Top), view.pointsOn(Edge::Bottom));
    };
    EXPECT_EQ(pointsAt(-1400), std::pair(false, true)) << "at the top";
    EXPECT_EQ(pointsAt(-700), std::pair(true, true));
    EXPECT_EQ(pointsAt(-750), std::pair(false, false)) << "a row that is cut says it already";
    EXPECT_EQ(pointsAt(0), std::pair(true, false)) << "at the end";
    view.scrollTo(Edge::Top, 1);
    EXPECT_FALSE(view.pointsOn(Edge::Top)) << "while it moves";
}

TEST_F(Scrolling, RowsStaySoFarBelowTheTopWhateverTheViewsHeight) {
    constexpr float below = 40;
    view.setContentSize({400, 500});
    Node& row = view.content().add(create<Node>());
    row.setPosition({0, view.contentSize().h - below});
    for (const float height : {900.f, 550.f, 300.f, 600.f}) {
        view.setSize({400, height});
        EXPECT_EQ(height - view.offset().y - row.position().y, below) << "in a view " << height << " high";
    }
}

TEST_F(Scrolling, ATimedScrollReportsEveryMovementAndOneEnd) {
    int moved = 0, ended = 0;
    view.onMoved([&] { ++moved; });
    view.onEnded([&] { ++ended; });
    view.scrollTo(Edge::Bottom, 0.5f);
    stage.steps(20);
    EXPECT_TRUE(view.isMoving());
    EXPECT_EQ(ended, 0);
    settle();
    EXPECT_EQ(view.offset().y, 0);
    EXPECT_GE(moved, 25);
    EXPECT_EQ(ended, 1);
}

TEST_F(Scrolling, WhatAHandlerMovesIsReportedOnceAfterIt) {
    int moved = 0, depth = 0;
    view.onMoved([&] {
        EXPECT_EQ(depth++, 0);
        if (++moved < 10) view.setOffset({0, view.offset().y + 10}), view.setOffset({0, view.offset().y + 10});
        --depth;
    });
    view.setOffset({0, -700});
    EXPECT_EQ(moved, 2);
}

TEST_F(Scrolling, FollowsTheFingerBeyondEightPointsAndFliesOn) {
    stage.drag({300, 300}, {300, 307});
    EXPECT_EQ(view.offset().y, -1400);
    stage.drag({300, 300}, {300, 500}, 0.2f);
    const float released = view.offset().y;
    EXPECT_NEAR(released, -1200, 20);
    EXPECT_TRUE(view.isMoving());
    settle();
    EXPECT_GT(view.offset().y, released + 100);

    view.scrollTo(Edge::Top);
    stage.drag({300, 300}, {500, 330});
    EXPECT_EQ(view.offset().y, -1400) << "a drag sideways is not ours";
}

TEST_F(Scrolling, APullPastTheEndSpringsBackOnce) {
    std::vector<Edge> bounced;
    view.onBounced([&](Edge edge) { bounced.push_back(edge); });
    stage.drag({300, 500}, {300, 300});
    EXPECT_NEAR(view.offset().y, -1480, 15) << "half the finger's way, and already on its way back";
    settle();
    EXPECT_EQ(view.offset().y, -1400);
    EXPECT_EQ(bounced, std::vector{Edge::Top});
    view.setBounce(false);
    stage.drag({300, 500}, {300, 300});
    EXPECT_EQ(view.offset().y, -1400);
    EXPECT_EQ(bounced.size(), 1u);
}

TEST_F(Scrolling, OfNestedListsTheOneScrollsThatCan) {
    auto& inner = view.content().add(create<ScrollView>());
    inner.setSize({400, 300});
    inner.setContentSize({400, 900});
    inner.setPosition({0, 1700});  // the top 300 points of the outer one
    stage.drag({300, 450}, {300, 550});
    settle();
    EXPECT_GT(inner.offset().y, -600);
    EXPECT_EQ(view.offset().y, -1400);
    inner.scrollTo(Edge::Bottom);
    stage.drag({300, 450}, {300, 550});
    settle();
    EXPECT_GT(view.offset().y, -1400) << "the inner one has no more that way";
    view.scrollTo(Edge::Top);
    inner.setContentSize({400, 300});
    stage.drag({300, 450}, {300, 550});
    EXPECT_GT(view.offset().y, -1400);
}

TEST_F(Scrolling, TakesPartThoughAButtonInItSwallows) {
    auto& row = view.content().add(create<Node>());
    row.setSize({400, 2000});
    int taps = 0;
    onTap(row, [&](Touch&) { ++taps; });
    stage.drag({300, 300}, {300, 400});
    EXPECT_GT(view.offset().y, -1400);
    EXPECT_EQ(taps, 0);
    settle();
    stage.drag({300, 300}, {300, 303});
    EXPECT_EQ(taps, 1);
}

TEST_F(Scrolling, ARowThatHasChangedUnderTheFingerIsDeafForAMoment) {
    auto& row = view.content().add(create<Button>());
    row.setSize({400, 100});
    row.setPosition({200, 1600});
    auto& words = row.add(create<Text>());
    int clicks = 0;
    std::string atOnce;
    row.onClick([&] {
        ++clicks;
        if (!atOnce.empty()) words.setText(atOnce);
    });
    const auto tap = [&](float waits) {
        input::press({300, 300});
        input::lift({300, 300});
        stage.steps(secondsAsSteps(waits));
    };
    const auto clicksOfTwoTaps = [&](float apart, const std::string& before, const std::string& answer) {
        stage.steps(secondsAsSteps(3));
        words.setText(before), clicks = 0;
        tap(0.1f);
        words.setText(answer);
        stage.steps(secondsAsSteps(apart));
        tap(0);
        return clicks;
    };
    EXPECT_EQ(clicksOfTwoTaps(0.15f, "Claim 100", "Go"), 1);
    EXPECT_EQ(clicksOfTwoTaps(0.25f, "Claim 100", "Go"), 2);
    EXPECT_EQ(clicksOfTwoTaps(0.1f, "Use 1 of 5", "Use 1 of 4"), 2) << "only its figures have changed";
    atOnce = "Opened";
    EXPECT_EQ(clicksOfTwoTaps(0.1f, "Closed", atOnce), 2) << "he has opened it himself";
}

TEST_F(Scrolling, ACloneScrollsItsOwnContent) {
    view.content().add(create<Node>()).name = "row";
    const Ref<Node> made = view.clone();
    auto& copy = dynamic_cast<ScrollView&>(*made);
    EXPECT_NE(&copy.content(), &view.content());
    EXPECT_EQ(copy.children().size(), 1u);
    copy.setOffset({0, -300});
    EXPECT_EQ(copy.find("row")->parent()->position().y, -300);
}

TEST_F(Scrolling, TwoFingersZoomAroundWhatLiesBetweenThem) {
    view.setAxis(ScrollView::Axis::Both);
    view.setContentSize({2000, 2000});
    view.setZoomRange(0.1f, 2);
    view.lookAt({1000, 1000}, 0.5f);
    EXPECT_EQ(view.zoom(), 0.5f);
    EXPECT_EQ(view.centre(), Vec2(1000, 1000));
    const Vec2 between = view.content().toLocal({300, 400});
    input::press({250, 400}, 0);
    input::press({350, 400}, 1);
    stage.steps();
    for (int i = 1; i <= 10; ++i) {
        input::move({250.f - float(i) * 5, 400}, 0);
        input::move({350.f + float(i) * 5, 400}, 1);
        stage.steps();
    }
    EXPECT_NEAR(view.zoom(), 1, 0.001f);
    EXPECT_NEAR(glm::distance(view.content().toLocal({300, 400}), between), 0, 0.1f);
    input::lift({200, 400}, 0);
    input::lift({400, 400}, 1);
    stage.steps();
    view.lookAt({0, 0}, 0.01f);
    EXPECT_EQ(view.zoom(), 0.3f) << "the content fills the view";
    EXPECT_EQ(view.offset(), Vec2(0, 0));
    view.lookAt({1500, 700}, 1.5f, 0.5f);
    settle();
    EXPECT_EQ(view.zoom(), 1.5f);
    EXPECT_NEAR(glm::distance(view.centre(), {1500, 700}), 0, 0.1f);
}

TEST_F(Scrolling, AGlideArrivesWhereItWasSentThoughTheViewChangesItsShape) {
    view.setAxis(ScrollView::Axis::Both);
    view.setContentSize({2000, 2000});
    view.setZoomRange(0.1f, 2);
    view.lookAt({1000, 1000}, 1);
    for (const float zoom : {1.f, 1.5f}) {
        view.lookAt({1500, 700}, zoom, 0.5f);
        stage.steps(5);
        view.setSize({400, view.size().h + 200});
        settle();
        EXPECT_NEAR(glm::distance(view.centre(), {1500, 700}), 0, 0.1f) << zoom;
        view.lookAt({1000, 1000}, 1);
    }
}
