// The officers whom the realm plays look after their alliance's land.
#include "state/alliance/rules/permissions.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/placing.h"
#include "state/kingdom/habits.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/mapTables.h"

using namespace gAllianceBuilding;

namespace {
/// A place around one of the alliance's buildings where that one may stand.
std::optional<Tile> placeOnLand(Realm& realm, int64_t aid, int64_t bid) {
    constexpr int tries = 40;
    const LandBuildings buildings = landBuildingsOf(realm, aid);
    MapObject wanted = newLandObject(aid, bid);
    for (int i = 0; i < tries && !buildings.empty(); ++i) {
        const MapObject beside = objectOfBuilding(*realm.dice().pick(buildings));
        const int reach = kindOf(beside).radioation + beside.size;
        wanted.mapId = beside.mapId;
        wanted.x = beside.x + int(realm.roll(-reach, reach)), wanted.y = beside.y + int(realm.roll(-reach, reach));
        if (mayBuild(realm, wanted)) return wanted.getTilePoint();
    }
    return {};
}

/// Each kind of building has officers who may place it.
bool build(Realm& realm, int64_t aid, int64_t bid) {
    const Uid officer = simulatedHolderOf(realm, aid, allianceBuildingltCtrl::permissionToBuild(bid));
    const auto place = officer ? placeOnLand(realm, aid, bid) : std::nullopt;
    return place &&
           !(bid >= firstAllianceResourceBid ? buildResource(realm, officer, bid, *place) : buildOnLand(realm, officer, bid, *place));
}

/// The next main building that the alliance lacks and can pay. A player who is an officer himself decides about those.
bool buildMainBuilding(Realm& realm, int64_t aid) {
    if (!checkPermission(realm, realm.uid(), gAPermission::SET_BUILDING)) return false;
    return std::ranges::any_of(allianceBuildingltCtrl::kinds(), [&](const allianceBuildingltCtrl::Kind& kind) {
        return kind.id != FLAG && !hasLandBuilding(realm, aid, kind.id) && build(realm, aid, kind.id);
    });
}

/// First what was taken down, then the best resource building. Now and then a main building, or a flag, for which they keep some points.
void extendLand(Realm& realm, Uid ally) {
    constexpr int64_t flagsKeptInHand = 5;
    constexpr int seldom = 4;
    const int64_t aid = allianceIdOf(realm, ally);
    if (!hasAnyPalace(realm, aid)) return;
    const auto waiting = realm.read<Territory>(aid).takenDown;
    for (const auto& [bid, count] : waiting)
        if (build(realm, aid, bid)) return;
    const auto& resources = allianceBuildingltCtrl::resources();
    for (auto best = resources.rbegin(); best != resources.rend(); ++best)
        if (build(realm, aid, best->id)) return;
    if (realm.roll(1, seldom) > 1 || buildMainBuilding(realm, aid)) return;
    const auto price = allianceBuildingltCtrl::getBuildingCostConfig(FLAG, flagCountOf(realm, aid) + 1);
    if (price && alliancePointsOf(realm, aid) > price->costBonus * flagsKeptInHand) build(realm, aid, FLAG);
}

const Habit extendingLand("extendLand", {.who = Circle::Allies, .every = std::chrono::minutes(90)}, extendLand);
}  // namespace
