#include "base/cachedCalls.h"

#include <gtest/gtest.h>

#include "engine/dev/stage.h"

TEST(CachedCalls, AskOnceOrOnceAStep) {
    engine::Stage stage;
    int asked = 0;
    const std::function<int(int, int)> sum = [&](int a, int b) { return ++asked, a + b; };
    auto always = VeskDCacheFun(sum), ofStep = VeskDCacheByFrame(sum);
    EXPECT_EQ(always(1, 2) + always(1, 2) + ofStep(1, 2) + ofStep(1, 2), 12);
    EXPECT_EQ(asked, 2);
    stage.steps();
    always(1, 2), ofStep(1, 2);
    EXPECT_EQ(asked, 3);
}
