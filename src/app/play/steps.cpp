#include "app/play/steps.h"

#include "app/play/command.h"
#include "engine/loop/loop.h"
#include "engine/loop/window.h"
#include "engine/scene/node.h"

namespace play {
static int stepsIn(float seconds) { return int(std::lround(seconds / engine::stepSeconds)); }

Onlooker& onlooker() {
    static Onlooker one;
    return one;
}

void step() {
    engine::step();
    onlooker().afterStep();
}

void wait(float seconds) {
    for (int left = stepsIn(seconds); left > 0 && !engine::isToldToEnd(); --left) step();
}

bool waitUntil(const std::function<bool()>& holds, float seconds) {
    for (int left = stepsIn(seconds); !holds(); --left) {
        if (left == 0) return false;
        step();
    }
    return true;
}

void setHeight(float height) {
    const float pixelsAcross = engine::windowPixels().w;
    engine::resizeWindow({pixelsAcross, pixelsAcross * height / engine::screenSize().w});
}

namespace {
constexpr double longestPause = 86400;  // s; every frame of it is played

const Command waiting("wait", "SECONDS", [](Words& words) {
    const auto seconds = words.number();
    if (!seconds || *seconds > longestPause) return misused();
    wait(float(*seconds));
    return Answer();
});

const Command settling("settle", "", [](Words&) {
    engine::finishBackground();
    return Answer();
});

}  // namespace
}  // namespace play
