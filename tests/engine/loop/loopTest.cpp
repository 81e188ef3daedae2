#include "engine/loop/loop.h"

#include <gtest/gtest.h>
#include <SDL.h>

#include <csignal>

#include "engine/dev/stage.h"
#include "engine/input/touch.h"
#include "engine/loop/crew.h"
#include "engine/phone/phone.h"

using namespace engine;

TEST(Loop, ResultsOfBackgroundWorkComeInALaterStepUnlessTheirOwnerIsGone) {
    Stage stage;
    auto& waiting = stage.root().add(create<Node>());
    auto& leaving = stage.root().add(create<Node>());
    std::string heard;
    int result = 0;
    inBackground(
        waiting.id(), [&] { result = 7; }, [&] { heard += "done " + std::to_string(result); });
    inBackground(
        leaving.id(), [] {}, [&] { heard += "never"; });
    leaving.remove();
    finishBackground();
    EXPECT_EQ(heard, "");
    stage.steps();
    EXPECT_EQ(heard, "done 7");

    inBackground(
        waiting.id(), [] { std::this_thread::sleep_for(std::chrono::milliseconds(20)); }, [&] { heard += ", done again"; });
    stage.steps();
    EXPECT_EQ(heard, "done 7, done again") << "tests and scripts never wait too short a time";
}

TEST(Loop, LeavesNobodyAtWorkWhenItEnds) {
    std::atomic<int> begun = 0, ended = 0;
    for (int i = 0; i < 200; ++i)
        shareWork([&] {
            ++begun;
            std::this_thread::sleep_for(std::chrono::milliseconds(20));
            ++ended;
        });
    while (!begun) std::this_thread::yield();
    { const BackgroundEnd end; }
    EXPECT_EQ(begun, ended);
    EXPECT_LT(begun, 200) << "what nobody will see is dropped";
}

TEST(Loop, EndsWithoutADisplayWhenWhatItReadMeanwhileIsThere) {
    testing::GTEST_FLAG(death_test_style) = "threadsafe";  // a process without an engine of its own
    const auto startInWindow = [] {
        unsetenv("SDL_VIDEODRIVER"), unsetenv("WAYLAND_DISPLAY"), setenv("DISPLAY", ":12345", 1);
        start({.window = true, .readAhead = [] {
                   std::this_thread::sleep_for(std::chrono::milliseconds(200));
                   std::fputs("all read\n", stderr);
               }});
    };
    EXPECT_EXIT(startInWindow(), testing::ExitedWithCode(1), "all read\n.*there is no display");
}

TEST(Loop, PastesWhatWasCopiedFromAnArabicKeyboardToo) {
    Stage stage;
    std::string typed;
    input::giveKeyboard(&stage.root(), {.typed = [&](std::string_view text) { typed += text; }, .pressed = {}, .pressedElsewhere = {}});
    setClipboard("سالم ");
    const auto press = [&](SDL_Keycode letter, Uint16 held) {
        SDL_Event event{};
        event.key = {.type = SDL_KEYDOWN, .keysym = {SDL_SCANCODE_V, letter, held, 0}};
        SDL_PushEvent(&event);
        stage.steps();
    };
    press(SDLK_v, KMOD_LCTRL);
    press(U'ر', KMOD_RCTRL);
    press(SDLK_v, KMOD_NONE);
    EXPECT_EQ(typed, "سالم سالم ");
    input::giveKeyboard(nullptr);
}

TEST(Loop, SurvivesABrokenPipeAndAFileThatMayNotGrow) {
    endOnSignals();
    for (const int signal : {SIGPIPE, SIGXFSZ, SIGTERM}) {
        EXPECT_FALSE(isToldToEnd());
        std::raise(signal);
    }
    EXPECT_TRUE(isToldToEnd());
}

TEST(Sensors, TellTheirListenersUntilThoseAreGone) {
    Stage stage;
    auto& tilted = stage.root().add(create<Node>());
    std::string heard;
    onTilt(tilted.id(), [&](Vec3 by) { heard += std::to_string(int(by.x * 1000)) + " "; });
    onShake(tilted.id(), [&] { heard += "shaken "; });
    input::tilt({0.25f, 0, -1});
    stage.steps();
    EXPECT_EQ(heard, "250 ");
    heard.clear();
    input::tilt({0.25f, 4, -1});
    stage.steps(3);
    EXPECT_EQ(heard, "250 250 250 shaken ");
    heard.clear();
    input::tilt({0.25f, 0, -1});
    stage.steps(3);
    EXPECT_EQ(heard, "250 250 250 ") << "one shake has several jolts";
    tilted.remove();
    stage.steps();
    EXPECT_EQ(heard, "250 250 250 ");
}
