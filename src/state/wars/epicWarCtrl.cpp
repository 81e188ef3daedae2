#include "state/wars/epicWarCtrl.h"

#include "app/constdef/gameConstantVarDef.h"

static const RealmRule recover([](Realm& realm, int64_t now) {
    Exploration& exploration = realm.player<Exploration>();
    if (exploration.points >= Exploration::most) exploration.since = now;
    const int64_t points = std::min((now - exploration.since) / RECOVER_ONE_EXPLORE_POINT_TIME, Exploration::most - exploration.points);
    exploration.points += std::max<int64_t>(0, points);
    exploration.since += std::max<int64_t>(0, points) * RECOVER_ONE_EXPLORE_POINT_TIME;
});

bool epicWarCtrl::isExplorePointFull() const { return player<Exploration>().points >= Exploration::most; }
int64_t epicWarCtrl::getAllExploreRecoverTime() const {
    const Exploration& exploration = player<Exploration>();
    const int64_t missing = Exploration::most - exploration.points;
    return missing > 0 ? std::max<int64_t>(0, exploration.since + missing * RECOVER_ONE_EXPLORE_POINT_TIME - serverTime()) : 0;
}
