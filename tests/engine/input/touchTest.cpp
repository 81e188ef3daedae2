#include "engine/input/touch.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"
#include "engine/time/clock.h"
#include "engine/widget/widgets.h"

using namespace engine;

namespace {
struct Touches : testing::Test {
    Node& box(Node& parent, Rect area, Touch::Mode mode) {
        auto made = create<Node>();
        made->setPosition({area.x, area.y});
        made->setSize({area.w, area.h});
        setTouch(*made, mode);
        return parent.add(made);
    }
    /// Writes down what the node hears: its sign, then b, m, e or c.
    void listen(Node& node, char sign) {
        onTouch(node, [this, sign](Touch&, Phase phase) {
            heard += {sign, "bmec"[int(phase)], ' '};
            return true;
        });
    }
    void tapAt(Vec2 at, Vec2 by = {0, 0}) {
        input::press(at);
        input::move(at + by);
        input::lift(at + by);
    }
    Stage stage;
    std::string heard;
};
}  // namespace

TEST_F(Touches, LinkBubbleAndListShareOneButNothingBehindTheListHearsIt) {
    Node& behind = box(stage.root(), {0, 0, 640, 900}, Touch::Swallow);
    Node& list = box(stage.root(), {0, 0, 640, 900}, Touch::Around);
    Node& row = box(list, {0, 0, 640, 100}, Touch::Off);
    Node& bubble = box(row, {100, 0, 300, 100}, Touch::Pass);
    Node& link = box(bubble, {10, 10, 50, 20}, Touch::Pass);
    Node& button = box(row, {500, 0, 50, 50}, Touch::Swallow);
    listen(behind, 'x'), listen(list, 'l'), listen(bubble, 'b'), listen(link, 'k'), listen(button, 'B');
    tapAt({120, 20});
    EXPECT_EQ(heard, "kb bb lb km bm lm ke be le ");
    heard = "";
    tapAt({510, 20});
    EXPECT_EQ(heard, "Bb lb Bm lm Be le ") << "a list hears what it contains, even when that swallows";
}

TEST_F(Touches, TheFirstToCaptureKeepsIt) {
    Node& pager = box(stage.root(), {0, 0, 640, 900}, Touch::Watch);
    Node& list = box(pager, {0, 0, 640, 900}, Touch::Around);
    Node& row = box(list, {0, 0, 640, 100}, Touch::Pass);
    listen(pager, 'p'), listen(row, 'r');
    onTouch(list, [&](Touch& touch, Phase phase) {
        heard += {'l', "bmec"[int(phase)], ' '};
        if (touch.dragged()) touch.capture(list);
        return true;
    });
    input::press({50, 50});
    input::move({50, 58});
    input::move({50, 59});
    EXPECT_EQ(heard, "rb lb pb rm lm pm rm lm rc pm ");
    EXPECT_EQ(lastTouch(row).reason, Touch::Captured);
    input::lift({50, 59});
    EXPECT_EQ(heard, "rb lb pb rm lm pm rm lm rc pm le pe ");
}

TEST_F(Touches, AHastyOneDragsAndDoesNothingElse) {
    int clicks = 0;
    Node& list = box(stage.root(), {0, 0, 640, 900}, Touch::Around);
    listen(list, 'l');
    auto& button = stage.root().add(create<Button>());
    button.setSize({200, 200});
    button.onClick([&] { ++clicks; });
    input::judgePresses([](Vec2) { return true; });
    tapAt({50, 50}, {0, 20});
    tapAt({50, 50}, {0, 30});
    tapAt({150, 50}, {0, 20});
    EXPECT_EQ(heard, "");
    tapAt({150, 50}, {0, 30});
    EXPECT_EQ(heard, "lb lm lc ");
    input::judgePresses({});
    EXPECT_EQ(clicks, 0);
    tapAt({50, 50}, {0, 30});
    EXPECT_EQ(clicks, 1);
}

TEST_F(Touches, EightPointsTapNineDrag) {
    int taps = 0;
    Node& target = box(stage.root(), {0, 0, 100, 100}, Touch::Swallow);
    onTap(target, [&](Touch&) { ++taps; });
    tapAt({50, 50}, {8, 0});
    EXPECT_EQ(taps, 1);
    tapAt({50, 50}, {9, 0});
    EXPECT_EQ(taps, 1);
    tapAt({95, 50}, {6, 0});
    EXPECT_EQ(taps, 1) << "released outside";
    input::press({50, 50});
    input::move({70, 50});
    input::lift({50, 50});
    EXPECT_EQ(taps, 1) << "went away and came back";
    tapAt({50, 50});
    EXPECT_EQ(taps, 2);
}

