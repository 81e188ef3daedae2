#include "ui/timers.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"

TEST(DelayedCalls, ABurstOfCallsActsOnce) {
    engine::Stage stage;
    std::string heard;
    const auto say = [&](char c) { return [&heard, c] { heard += c; }; };
    const engine::OwnerId list = engine::ownerKey("list"), other = engine::ownerKey("other");
    VeskDDelayCallOnce(list, "fill", say('a'), 0.3f);
    VeskDDelayCallOnce(other, "fill", say('o'), 0.3f);
    stage.steps(12);
    VeskDDelayCallOnce(list, "fill", say('b'), 0.3f);
    stage.steps(12);
    EXPECT_EQ(heard, "o") << "the second call began the wait anew, and others have keys of their own";
    stage.steps(12);
    EXPECT_EQ(heard, "ob");

    heard.clear();
    VeskDDelayCallOnce(list, "fill", say('a'), 0.3f);
    VeskDDelayCallOnce(list, "fill", say('b'), 0.3f, true);
    stage.steps(30);
    EXPECT_EQ(heard, "a") << "the first one holds";
}

TEST(RegisteredTimers, EndWithTheirTargetOrAllAtOnce) {
    engine::Stage stage;
    std::string heard;
    const auto say = [&](char c) { return [&heard, c](float = 0) { heard += c; }; };
    const engine::OwnerId view = engine::ownerKey("view"), other = engine::ownerKey("other");
    const engine::TimerId second = VeskdCreateTimer(view, say('s'));
    VeskDCreateDelayTimer(view, say('d'), 0.5f);
    VeskDCreateTimerEx(other, say('o'), 0.75f);
    EXPECT_EQ(VeskDCreateTimerEx(view, say('x'), -1), 0u);
    VeskDManagerRemoveTimer(other, second);
    stage.steps(61);
    EXPECT_EQ(heard, "dos") << "another target's timer can't be removed";
    EXPECT_TRUE(VeskDManagerFindTimerByTargetHandle(view, second));

    VeskDManagerAddTimer(view, second);
    VeskDManagerRemoveTimer(view, second);
    EXPECT_TRUE(VeskDManagerFindTimerByTargetHandle(view, second)) << "registered twice, removed once";
    heard.clear();
    VeskDManagerRemoveTimer(view, second);
    EXPECT_TRUE(VeskDManagerFindTimerByTarget(view)) << "the delayed one counts until the target leaves";
    VeskDManagerRemoveTimerByTarget(view);
    EXPECT_FALSE(VeskDManagerFindTimerByTarget(view));
    VeskDManagerRemoveAllTimer();
    stage.steps(120);
    EXPECT_EQ(heard, "");
}

TEST(RegisteredTimers, ABurstOfIntervalCallsActsAtOnceAndOnceMore) {
    engine::Stage stage;
    int calls = 0;
    const engine::OwnerId list = engine::ownerKey("list");
    VeskDIntervalCallOnce(
        list, "fill", [&] { ++calls; }, 0.001f, true);
    VeskDIntervalCallOnce(list, "fill", [&] { ++calls; });
    EXPECT_EQ(calls, 1);
    stage.steps(3);
    EXPECT_EQ(calls, 2);
}
