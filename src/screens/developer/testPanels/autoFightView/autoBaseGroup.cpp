/*
 * Leads a group of soldiers through search, march and fight, with state_ and nearestGroup_ as its
 * memory. lookingForEnemy() asks the map for an enemy, runToEnemy() moves the node, and
 * attackEnemy() marks the fight on arrival. The map can cut a march short with setNearestGroup().
 * A timer runs enemyStateUpdate(), which starts a new search once the enemy is dead.
 */
#include "screens/developer/testPanels/autoFightView/autoBaseGroup.h"

#include <fmt/format.h>

#include "engine/action/action.h"
#include "engine/dev/log.h"
#include "engine/layout/styles.h"
#include "engine/scene/overlaps.h"
#include "engine/text/text.h"
#include "screens/developer/testPanels/autoFightView/autoBaseMap.h"
#include "ui/nodes/geometry.h"
#include "ui/nodes/soldierPictures.h"
#include "ui/timers.h"

using engine::Vec2;
using namespace worldMapDefine;

autoBaseGroup::autoBaseGroup() : baseView(engine::Body(engine::create<engine::Node>())) {
    VeskdCreateTimer(
        id(), [this](float) { enemyStateUpdate(); }, true);
}

void autoBaseGroup::tell(std::string_view step, const autoBaseGroup* other) const {
    engine::log(engine::LogLevel::Debug, "autoFight",
                other ? fmt::format("{} {} {}", number(), step, other->number()) : fmt::format("{} {}", number(), step));
}

/// Four rows of five, the last of each row in front of the others.
void autoBaseGroup::initSolider() {
    constexpr int soldiers = 20, abreast = 5;
    const float width = armySize[soldierType_GongjianBing];
    for (int i = 1; i <= soldiers; ++i) {
        const auto soldier = engine::create<autoBaseArmy>(soldierType_GongjianBing, "w");
        // Soldier 1 stands at (-1, -2) widths, soldier 5 at (-2, -2) because 5 % 5 is 0, and
        // soldier 6 begins the next row at (-1, -1).
        soldier->node().setPosition(Vec2(-2 + i % abreast, -2 + (i - 1) / abreast) * width);
        node().add(soldier, 1);
        tableArmy_.push_back(soldier);
    }
}

// Call it after the tag and the position are set: the label shows the tag, and getCurPos() stores
// the place. Until mapPoint_ is set, a search finds nobody.
void autoBaseGroup::setMapPoint(autoBaseMap& map) {
    auto& label = node().add(engine::create<engine::Text>(), 2);
    label.setStyle(engine::textStyle("heading"));
    label.setFit(engine::Fit::Natural, {});
    label.setAnchor({0.5f, 0.5f});
    label.setText(std::to_string(number()));
    engine::setOverlaps(label, true);
    getCurPos();
    mapPoint_ = &map;
}

/// It reaches from the place that was last asked for to where its soldiers are now.
const engine::Rect& autoBaseGroup::updateGroupRect() {
    groupRect_ = {location_.x, location_.y, 0, 0};
    // The soldiers are measured in the parent's space, where location_ is too. A dead group or one
    // without a parent keeps a rectangle of no size.
    if (isDead() || !node().parent()) return groupRect_;
    for (const auto& soldier : tableArmy_)
        if (soldier->getState() != SoldierStateDeath) groupRect_ = VeskDRectMerge(groupRect_, soldier->getArmyRect(*node().parent()));
    return groupRect_;
}

// --- Looking for enemies

void autoBaseGroup::lookingForEnemy() {
    // If no enemy is found the group stays in this state, and enemyStateUpdate() doesn't search
    // again for it. A touch found by the map can still draw it into a fight.
    state_ = GroupStateWait;
    tell("looks for enemies");
    findNearestEnemy();
    if (nearestGroup_) attack();
}

