/*
 * Runs countdown and sliding labels on a bare engine stage, with a server clock set by hand.
 * Server time and engine steps are separate: pass() moves both together, while a direct change of
 * now is time that went by without any steps.
 */
#include "ui/widgets/timerLabel.h"

#include <gtest/gtest.h>

#include "base/records/serverTime.h"
#include "engine/dev/stage.h"
#include "ui/widgets/scrollLabel.h"

namespace {
struct CountingLabels : testing::Test {
    engine::Stage stage;
    int64_t now = 1000;
    engine::Text& text = stage.root().add(engine::create<engine::Text>());
    CountingLabels() {
        setServerClock([this] { return now; });
    }
    // The clock's function holds this, so it must be taken away before the fixture is gone.
    ~CountingLabels() override { setServerClock(nullptr); }
    void pass(int seconds) {
        for (; seconds > 0; --seconds) {
            ++now;
            stage.steps(60);
        }
    }
};
}  // namespace

TEST_F(CountingLabels, CountDownByTheServersClock) {
    std::vector<double> heard;
    int ended = 0;
    timerLabel& label = VeskDCreateTimerLabel(text);
    label.setTimeLast([](const std::string& time, double) { return "in " + time; });
    label.setTimeUpdateListener([&](double left) { heard.push_back(left); });
    label.setTimeEndListener([&] { ++ended; });
    label.beginTime(10);
    EXPECT_EQ(text.text(), "in 00:00:10");
    pass(2);
    EXPECT_EQ(text.text(), "in 00:00:08");
    now += 6;  // the client was in the background
    pass(1);
    // The time left comes from the clock, not from counted steps: the count ends at 1010, so 1009
    // leaves 1, and the skipped seconds are not told one by one.
    EXPECT_EQ(heard, (std::vector<double>{9, 8, 1}));
    pass(3);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(text.text(), "in 00:00:00");
}

TEST_F(CountingLabels, NeverEndWhileTheyBegin) {
    int ended = 0;
    timerLabel& label = VeskDCreateTimerLabel(text);
    label.setTimeEndListener([&] { ++ended; });
    label.beginTime(-5);
    EXPECT_EQ(ended, 0);
    // A time already over still ends the count, but in a later step, so beginTime never calls the
    // handler from inside itself.
    stage.steps(3);
    EXPECT_EQ(ended, 1);
    label.beginTime(1);
    VeskDCreateTimerLabel(text).beginTime(1);
    // Long enough for both counts to run out, so the old handler would be heard if it were still
    // there.
    pass(3);
    EXPECT_EQ(ended, 1) << "a new count has handlers of its own";
}

TEST_F(CountingLabels, SlideWhenTheyAreTooLong) {
    text.setStyle({.size = 20, .align = engine::Align::Left});
    text.setText("short");
    text.setAnchor({0, 0});
    text.setPosition({50, 0});
    VeskDCreateScrollLabel(text);
    stage.steps(120);
    EXPECT_EQ(text.position().x, 50);
    scrollLabel& label = VeskDCreateScrollLabel(text, 120, 1000);
    label.setString("a text that is a good deal longer than its place");
    // The part that does not fit is the way to slide: a text 300 wide has 180 too much and stands
    // at 50 - 180 = -130 after 90 steps.
    const float more = text.size().w - 120;
    stage.steps(90);
    EXPECT_NEAR(text.position().x, 50 - more, 1);
    stage.steps(90);
    EXPECT_NEAR(text.position().x, 50, 1);
    stage.steps(90);
    // No step follows, so setString itself must put the text back.
    label.setString("short");
    EXPECT_EQ(text.position().x, 50) << "what fits stands in its place";
}
