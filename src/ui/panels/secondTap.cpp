#include "ui/panels/secondTap.h"

#include "engine/action/action.h"
#include "engine/input/heard.h"
#include "engine/loop/loop.h"
#include "engine/scene/overlaps.h"
#include "engine/time/clock.h"

using engine::input::Lift;

namespace {
constexpr float hastySeconds = 0.23f, untilMeant = 0.35f, side = 72;
constexpr engine::Vec2 aside{-1000, -1000};
uint64_t graveTap = 0, takenTap = 0;  // the steps in which they ended
}  // namespace

SecondTapGuard::SecondTapGuard() {
    name = "tapShield";
    setSize({side, side});
    setAnchor({0.5f, 0.5f});
    engine::setOverlaps(*this);
    engine::onTouch(*this, [](engine::Touch&, engine::Phase phase) {
        if (phase == engine::Phase::Ended || phase == engine::Phase::Cancelled) takenTap = engine::stepCount();
        return true;
    });
}

void SecondTapGuard::onEnter() {
    engine::scheduler().every(id(), 0, [this](float) { look(); });
}
void SecondTapGuard::onExit() { engine::scheduler().cancelAll(id()); }

bool SecondTapGuard::hasTaken(const Lift& tap) { return tap.step == takenTap; }

void SecondTapGuard::look() {
    if (engine::isTouched()) return;  // what has begun on it ends there
    const auto last = engine::input::lastLift();
    if (!last || !hasTaken(*last)) first_ = last;
    setPosition(aside);
    if (!first_ || !first_->isTap) return;
    const float seconds = float(engine::stepCount() - first_->step) * engine::stepSeconds;
    if (seconds < (first_->step == graveTap ? untilMeant : hastySeconds)) setPosition(first_->at);
}

void shieldFromSecondTap() {
    if (const auto lift = engine::input::lastLift()) graveTap = lift->step;
}

void passOverHastyTaps() {
    constexpr float untilSeen = 0.5f, aboveAll = 1e6f;
    auto& shield = engine::scene().add(engine::create<engine::Node>(), aboveAll);
    shield.name = "tapShield";
    shield.setSize(engine::screenSize());
    engine::setTouch(shield, engine::Touch::Swallow);
    engine::setOverlaps(shield);
    shield.run(engine::sequence({engine::delay(untilSeen), engine::removeSelf()}));
}
