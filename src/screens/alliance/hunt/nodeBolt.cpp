/*
 * Carries one shot from the aim to the hit. playShotAnim() sets isInCD_, restarts the crossbow's
 * animation and slides the node under the point; launch() then sends a bolt through a timed
 * sequence that plays the hit effect and ends in land(). There the battle view is told, the bolt
 * returns to tbJiannu_ and isInCD_ is cleared for the next shot. The battle view and the clock
 * must be set before the first shot, since bolts and effects are added to that view and run on
 * that clock.
 */
#include "screens/alliance/hunt/nodeBolt.h"

#include "base/constants/wholeDefineHunt.h"
#include "engine/action/action.h"
#include "engine/particle/particles.h"
#include "engine/scene/part.h"
#include "screens/alliance/hunt/allianceHuntBattleView.h"
#include "screens/alliance/hunt/nodeJiannu.h"
#include "state/alliance/hunt/allianceHuntDesRead.h"
#include "ui/nodes/animations.h"
#include "ui/nodes/geometry.h"
#include "ui/nodes/nodeSets.h"
#include "ui/sound.h"
#include "ui/viewClass.h"

REGISTER_VIEW(nodeBolt)

using engine::Vec2;
using namespace allianceHuntDesRead;

namespace {
// The first is the muzzle in the crossbow's own coordinates. Of the second only the height is
// used, for the jump at release.
constexpr Vec2 shotBeginPos(329, 195), shotBeginShowPos(350, 398);
constexpr float shotBeginScale = 0.8f, landingScale = 0.4f;
// Seconds at speed 1, which launch() divides by speedScale_: at 1.44 the bolt shows after 0.567 /
// 1.44, about 0.39 seconds. Only the rest at the target isn't scaled.
constexpr float dtJiannuShow = 17.f / 30, dtJiannuShot = 4.f / 15, dtJiannuMove = 0.25f, restAtTarget = 0.02f;
constexpr float timeSpeedNormal = 1.44f, timeSpeedFast = 2;
constexpr float distanceScaleMin = 0.3f, distanceScaleMax = 1.3f, heightOfOne = 760;
constexpr int tag_move_act = 10;
}  // namespace

nodeBolt::nodeBolt(engine::Body body)
    : baseView(furnished(std::move(body), "nodeBolt")), powerMode_(HUNTING_POWER_MODE::NORMAL), speedScale_(timeSpeedNormal) {}
nodeBolt::~nodeBolt() = default;

void nodeBolt::initSchedulerAndManager(const engine::Ref<engine::Clock>& clock) {
    clock_ = clock;
    node().useClock(clock);
    // Before the first shot there is no animation yet; playShotAnim() gives it the stored clock
    // when it makes it.
    if (shot_) shot_->useClock(clock, true);
}

/// The muzzle stands under the point.
void nodeBolt::updateBoltPos(Vec2 point, bool) {
    targetPos_ = point;
    node().stop(tag_move_act);
    // The conversion depends on where the node stands, so it starts from zero. A local x of 500
    // then moves the node to 171, and the muzzle at 329 comes to 500.
    node().setPosition({0, 0});
    node().setPosition({node().toLocal(point).x - shotBeginPos.x, 0});
}

void nodeBolt::playShotAnim(Vec2 point, int speedMode) {
    if (isInCD_) return;
    isInCD_ = true;
    const bool isFast = speedMode == gAllianceHuntSpeedMode::FAST;
    speedScale_ = isFast ? timeSpeedFast : timeSpeedNormal;
    VeskDPlaySound("huntSound", isFast ? "hunt_shoot_short" : "hunt_shoot_long");
    sp_arrow_.setVisible(false);
    if (!shot_) {
        shot_ = &node().add(
            VeskDCreatAnimationParam({.cssFileName = "nodeBoltAnim", .motion = {.loop = false, .speed = speedScale_}, .clock = clock_}));
    } else if (engine::Timeline* motion = shot_->timeline()) {
        // Set anew each time, because the speed mode may differ from the last shot's.
        motion->setSpeed(speedScale_);
        motion->play(false, 0);
    }
    // Has to precede launch(), which reads targetPos_ and takes the start from the node's new
    // place.
    updateBoltPos(point);
    launch();
}

void nodeBolt::launch() {
    using namespace engine;
    if (!battleView_) return;
    Node& screen = battleView_->node();
    const Vec2 start = VeskDCoverToPoint(node(), shotBeginPos, screen), target = screen.toLocal(targetPos_);
    Ref<nodeJiannu> bolt;
    // As one bolt flies at a time, the one made for the first shot comes back here for the later
    // ones.
    if (tbJiannu_.empty()) {
        bolt = create<nodeJiannu>();
        screen.add(bolt, zOrder::z_arrow);
        VeskDSetNodeSchedulerAndManager(bolt->node(), clock_);
    } else {
        bolt = tbJiannu_.back();
        tbJiannu_.pop_back();
    }
    Node& flying = bolt->node();
    // A reused bolt is still hidden, shrunk and at its last target, so everything the flight
    // changes is reset.
    flying.stopActions();
    flying.setPosition(start);
    flying.setVisible(false);
    flying.setRotation(0);
    flying.setScale(1);
    bolt->init(powerMode_);

    // Nearer targets are reached sooner, within limits: a height of 380 gives 0.5 * 0.25 / 1.44,
    // about 0.087 seconds.
    const float flight = std::clamp(target.y / heightOfOne, distanceScaleMin, distanceScaleMax) * dtJiannuMove / speedScale_;
    constexpr float effectAhead = 0.1f;
    nodeJiannu* shot = bolt.get();
    flying.run(sequence({delay(dtJiannuShow / speedScale_), show(), delay(dtJiannuShot / speedScale_), call([shot, start] {
                             // On release the bolt jumps up by 398 - 195 = 203.
                             shot->node().setPosition(start + Vec2(0, shotBeginShowPos.y - shotBeginPos.y));
                             shot->node().setScale(shotBeginScale);
                         }),
                         together({moveTo(flight, target), scaleTo(flight, landingScale),
                                   sequence({delay(std::max(0.f, flight - effectAhead)),
                                             call([this, shot, target] { playShotEffect(target, shot->getPowerMode()); })})}),
                         delay(restAtTarget), call([this, shot] { land(*shot); })}));
}

void nodeBolt::land(nodeJiannu& bolt) {
    // The mode comes from the bolt, since the crossbow's own may have changed during the flight.
    const int mode = bolt.getPowerMode();
    // Runs while isInCD_ is still set, so a shot requested from inside it is ignored.
    battleView_->onShotCallBack(mode);
    bolt.node().setVisible(false);
    tbJiannu_.emplace_back(&bolt);
    isInCD_ = false;
}

void nodeBolt::playShotEffect(Vec2 point, int mode) {
    using namespace engine;
    constexpr float length = 7.f / 12;
    const bool isFull = mode == HUNTING_POWER_MODE::FULL;
    const auto effect = VeskDCreatAnimationParam(
        {.cssFileName = isFull ? "node_attacked_effect_big" : "node_attacked_effect", .motion = {.loop = false}, .clock = clock_});
    effect->setPosition(point);
    for (const Ref<Node>& part : isFull ? effect->children() : part(*effect, "shouji").children()) part->setBlend(Blend::Additive);
    battleView_->node().add(effect, zOrder::z_shot_effect);
    if (isFull) restartParticles(*effect);
    // The effect removes itself, or one more would stay on the battle view after each hit.
    effect->run(sequence({delay(length), removeSelf()}));
}
