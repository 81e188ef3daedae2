#include "app/common/helpers/secondTap.h"

#include "app/game/mainScene.h"
#include "engine/action/action.h"
#include "engine/input/touch.h"
#include "engine/loop/loop.h"
#include "engine/scene/overlaps.h"
#include "engine/time/clock.h"

void shieldFromSecondTap() {
    constexpr float doubleTapSeconds = 0.35f, side = 72, aboveAll = 1e6f;
    const auto lift = engine::input::lastLift();
    const float left = lift ? doubleTapSeconds - float(engine::stepCount() - lift->step) * engine::stepSeconds : 0;
    if (left <= 0 || !MainScene::running()) return;
    auto& shield = engine::scene().add(engine::create<engine::Node>(), aboveAll);
    shield.name = "secondTapShield";
    shield.setSize({side, side});
    shield.setPosition(lift->at - side / 2);
    engine::setTouch(shield, engine::Touch::Swallow);
    engine::setOverlaps(shield);
    shield.run(engine::sequence({engine::delay(left), engine::removeSelf()}));
}
