/*
 * Shows one soldier as a looping animation of eight frames, chosen by his type, state and
 * direction. The constructor sets a first picture, then updateArmyAction() turns him a little and
 * starts the loop.
 */
#include "screens/developer/testPanels/autoFightView/autoBaseArmy.h"

#include <fmt/format.h>

#include "base/chance.h"
#include "engine/action/action.h"
#include "ui/nodes/geometry.h"
#include "ui/nodes/soldierPictures.h"

using namespace worldMapDefine;

autoBaseArmy::autoBaseArmy(int soliderType, std::string_view imgNameAngle)
    : baseView(engine::Body(engine::create<engine::Node>())),
      soliderType_(soliderType),
      size_(getSoliderSize(soliderType)),
      spriteArmy_(node().add(engine::create<engine::Sprite>(), 2)) {
    spriteArmy_.setFrame(fmt::format(fmt::runtime("{}_yd_{}_01.png"), getSoliderImageNameByType(soliderType), imgNameAngle));
    updateArmyAction();
}

engine::Rect autoBaseArmy::getArmyRect(const engine::Node& space) const {
    // Only the corner is converted into the other space; width and height are taken over as they
    // are.
    const engine::Vec2 at = VeskDCoverToPoint(node(), location_, space);
    return {at.x, at.y, size_.w, size_.h};
}

/// Somewhere near where he looked before.
void autoBaseArmy::updateRotation() {
    constexpr int64_t aside = 45;
    // Each call starts from the last result, so the direction can wander: from -90 it may reach
    // -135, and from there -180.
    rotation_ = float(VeskDGetRandNum(1, int64_t(rotation_) - aside, int64_t(rotation_) + aside).front());
}

std::string_view autoBaseArmy::getArmyActionName() const {
    // Running, waiting and having no state yet share "yd".
    return state_ == SoldierStateHit ? "gj" : state_ == SoldierStateDeath ? "sw" : "yd";
}

/// All who look alike share one animation.
void autoBaseArmy::updateArmyAction() {
    constexpr float secondsPerFrame = 0.125f;
    static std::map<std::string, engine::Action> animations;
    // The loop has no end of its own, so the old one must stop before another starts.
    spriteArmy_.stopActions();
    updateRotation();
    const auto [angleName, isMirrored] = worldMapFunction::getSoliderImgAngelByRotation(rotation_);
    // Mirroring is left out of the key because it is set on the sprite; both sides can thus share
    // an entry.
    const std::string name = fmt::format("autoFight{}{}{}", soliderType_, int(state_), angleName);
    auto animation = animations.find(name);
    if (animation == animations.end()) {
        const std::string pattern = framesOf(soliderType_, getArmyActionName(), angleName);
        prepareFrames(pattern);
        animation = animations.emplace(name, engine::forever(engine::animate(pattern, 1, 8, secondsPerFrame))).first;
    }
    spriteArmy_.setFlip(isMirrored, false);
    spriteArmy_.run(animation->second);
}
