#include <gtest/gtest.h>

#include "engine/action/action.h"
#include "engine/dev/stage.h"
#include "engine/time/clock.h"

using namespace engine;

namespace {
struct Timers : testing::Test {
    void steps(int count) {
        for (int i = 0; i < count; ++i) timers.step(1 / 60.f);
    }
    Fn<> say(char sign) {
        return [this, sign] { heard += sign; };
    }
    Scheduler timers;
    std::string heard;
};
constexpr OwnerId me = 1'000'000'001, other = 1'000'000'002;
}  // namespace

TEST_F(Timers, RunByPriorityThenInTheOrderOfArming) {
    timers.once(me, 0.1f, say('c'));
    timers.once(me, 0.1f, say('d'));
    timers.every(me, 0, [this](float) { heard += 'b'; });
    timers.every(
        me, 0.1f, [this](float) { heard += 'a'; }, -1);
    steps(6);
    EXPECT_EQ(heard, "bbbbbacdb");
}

TEST_F(Timers, AreCalledOnceAStepAndKeepTheirBeat) {
    int calls = 0;
    float seconds = 0;
    timers.every(me, 0.025f, [&](float passed) { ++calls, seconds += passed; });
    timers.every(other, 0.001f, [this](float) { heard += '.'; });
    EXPECT_EQ(timers.every(me, -1, nullptr), 0u);
    steps(60);
    EXPECT_EQ(calls, 40);
    EXPECT_NEAR(seconds, 1, 1e-4);
    EXPECT_EQ(heard.size(), 60u);
    timers.step(10);
    EXPECT_EQ(calls, 41) << "no catching up";
}

TEST_F(Timers, EndThemselvesAndOthersAndWhatTheyStartWaitsForTheNextStep) {
    TimerId self = 0, victim = 0;
    self = timers.every(me, 0, [&](float) {
        heard += 'a';
        timers.cancel(self);
        timers.cancel(victim);
        timers.once(me, 0, say('n'));
    });
    victim = timers.once(me, 0, say('x'));
    const TimerId fired = timers.once(me, 0, [&] { heard += timers.pending(fired) ? 'p' : 'f'; });
    steps(1);
    EXPECT_EQ(heard, "af");
    steps(3);
    EXPECT_EQ(heard, "afn");
}

TEST_F(Timers, KeepOnePendingCallForEachOwnerAndKey) {
    timers.later(me, "refresh", say('a'));
    timers.later(me, "refresh", say('b'));
    timers.later(me, "refresh", say('c'), 0.001f, true);
    timers.later(other, "refresh", say('o'));
    steps(2);
    EXPECT_EQ(heard, "bo");
}

TEST_F(Timers, EndAndPauseWithTheirOwner) {
    timers.once(me, 0.1f, say('m'));
    timers.once(other, 0.1f, say('o'));
    const TimerId reply = timers.await(me, say('r'));
    float passed = 0;
    timers.every(me, 0.1f, [&](float seconds) { passed += seconds; });
    steps(3);
    timers.pause(me, true);
    timers.ready(reply);
    steps(30);
    EXPECT_EQ(heard, "o");
    timers.pause(me, false);
    steps(2);
    EXPECT_EQ(heard, "or");
    steps(1);
    EXPECT_EQ(heard, "orm");
    EXPECT_NEAR(passed, 0.1, 1e-4) << "a pause is no time that has passed";
    timers.once(me, 0, say('x'));
    timers.cancelAll(me);
    steps(1);
    EXPECT_EQ(heard, "orm");
}

TEST(Clocks, OfTheirOwnArePausedSlowedAndSteppedByTheirHolder) {
    Stage stage;
    auto clock = create<Clock>();
    auto& joined = stage.root().add(create<Node>());
    auto& free = stage.root().add(create<Node>());
    for (Node* node : {&joined, &free}) node->run(moveBy(1, {60, 0}));
    stage.steps(6);
    joined.useClock(clock);
    int calls = 0;
    clock->scheduler().every(joined.id(), 0, [&](float) { ++calls; });
    stage.steps(6);
    EXPECT_NEAR(joined.position().x, 6, 1e-3) << "its clock stands still";
    EXPECT_NEAR(free.position().x, 12, 1e-3);
    clock->setSpeed(0.5f);
    clock->step(0.2f);
    EXPECT_NEAR(joined.position().x, 12, 1e-3);
    clock->setPaused(true);
    clock->step(0.2f);
    EXPECT_NEAR(joined.position().x, 12, 1e-3);
    clock->setPaused(false);
    joined.remove();
    clock->step(0.2f);
    EXPECT_EQ(calls, 1) << "removal ends timers on any clock";
}