TEST_F(Touches, ATapEndsInsideEveryScrollViewAroundItUnlessATutorialRuns) {
    int taps = 0;
    Node& list = box(stage.root(), {0, 0, 640, 100}, Touch::Around);
    Node& row = box(list, {0, 50, 640, 100}, Touch::Pass);
    onTap(row, [&](Touch&) { ++taps; });
    tapAt({50, 97}, {0, 5});
    EXPECT_EQ(taps, 0);
    setFreeTaps(true);
    tapAt({50, 97}, {0, 5});
    setFreeTaps(false);
    EXPECT_EQ(taps, 1);
}

TEST_F(Touches, HiddenClippedAndRefusingNodesLetItThrough) {
    listen(box(stage.root(), {0, 0, 640, 900}, Touch::Swallow), 'x');
    Node& hidden = box(stage.root(), {0, 0, 640, 900}, Touch::Off);
    hidden.setVisible(false);
    listen(box(hidden, {0, 0, 640, 900}, Touch::Swallow), 'h');
    auto clip = create<Panel>();
    clip->setSize({100, 100});
    clip->setClip(true);
    stage.root().add(clip);
    Node& clipped = box(*clip, {0, 0, 640, 900}, Touch::Swallow);
    clipped.setOpacity(0);
    listen(clipped, 'c');
    onTouch(box(stage.root(), {0, 0, 640, 900}, Touch::Swallow), [](Touch&, Phase) { return false; });
    tapAt({200, 200});
    EXPECT_EQ(heard, "xb xm xe ");
    heard = "";
    tapAt({50, 50});
    EXPECT_EQ(heard, "cb cm ce ") << "transparent nodes hear touches";
}

TEST_F(Touches, AButtonRemovesItsPanelInItsOwnTapAndTheCodeAfterItRuns) {
    WeakRef<Node> panel, button;
    bool after = false;
    {
        Node& made = box(stage.root(), {0, 0, 640, 900}, Touch::Swallow);
        panel = &made;
        listen(made, 'p');
        Node& inner = box(made, {0, 0, 100, 100}, Touch::Pass);
        button = &inner;
        onTap(inner, [&, value = std::string("a text long enough to need memory of its own")](Touch&) {
            panel.get()->remove();
            after = value.size() == 44 && !inner.inScene();
        });
    }
    tapAt({50, 50});
    EXPECT_TRUE(after);
    EXPECT_EQ(heard, "pb pm pc ") << "what goes hears the end of its touch at once";
    stage.steps();
    EXPECT_EQ(panel.get(), nullptr);
    EXPECT_EQ(button.get(), nullptr);
}

TEST_F(Touches, ANodeLeadsThemToAnotherPlaceEachFingerByItself) {
    Node& target = box(stage.root(), {300, 400, 100, 100}, Touch::Swallow);
    Node& sign = box(stage.root(), {100, 100, 50, 50}, Touch::Pass);
    leadTouches(sign, [] { return Vec2(350, 450); });
    std::vector<Vec2> points;
    onTouch(target, [&](Touch& touch, Phase phase) {
        if (phase == Phase::Ended) points.push_back(touch.point);
        return true;
    });
    input::press({110, 110}, 0), input::press({140, 140}, 1);
    input::move({115, 110}, 0);
    input::lift({115, 110}, 0), input::lift({140, 140}, 1);
    EXPECT_EQ(points, (std::vector{Vec2(355, 450), Vec2(350, 450)}));
    EXPECT_EQ(input::lastLift()->at, Vec2(140, 140)) << "where the finger was";
}

