/*
 * Draws a share from 0 to 1 as an arc over three quarters of a circle. initWarView sets the icons
 * and starts a run from the share now drawn to the new one; the run goes through showArc, which
 * keeps arcs, number and sparks together.
 */
#include "screens/city/construction/warLevelDial.h"

#include <cmath>
#include <numbers>

#include "engine/action/action.h"
#include "engine/object/value.h"
#include "state/descriptions/armyDesRead.h"
#include "ui/nodes/effects.h"
#include "ui/nodes/labels.h"
#include "ui/nodes/mirroring.h"
#include "ui/viewClass.h"

REGISTER_VIEW(warLevelDial)

/// The arc leaves the lowest quarter of the circle free.
static constexpr float whole = 75;

warLevelDial::warLevelDial(engine::Body body) : baseView(furnished(std::move(body), "warLevelDial")) {
    using Follow = engine::Particles::Follow;
    sparks_.add(VeskDCreateEffectNode({{.plist = "et_battlelv01_01.plist", .scale = {0.6f, 0.6f}, .posType = Follow::Free},
                                       {.plist = "et_battlelv01_02.plist", .scale = {0.5f, 0.5f}, .posType = Follow::Free},
                                       {.plist = "et_battlelv01_03.plist", .scale = {0.4f, 0.4f}}}));
    VeskDStopEffectNode(sparks_);
    if (VeskDFIsRA()) return;
    for (engine::RadialBar* bar : {&warBarTo, &warBarCur}) {  // they fill from where reading starts
        bar->setReversed(false);
        bar->setRotation(-135);
    }
}

void warLevelDial::open(const engine::Value& record) {
    initWarView(record.value("level", 2), record.value("next", 3), record.value("progress", 0.4));
}

void warLevelDial::initWarView(int level, int next, double progress) {
    current_.setVisible(level > 0);
    current_.setFrame(VeskDGetLvImg(level));
    next_.setFrame(VeskDGetLvImg(next));
    const float share = float(progress);
    // The exchange stands first, so each call clears the flag. The first call, and one after
    // startAgain, goes on even if the share is the same.
    if (!std::exchange(firstRunWar, false) && share == aim_) return;  // it stands there, or is on its way
    aim_ = share;
    showArc(shown_);
    VeskDResetEffectNode(sparks_);
    // An unfinished run would go on writing its own shares beside the new one.
    node().stopActions();
    node().run(engine::sequence({engine::delay(0.3f),
                                 engine::tween(share == shown_ ? 0 : 0.8f, shown_, share, [this](float now) { showArc(now); }),
                                 engine::call([this] { VeskDStopEffectNode(sparks_); })}));
}

void warLevelDial::showArc(float share) {
    shown_ = share;
    warBarCur.setPercent(whole * share);
    // One upgrade is a tenth. At 0.95 this arc stops at 1, the whole 75 percent.
    warBarTo.setPercent(whole * std::min(1.f, share + 0.1f));
    percent_.setText(VeskDFValueSuit(std::lround(share * 100), "%"));
    // Counted clockwise from the top, 270 degrees for the whole share: before VeskDFSign, 0 gives
    // 135, 0.5 gives 0, which is straight up, and 1 gives -135.
    const float radius = warBarCur.size().w / 2 - 9, degrees = VeskDFSign(135 - 270 * share),
                angle = degrees * std::numbers::pi_v<float> / 180;
    sparks_.setPosition(warBarCur.position() + radius * engine::Vec2(std::sin(angle), std::cos(angle)));
}
