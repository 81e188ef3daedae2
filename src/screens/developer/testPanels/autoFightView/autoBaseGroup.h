#pragma once
#include "engine/time/clock.h"
#include "screens/developer/testPanels/autoFightView/autoBaseArmy.h"

class autoBaseMap;

/// Twenty soldiers who look for the nearest enemies, go to meet them and fight. The node's tag is the group's number.
class autoBaseGroup : public baseView {
public:
    autoBaseGroup();
    void updateGroup() { initSolider(); }
    void setMapPoint(autoBaseMap& map);

    engine::Vec2 getCurPos() { return location_ = node().position(); }
    const engine::Rect& getGroupRect() { return updateGroupRect(); }
    GroupState getState() const { return state_; }
    void setState(GroupState state) { state_ = state; }
    GroupType getGroupType() const { return groupType_; }
    void setGroupType(GroupType type) { groupType_ = type; }
    bool isDead() const { return state_ == GroupStateDeath; }

    void lookingForEnemy();
    void runToLocation(engine::Vec2 point);
    void setNearestGroup(autoBaseGroup& group);  // they touched: the march ends here
    void beKilled();

private:
    void initSolider();
    const engine::Rect& updateGroupRect();
    void findNearestEnemy();
    void attack();
    void runToEnemy(bool isHalf = false);
    void runToEnemyByEnemy(autoBaseGroup& group);
    void updateToward(std::optional<engine::Vec2> point = {});
    void attackEnemy();
    void enemyStateUpdate();
    void cleanAllTimer();
    float caculateTime(engine::Vec2) const { return 5; }  // seconds to any place
    int64_t number() const { return node().tag; }
    void tell(std::string_view step, const autoBaseGroup* other = nullptr) const;

    std::vector<engine::Ref<autoBaseArmy>> tableArmy_;
    GroupState state_ = GroupStateNone;
    GroupType groupType_ = GroupType::None;
    engine::Vec2 location_{0};  // where it was when somebody last asked
    engine::Rect groupRect_;
    autoBaseGroup* nearestGroup_ = nullptr;  // whom it fights or goes to meet
    autoBaseMap* mapPoint_ = nullptr;
    engine::TimerId lookingForEnemyTimer_ = 0;
};