/// Who has nobody to fight comes to meet it.
void autoBaseGroup::findNearestEnemy() {
    nearestGroup_ = nullptr;
    if (!mapPoint_) return;
    nearestGroup_ = mapPoint_->getNearestEnemyGroupByType(*this);
    // This binds the enemy to this group before attack() runs, so runToEnemy() sees that both come
    // and picks the middle for both. An enemy that has its own opponent isn't disturbed.
    if (nearestGroup_ && !nearestGroup_->nearestGroup_) nearestGroup_->runToEnemyByEnemy(*this);
}

void autoBaseGroup::attack() {
    cleanAllTimer();
    runToEnemy();
}

void autoBaseGroup::runToEnemyByEnemy(autoBaseGroup& group) {
    cleanAllTimer();
    nearestGroup_ = &group;
    runToEnemy(true);
}

/// Half the way towards one that comes too, else into the fight that it already has.
void autoBaseGroup::runToEnemy(bool isHalf) {
    // nearestGroup_ must be set here; attack() and runToEnemyByEnemy() are reached only with one.
    autoBaseGroup& enemy = *nearestGroup_;
    autoBaseGroup* its = enemy.nearestGroup_;
    const Vec2 enemyAt = enemy.getCurPos();
    // Groups at (1800, 730) and (1800, 1180) meet at (1800, 955). If the enemy is bound to a third
    // group, the goal is where that group stands now.
    const Vec2 to = isHalf || !its || its == this ? (getCurPos() + enemyAt) / 2.f : its->getCurPos();
    tell("goes to meet", &enemy);
    // The stop must come before updateToward(), or it would end the new turn as well.
    node().stopActions();
    updateToward(enemyAt);
    state_ = GroupStateRun;
    node().run(engine::sequence({engine::moveTo(caculateTime(to), to), engine::call([this] { attackEnemy(); })}));
}

void autoBaseGroup::runToLocation(Vec2 point) {
    if (isDead()) return;
    constexpr float seconds = 2;
    node().stopActions();
    // Without this, a search timer from an earlier march could fire on the way and change the
    // goal.
    cleanAllTimer();
    state_ = GroupStateRun;
    tell("goes to a place");
    node().run(engine::sequence({engine::moveTo(seconds, point), engine::call([this] {
                                     state_ = GroupStateWait;
                                     // One search timer at a time: its id stays here until
                                     // cleanAllTimer() removes it.
                                     if (!lookingForEnemyTimer_)
                                         lookingForEnemyTimer_ = VeskdCreateTimer(id(), [this](float) { lookingForEnemy(); });
                                 })}));
}

void autoBaseGroup::updateToward(std::optional<Vec2> point) {
    constexpr float seconds = 0.5f;
    // Without a point the group turns back to angle 0.
    node().run(engine::rotateTo(seconds, point ? VeskDGetAngleByPos(node().position(), *point) : 0));
}

void autoBaseGroup::cleanAllTimer() {
    // The id becomes 0 as it is handed over, so a second call does nothing.
    if (lookingForEnemyTimer_) VeskDManagerRemoveTimer(id(), std::exchange(lookingForEnemyTimer_, 0));
}

// --- Fighting

void autoBaseGroup::setNearestGroup(autoBaseGroup& group) {
    // This also drops the call to attackEnemy() that waits at the end of the march; the fight
    // begins directly below instead.
    node().stopActions();
    cleanAllTimer();
    nearestGroup_ = &group;
    tell("touches", &group);
    updateToward(group.getCurPos());
    attackEnemy();
}

void autoBaseGroup::attackEnemy() {
    // The map takes this state as the sign of a fight: such a group isn't given a new enemy by
    // checkGroupRect(), and loseLife() can let it fall.
    state_ = GroupStateHit;
    tell("fights", nearestGroup_);
}

void autoBaseGroup::enemyStateUpdate() {
    // Death is noticed by asking, since beKilled() tells no other group.
    if (isDead() || !nearestGroup_ || !nearestGroup_->isDead()) return;
    nearestGroup_ = nullptr;
    node().stopActions();
    lookingForEnemy();
}

void autoBaseGroup::beKilled() {
    cleanAllTimer();
    node().stopActions();
    // The group is hidden but stays in the map's list, so others that point to it can still ask
    // isDead().
    state_ = GroupStateDeath;
    node().setVisible(false);
    tell("has fallen");
}
