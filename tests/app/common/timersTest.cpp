#include "app/common/timers.h"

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
