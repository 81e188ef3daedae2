// The land that the alliances hold when the realm is founded: a palace among their members, flags around it, an altar and a farm.
#include "state/alliance/rules/founders.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/land.h"
#include "state/alliance/territory/warehouse.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/kingdom/population.h"
#include "state/realm/existing.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"

using namespace gAllianceBuilding;
using allianceBuildingltCtrl::Cost;

namespace {
constexpr int membersForFlag = 5, mostFlags = 10;
constexpr int usualSearch = 8, longSearch = 20;  // tiles around the members' middle

/// The rich sites beside the palace's land come first, then all sides in turn, each a little beyond the land that the others hold.
void raiseFlags(Realm& realm, int64_t aid, Tile palace, int count, Dice& dice) {
    constexpr int reach = 8, apart = 4, farthestSite = 10;
    for (const MapObject& site : objectsIn(realm, homeKingdom, TileArea::square(palace, 3).grown(farthestSite))) {
        const bool isBeyond = !TileArea::square(palace, 3).grown(reach - 2).contains(site.getTilePoint());
        const bool isWanted = count > 0 && site.type == gMapObjTypeDef::mapTypeMine && isBeyond;
        const auto tile = isWanted ? freeTileNear(realm, homeKingdom, site.getTilePoint(), 1, 2) : std::nullopt;
        if (tile && standBuilding(realm, aid, FLAG, homeKingdom, *tile)) --count;
    }
    for (int ring = 0; count > 0 && ring < 3; ++ring)
        for (const auto& [x, y] : {std::pair{1, 0}, {0, 1}, {-1, 0}, {0, -1}, {1, 1}, {-1, -1}, {1, -1}, {-1, 1}}) {
            const int away = reach + ring * apart;
            const Tile wanted{palace.x + 1 + x * away, palace.y + 1 + y * away};
            const auto tile = count > 0 ? freeTileNear(realm, homeKingdom, wanted, 1, 2) : std::nullopt;
            if (tile && standBuilding(realm, aid, FLAG, homeKingdom, *tile)) --count;
        }
    Territory& territory = realm.of<Territory>(aid);
    const int64_t flags = flagCountOf(realm, aid);
    for (const Uid member : membersOf(realm, aid))
        if (const int64_t built = dice.roll(0, flags)) territory.flagsBuilt[member] = built;
}

/// Where no rich site grew by itself, one lies beside the palace or a flag.
void layMine(Realm& realm, int64_t aid, Dice& dice) {
    constexpr int kinds = 4, mineSize = 2, aroundBuilding = 5;
    for (const LandBuilding* building : landBuildingsOf(realm, aid)) {
        if (!realm.read<Territory>(aid).mines.empty()) return;
        const auto tile = freeTileNear(realm, homeKingdom, building->tile, mineSize, aroundBuilding);
        if (!tile || AllianceLand(realm, homeKingdom, {*tile, *tile}).ownerOf(*tile) != aid) continue;
        putObject(realm, newMapObject(gMapObjTypeDef::mapTypeMine, int(dice.roll(1, kinds))), homeKingdom, *tile);
        countMines(realm, aid);
    }
}

/// The leader has paid for them one after the other, a few hours apart.
void bookBuildings(Realm& realm, int64_t aid, Uid leader, Dice& dice) {
    constexpr int64_t mostApart = 5 * span::hour;
    const LandBuildings buildings = landBuildingsOf(realm, aid);
    int64_t time = realm.founded() - std::ssize(buildings) * mostApart, flags = 0;
    for (const LandBuilding* building : buildings) {
        time += dice.roll(span::hour, mostApart);
        Cost cost = allianceBuildingltCtrl::getBuildingCostConfig(building->bid, building->isFlag() ? ++flags : 1).value_or(Cost());
        if (const auto* resource = allianceBuildingltCtrl::findResource(building->bid)) cost.costBonus = resource->costBonus;
        noteSpending(realm, aid, time, leader, building->bid, cost);
    }
}

void foundTerritory(Realm& realm, int64_t aid) {
    const AllianceRecord& alliance = existing(allianceAtFounding(realm, aid));
    const int members = int(alliance.members.size());
    Dice dice(realm.seed(), "territory", aid);
    auto palace = freeTileNear(realm, homeKingdom, alliance.middle, 3, usualSearch);
    if (!palace) palace = freeTileNear(realm, homeKingdom, alliance.middle, 3, longSearch);  // in the thick of the cities
    if (!palace || !standBuilding(realm, aid, PALACE, homeKingdom, *palace)) return;
    raiseFlags(realm, aid, *palace, std::min(mostFlags, members / membersForFlag + 1), dice);
    if (const auto tile = freeTileNear(realm, homeKingdom, *palace, 2, 6))
        standBuilding(realm, aid, firstAllianceResourceBid, homeKingdom, *tile);
    if (const auto tile = freeTileNear(realm, homeKingdom, *palace, 2, usualSearch)) standBuilding(realm, aid, ALTAR, homeKingdom, *tile);
    countMines(realm, aid);
    layMine(realm, aid, dice);
    bookBuildings(realm, aid, alliance.leader(), dice);
}

const AtLogin foundTerritories("territories", [](Realm& realm) {
    for (const AllianceRecord& alliance : populationOf(realm).alliances) {
        if (alliance.kid != homeKingdom || realm.read<Territory>(alliance.aid).isFounded) continue;
        if (!findAlliance(realm, alliance.aid)) continue;  // after a year that reads much, so it is asked last
        foundTerritory(realm, alliance.aid);
        realm.of<Territory>(alliance.aid).isFounded = true;
    }
});

/// Where a new account's city is to stand, somebody may have built before it came.
const AtLogin settleBesideBuildings("settleBesideBuildings", [](Realm& realm) {
    const MapObject city = cityObjectOf(realm, realm.uid());
    if (!savedObjectsIn(realm, city.mapId, city.area()).empty()) moveCityNear(realm, realm.uid(), city.mapId, city.getTilePoint());
});
}  // namespace
