#include "state/alliance/territory/land.h"

#include "base/records/territory.h"
#include "state/alliance/rules/mapChronicle.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/warehouse.h"
#include "state/realm/existing.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"

namespace {
struct Holding {
    const LandBuilding* building;
    TileArea area, claim;
    bool holdsLand = false, isReached = false;
};

Holding holdingOf(const LandBuilding& building) {
    const MapObject object = objectOfBuilding(building);
    const int reach = building.isUnderConstruction() ? 0 : kindOf(object).radioation;
    return {&building, object.area(), object.area().grown(reach), reach > 0};
}

bool isPalace(const LandBuilding& building) {
    return building.bid == gAllianceBuilding::PALACE || building.bid == gAllianceBuilding::PRIMARY_PALACE;
}

/// All that it has. Land spreads from the palaces, from claim to claim that touches it; what that leaves out isn't reached.
std::vector<Holding> holdingsOf(const Realm& realm, int64_t aid) {
    std::vector<Holding> holdings;
    for (const LandBuilding* building : landBuildingsOf(realm, aid)) holdings.push_back(holdingOf(*building));
    std::vector<size_t> edge;
    for (size_t i = 0; i < holdings.size(); ++i)
        if (isPalace(*holdings[i].building)) holdings[i].isReached = true, edge.push_back(i);
    while (!edge.empty()) {
        const Holding from = holdings[edge.back()];
        edge.pop_back();
        if (!from.holdsLand) continue;
        for (size_t i = 0; i < holdings.size(); ++i) {
            if (holdings[i].isReached || !holdings[i].claim.overlaps(from.claim.grown(1))) continue;
            holdings[i].isReached = true;
            edge.push_back(i);
        }
    }
    return holdings;
}

/// One that was still being built, or that only lasts for a while, is lost.
void takeDown(Realm& realm, const LandBuilding& building) {
    const LandBuilding lost = building;
    if (!lost.isUnderConstruction() && !lost.isResource()) {
        ++realm.of<Territory>(lost.aid).takenDown[lost.bid];
        logTakingDown(realm, objectOfBuilding(lost));
    }
    removeBuilding(realm, lost.id);
}

const MembershipListener leaveLand([](Realm& realm, const MembershipListener::Change& change) {
    if (findAlliance(realm, change.aid)) return;
    const std::vector<int64_t> left = realm.read<Territory>(change.aid).buildings;
    for (const int64_t id : left) removeBuilding(realm, id);
});
}  // namespace

void countMines(Realm& realm, int64_t aid) {
    std::map<int64_t, int64_t> mines;
    std::optional<TileArea> bounds;
    int64_t mapId = 0;
    for (const LandBuilding* building : landBuildingsOf(realm, aid)) {
        const Holding holding = holdingOf(*building);
        if (!holding.holdsLand) continue;
        bounds = bounds ? bounds->joined(holding.claim) : holding.claim;
        mapId = building->mapId;
    }
    if (bounds) {
        const AllianceLand land(realm, mapId, *bounds);
        for (const MapObject& object : objectsIn(realm, mapId, *bounds))
            if (object.type == gMapObjTypeDef::mapTypeMine && land.ownerOf(object.getTilePoint()) == aid)
                ++mines[allianceBuildingltCtrl::firstMineId + object.subType - 1];
    }
    if (mines == realm.read<Territory>(aid).mines) return;
    realm.of<Territory>(aid).mines = std::move(mines);
    paceMines(realm, aid);
}

void surveyLand(Realm& realm, int64_t aid) {
    std::vector<int64_t> lost;
    for (const Holding& holding : holdingsOf(realm, aid))
        if (!holding.isReached) lost.push_back(holding.building->id);
    for (const int64_t id : lost) takeDown(realm, existing(findLandBuilding(realm, id)));
    countMines(realm, aid);
}
