#include "base/CDComponent.h"

#include <gtest/gtest.h>

TEST(Cooldowns, RunOnTheServersClock) {
    int64_t now = 1000;
    setServerClock([&] { return now; });
    CDComponent cooldowns;
    cooldowns.setCD("help", 1000, 60);
    now = 1059;
    EXPECT_EQ(cooldowns.getCDRemainTime("help"), 1);
    EXPECT_TRUE(cooldowns.inCD("help"));
    now = 1060;
    EXPECT_EQ(cooldowns.getCD("help"), 60);
    EXPECT_FALSE(cooldowns.inCD("help"));
    EXPECT_EQ(cooldowns.getCD("help"), 0) << "forgotten when it is over";
    setServerClock(nullptr);
}
