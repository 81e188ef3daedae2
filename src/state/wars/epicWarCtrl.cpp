#include "state/wars/epicWarCtrl.h"

bool epicWarCtrl::isExplorePointFull() const { return getAllExploreRecoverTime() == 0; }

int64_t epicWarCtrl::getAllExploreRecoverTime() const {
    const Exploration& exploration = player<Exploration>();
    const int64_t missing = Exploration::most - exploration.points;
    return std::max<int64_t>(0, exploration.since + missing * RECOVER_ONE_EXPLORE_POINT_TIME - serverTime());
}
