#include "ui/panels/secondTap.h"

#include <glm/common.hpp>

#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/loop/loop.h"
#include "engine/scene/overlaps.h"
#include "engine/time/clock.h"
#include "ui/mainScene.h"

/// Takes the touches there for so long.
static void shield(engine::Rect area, float seconds) {
    constexpr float aboveAll = 1e6f;
    auto& shield = engine::scene().add(engine::create<engine::Node>(), aboveAll);
    shield.name = "tapShield";
    shield.setSize({area.w, area.h});
    shield.setPosition({area.x, area.y});
    engine::setTouch(shield, engine::Touch::Swallow);
    engine::setOverlaps(shield);
    shield.run(engine::sequence({engine::delay(seconds), engine::removeSelf()}));
}

static constexpr float doubleTapSeconds = 0.35f, side = 72;

bool isSecondTap(const engine::input::Lift& first, const engine::input::Lift& next) {
    const engine::Vec2 way = glm::abs(next.at - first.at);
    return float(next.step - first.step) * engine::stepSeconds < doubleTapSeconds && std::max(way.x, way.y) < side / 2;
}

void shieldFromSecondTap(std::optional<engine::Vec2> finger) {
    const auto lift = engine::input::lastLift();
    const float left = lift ? doubleTapSeconds - float(engine::stepCount() - lift->step) * engine::stepSeconds : 0;
    const engine::Vec2 at = finger.value_or(lift ? lift->at : engine::Vec2(0));
    if (left > 0 && MainScene::running()) shield({at.x - side / 2, at.y - side / 2, side, side}, left);
}

void passOverHastyTaps() {
    constexpr float untilSeen = 0.5f;
    shield({0, 0, engine::screenSize().w, engine::screenSize().h}, untilSeen);
}
