#include "state/realm/realmClock.h"

#include <gtest/gtest.h>

#include "state/realm/part.h"

namespace {
constexpr int64_t hour = 3600, year = 365 * 24 * hour, truth = 1'800'000'000;

/// A device whose clock is wrong when the client starts, and is set while it runs. Each time the client runs for two hours, and rests for
/// one.
struct WrongClock {
    const char* device;
    int64_t atStart, afterAnHour;  // by how much it is wrong
    int64_t realm;                 // so much is the realm ahead in the end, however many starts there were
};
const WrongClock clocks[] = {
    {"right", 0, 0, 0},
    {"two systems, of which one keeps local time", -5 * hour, 0, 0},
    {"an empty battery", -27 * year, 0, 0},
    {"behind and never set", -5 * hour, -5 * hour, -5 * hour},
    {"ahead, then set right", 5 * hour, 0, 5 * hour},
    {"right, then set ahead", 0, 5 * hour, 5 * hour},
    {"back and forth", -5 * hour, 3 * hour, 3 * hour},
    {"no time at all", 1000 * year, 0, 0},
};

TEST(RealmClockTest, ACorrectionNeverMovesItFurtherAheadThanTheDeviceStood) {
    for (const WrongClock& wrong : clocks) {
        SCOPED_TRACE(wrong.device);
        int64_t saved = truth, now = truth;
        for (int start = 0; start < 20; ++start, now += hour) {
            RealmClock clock;
            clock.start(false, saved, {now + wrong.atStart, double(now)});
            for (const int64_t error : {wrong.atStart, wrong.afterAnHour})
                for (int minute = 0; minute < 60; ++minute, now += 60) {
                    const int64_t before = clock.now({now + error, double(now)});
                    ASSERT_GE(clock.now({now + 60 + error, double(now + 60)}), before + 60);
                }
            saved = clock.now({now + wrong.afterAnHour, double(now)});
        }
        EXPECT_EQ(saved - (now - hour), wrong.realm);
    }
}
}  // namespace
