#pragma once
#include "engine/object/fn.h"
#include "engine/object/object.h"
#include "engine/object/types.h"

namespace engine {
struct Start {
    float height = 960;  // of the screen, in points, within its limits. A window decides it by its shape; 0: as it was left
    std::string language = "ar";
    bool window = false;  // else everything is drawn into memory
    std::string title;
    float pixelsPerPoint = 1.5;       // without a window
    std::function<void()> readAhead;  // on another thread while the window opens, which takes long; nothing else runs meanwhile
};
constexpr int stepsInSecond = 60;
constexpr float stepSeconds = 1.f / stepsInSecond;

void start(const Start& options);  // again: the same engine with an empty scene and the new options
/// Input and results, timers, actions, release of what left. Does not draw.
void step();
void drawFrame();
/// Beside the window's title, and in the system's list of programs.
void showIcon(std::string_view frame);
/// Steps 60 times a second and draws as often as is worth it (pace.h), until the window is closed or quit() is called.
/// Calls `each` before every step.
int runLoop(Fn<> each = {});
void quit(int status = 0);
/// For main(): SIGTERM, SIGINT and SIGHUP then end the program as quit() does, so that nothing is left half done.
void endOnSignals();
/// Whether one of them has come: who keeps the loop waiting for long then leaves off.
bool isToldToEnd();
float pixelsPerPoint();

/// Runs `work` on another thread, then `done` in a later step of the loop, unless the owner is gone. `isNext`: before all that waits.
void inBackground(OwnerId owner, std::function<void()> work, Fn<> done, bool isNext = false);
/// From any thread: runs `fn` in the next step.
void postToLoop(std::function<void()> fn);
/// Waits until the work started so far has come back: for pictures and measurements.
void finishBackground();
/// Whether each step begins with that.
void awaitBackground(bool on);
/// For tests and scripts, which then play the same on every machine, however busy it is and wherever it stands: each step awaits the
/// background, and the device's clock goes with the steps, in UTC.
void liveBySteps();
/// Stands in main(): when it goes, what waits is dropped and what runs is awaited, since it uses what ends with the process.
struct BackgroundEnd {
    ~BackgroundEnd();
};
}  // namespace engine
