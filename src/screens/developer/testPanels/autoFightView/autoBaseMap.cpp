/*
 * Sets up ten groups on a tiled map, finds enemies for them and decides who falls. The constructor
 * fills the life table first, then places the groups and sends the attackers out. A timer checks
 * which groups touch and turns a touch into a fight. Life is lost only after starWar(), so until
 * then fights go on without a loser.
 */
#include "screens/developer/testPanels/autoFightView/autoBaseMap.h"

#include <fmt/format.h>

#include <glm/geometric.hpp>

#include "engine/action/action.h"
#include "engine/dev/log.h"
#include "engine/layout/tiledMap.h"
#include "ui/nodes/geometry.h"
#include "ui/timers.h"

autoBaseMap::autoBaseMap()
    : baseView(engine::Body(engine::Ref<engine::Node>(engine::TiledMap::load("tileMaps/heroTrialMap/WorldMap1.tmx")))),
      groupNode_(node().add(engine::create<engine::Node>(), 5)) {
    initGroupLifeTime();
    initGroup();
}

void autoBaseMap::initGroupLifeTime() {
    tableGroupLifeTime_ = {{1, 1}, {2, 2}, {3, 1}, {4, 3}, {5, 1}, {6, 4}, {7, 1}, {8, 2}, {9, 1}, {10, 2}};
}

void autoBaseMap::initGroup() {
    constexpr int groups = 10, abreast = 5;
    constexpr float untilNextCheck = 0.2f;
    for (int i = 1; i <= groups; ++i) {
        const auto group = engine::create<autoBaseGroup>();
        group->updateGroup();
        groupNode_.add(group);
        // Two rows of five, each group 30 further up than the one before: group 1 stands at (1800,
        // 730), group 7 at (2000, 1210).
        group->node().setPosition({1800 + (i - 1) % abreast * 200, 700 + 30 * i + (i - 1) / abreast * 300});
        group->setGroupType(i <= abreast ? GroupType::Attack : GroupType::Defense);
        group->node().tag = i;
        group->setMapPoint(*this);
        tableGroup_.push_back(group);
    }
    // The search waits until all groups are in the list, as the first attackers would otherwise
    // find no defenders.
    for (const auto& group : tableGroup_)
        if (group->getGroupType() == GroupType::Attack) group->lookingForEnemy();
    VeskDCreateTimerEx(
        id(), [this](float) { checkGroupRect(); }, untilNextCheck);
}

autoBaseGroup* autoBaseMap::getNearestEnemyGroupByType(autoBaseGroup& group) const {
    // From group 1 at (1800, 730), group 6 at (1800, 1180) is 450 away and group 7 at (2000, 1210)
    // is 520, so group 6 is chosen.
    const engine::Vec2 from = group.getCurPos();
    autoBaseGroup* nearest = nullptr;
    float least = 0;
    for (const auto& other : tableGroup_) {
        // Life and death are asked separately, because a group can run out of life on the march
        // and still not be dead.
        if (other->getGroupType() == group.getGroupType() || other->isDead() || getGroupLifeTime(other->node().tag) <= 0) continue;
        const float distance = glm::distance(from, other->getCurPos());
        if (!nearest || distance < least) nearest = other.get(), least = distance;
    }
    return nearest;
}

/// Whoever meets one that already fights lets it go on with its own enemy.
void autoBaseMap::checkGroupRect() {
    for (const auto& group : tableGroup_) {
        // A fighting group seeks no new enemy here, yet it can still be `other` for one that runs
        // into it.
        if (group->getState() == GroupStateHit || group->isDead()) continue;
        for (const auto& other : tableGroup_) {
            if (other->getGroupType() == group->getGroupType() || other->isDead()) continue;
            if (!VeskDRectIntersectsRect(group->getGroupRect(), other->getGroupRect(), true)) continue;
            const bool isFighting = other->getState() == GroupStateHit;
            group->setNearestGroup(*other);
            if (!isFighting) other->setNearestGroup(*group);
            // The group now fights, so it must not be given a second enemy in the same pass.
            break;
        }
    }
}

// --- Life

int autoBaseMap::getGroupLifeTime(int64_t number) const {
    // at() throws for a number that isn't in the table.
    const int life = tableGroupLifeTime_.at(number);
    engine::log(engine::LogLevel::Debug, "autoFight", fmt::format("{} has {} left", number, life));
    return life;
}

int autoBaseMap::delGroupLifeTime(int64_t number) {
    // The count can drop below 0 while a group isn't fighting, hence the tests for <= 0.
    --tableGroupLifeTime_.at(number);
    return getGroupLifeTime(number);
}

void autoBaseMap::starWar() {
    constexpr float betweenLosses = 5;
    node().run(engine::forever(engine::sequence({engine::delay(betweenLosses), engine::call([this] { loseLife(); })})));
}

void autoBaseMap::loseLife() {
    for (const auto& group : tableGroup_)
        if (!group->isDead()) delGroupLifeTime(group->node().tag);
    // A group whose life ran out elsewhere falls in the first round that finds it fighting.
    for (const auto& group : tableGroup_)
        if (group->getState() == GroupStateHit && getGroupLifeTime(group->node().tag) <= 0) group->beKilled();
}