TEST_F(Touches, AHeldTouchIsNoTap) {
    Node& target = box(stage.root(), {0, 0, 100, 100}, Touch::Swallow);
    onTap(target, [&](Touch&) { heard += "tap "; });
    onHold(
        target, 0.2f, [&](Touch&) { heard += "held "; }, [&] { heard += "released "; });
    tapAt({50, 50});
    input::press({50, 50});
    stage.steps(11);
    EXPECT_EQ(heard, "tap ");
    stage.steps(2);
    EXPECT_EQ(heard, "tap held ");
    input::lift({50, 50});
    EXPECT_EQ(heard, "tap held released ");
    input::press({50, 50});
    input::move({50, 59});
    stage.steps(20);
    input::lift({50, 59});
    EXPECT_EQ(heard, "tap held released ");
}

TEST_F(Touches, HeldOnAPictureItIsNoTapOnTheRowBehind) {
    Node& row = box(stage.root(), {0, 0, 100, 100}, Touch::Swallow);
    Node& picture = box(row, {0, 0, 50, 50}, Touch::Pass);
    onTap(row, [&](Touch&) { heard += "tap "; });
    onHold(picture, 0.2f, [&](Touch&) { heard += "held "; });
    tapAt({25, 25});
    input::press({25, 25});
    stage.steps(13);
    input::lift({25, 25});
    EXPECT_EQ(heard, "tap held ");
}

TEST_F(Touches, ARepeatingTapGoesOnWhileHeld) {
    int taps = 0;
    Node& plus = box(stage.root(), {0, 0, 100, 100}, Touch::Swallow);
    onTap(plus, [&](Touch&) { ++taps; }, {.repeat = 0.1f});
    input::press({50, 50});
    stage.steps(29);
    EXPECT_EQ(taps, 0);
    stage.steps(2 + 30);
    EXPECT_EQ(taps, 6);
    input::lift({50, 50});
    stage.steps(30);
    EXPECT_EQ(taps, 6);
    input::press({50, 50});
    stage.steps(31);
    plus.setVisible(false);
    stage.steps(30);
    EXPECT_EQ(taps, 7) << "a hidden button buys no more";
}

TEST_F(Touches, ATapThatClosesATextEntryIsSpentAndBackClosesItFirst) {
    Node& entry = box(stage.root(), {0, 0, 100, 100}, Touch::Swallow);
    Node& button = box(stage.root(), {200, 0, 100, 100}, Touch::Swallow);
    onTap(button, [&](Touch&) { heard += "tap "; });
    onBack([&] {
        heard += "back ";
        return true;
    });
    const input::Keyboard keyboard{.pressedElsewhere = [&] {
        heard += "closed ";
        input::giveKeyboard(nullptr);
    }};
    input::giveKeyboard(&entry, keyboard);
    tapAt({50, 50});
    tapAt({250, 50});
    tapAt({250, 50});
    EXPECT_EQ(heard, "closed tap ");
    input::giveKeyboard(&entry, keyboard);
    input::back();
    input::back();
    EXPECT_EQ(heard, "closed tap closed back ");
    onBack(nullptr);
}

TEST_F(Touches, WhatIsHeldWhenHeGoesBackIsNoTap) {
    onTap(box(stage.root(), {0, 0, 100, 100}, Touch::Swallow), [&](Touch&) { heard += "tap "; });
    input::press({50, 50});
    input::back();
    input::lift({50, 50});
    EXPECT_EQ(heard, "");
}

TEST_F(Touches, TheWheelTurnsTheInnermostListThatCanMove) {
    Node& outer = box(stage.root(), {0, 0, 640, 900}, Touch::Around);
    Node& inner = box(outer, {0, 0, 640, 100}, Touch::Around);
    box(inner, {0, 0, 640, 100}, Touch::Swallow);
    bool movable = true;
    onWheel(inner, [&](Vec2) {
        heard += 'i';
        return movable;
    });
    onWheel(outer, [&](Vec2) {
        heard += 'o';
        return true;
    });
    input::wheel({50, 50}, {0, 1});
    movable = false;
    input::wheel({50, 50}, {0, 1});
    EXPECT_EQ(heard, "iio");
}

TEST_F(Touches, AreSignsOfAPlayerWhoIsThereForTwoMinutes) {
    startHandClock();
    tapAt({5, 5});
    EXPECT_TRUE(input::isPlayerThere());
    moveHandClock(120);
    EXPECT_FALSE(input::isPlayerThere());
    moveHandClock(-86400);
    EXPECT_TRUE(input::isPlayerThere()) << "somebody has set the clock back";
    moveHandClock(120);
    EXPECT_FALSE(input::isPlayerThere());
}
