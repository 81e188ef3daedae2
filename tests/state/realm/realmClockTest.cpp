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
    {"behind and never set", -5 * hour, -5 * hour, 0},
    {"ahead, then set right", 5 * hour, 0, 5 * hour},
    {"right, then set ahead", 0, 5 * hour, 5 * hour},
    {"back and forth", -5 * hour, 3 * hour, 3 * hour},
    {"no time at all", 1000 * year, 0, 0},
};

struct Kept {
    int64_t time = truth, ahead = 0;
};

/// For two hours. After the first one the device's clock is set.
Kept play(const Kept& kept, int64_t now, int64_t errorAtStart, int64_t errorLater) {
    RealmClock clock;
    clock.start(false, kept.time, kept.ahead, {now + errorAtStart, double(now)});
    for (const int64_t error : {errorAtStart, errorLater})
        for (int minute = 0; minute < 60; ++minute, now += 60) {
            const int64_t before = clock.now({now + error, double(now)});
            EXPECT_GE(clock.now({now + 60 + error, double(now + 60)}), before + 60);
        }
    const RealmClock::Device end{now + errorLater, double(now)};
    return {clock.now(end), clock.ahead(end)};
}

TEST(RealmClockTest, ACorrectionNeverMovesItFurtherAheadThanTheDeviceStood) {
    for (const WrongClock& wrong : clocks) {
        SCOPED_TRACE(wrong.device);
        Kept kept;
        int64_t now = truth;
        for (int start = 0; start < 20; ++start, now += 3 * hour) kept = play(kept, now, wrong.atStart, wrong.afterAnHour);
        EXPECT_EQ(kept.time - (now - hour), wrong.realm);
    }
}

TEST(RealmClockTest, AClockThatWasAheadOnceHoldsNothingUpFromThenOn) {
    for (const int64_t error : {30 * 24 * hour, year, 30 * year}) {
        const Kept setRightInPlay = play({}, truth, error, 0);
        const Kept leftWrong = play({}, truth, error, error), setRightLater = play(leftWrong, truth + 10 * hour, 0, 0);
        EXPECT_EQ(play(setRightInPlay, truth + 10 * hour, 0, 0).time, setRightInPlay.time + 10 * hour);
        EXPECT_EQ(setRightLater.time, leftWrong.time + 2 * hour) << "nobody knows for how long it rested";
        EXPECT_EQ(play(setRightLater, truth + 20 * hour, 0, 0).time, setRightLater.time + 10 * hour);
    }
}
}  // namespace
