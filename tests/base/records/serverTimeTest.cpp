#include <gtest/gtest.h>

#include "base/records/queues.h"

TEST(ServerTime, CountdownsFollowTheRealmsClock) {
    int64_t now = 1000;
    setServerClock([&now] { return now; });
    const Queue queue{.totaltime = 60, .endTime = 1060};
    EXPECT_EQ(queue.remaining(), 60);
    now += 70;
    EXPECT_EQ(queue.remaining(), -10);
    setServerClock({});
    EXPECT_GT(serverTime(), 1'700'000'000);
}
