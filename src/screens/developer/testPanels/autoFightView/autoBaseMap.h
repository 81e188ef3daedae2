#pragma once
#include "screens/developer/testPanels/autoFightView/autoBaseGroup.h"

/// A battlefield with five groups that attack and five that defend. They begin at once; only the war kills them.
class autoBaseMap : public baseView {
public:
    autoBaseMap();

    /// The nearest on the others' side that is alive and has life left; the earlier one of two that are equally near.
    autoBaseGroup* getNearestEnemyGroupByType(autoBaseGroup& group) const;
    int getGroupLifeTime(int64_t number) const;
    int delGroupLifeTime(int64_t number);
    /// Every five seconds each group loses life, and who has none left falls in combat. Each call begins one more such war.
    void starWar();
    const std::vector<engine::Ref<autoBaseGroup>>& groups() const { return tableGroup_; }

private:
    void initGroupLifeTime();
    void initGroup();
    void checkGroupRect();
    void loseLife();

    std::vector<engine::Ref<autoBaseGroup>> tableGroup_;  // whose order decides
    std::map<int64_t, int> tableGroupLifeTime_;
    engine::Node& groupNode_;
};
