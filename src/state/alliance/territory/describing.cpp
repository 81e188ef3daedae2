#include "state/alliance/territory/describing.h"

#include <cmath>

#include "state/kingdom/periods.h"

using namespace gAllianceBuildingStatus;

AllianceBuilding describeBuilding(const Realm& realm, const LandBuilding& building) {
    const int64_t now = realm.now(), full = durabilityOf(building.bid);
    AllianceBuilding record{.id = building.id,
                            .bid = building.bid,
                            .status = building.status,
                            .pos = building.tile,
                            .HPMax = full,
                            .createTime = building.created};
    if (building.isFlag()) ++record.pos.x, ++record.pos.y;
    record.currentHP = std::clamp<int64_t>(std::llround(building.durability.at(now)), 0, full);
    if (building.isUnderConstruction()) {
        const int64_t points = constructionPointsOf(building.bid);
        const double done = std::min(double(points), building.work.at(now));
        record.buildingData = {int64_t(std::ceil(double(points) - done)), points, building.work.perSecond, constructionEndOf(building)};
    }
    const int64_t anHour = std::llround(std::abs(building.durability.perSecond) * span::hour);
    if (building.status == BURNING) {
        record.remainBurningTime = std::max<int64_t>(0, building.ends - now);
        record.burningSpeed = anHour;
    }
    if (building.status == RECOVERING) record.recoverSpeed = anHour;
    return record;
}

AllianceBuilding describeMainBuilding(const Realm& realm, int64_t aid, int64_t kind) {
    if (const LandBuilding* building = landBuildingOf(realm, aid, kind)) return describeBuilding(realm, *building);
    AllianceBuilding record{.bid = kind, .status = NONE, .HPMax = durabilityOf(kind)};
    const auto& closed = realm.read<Territory>(aid).closedUntil;
    if (const auto found = closed.find(kind); found != closed.end()) {
        record.status = DESTROY;
        record.remainCDTime = std::max<int64_t>(0, found->second - realm.now());
    }
    return record;
}
