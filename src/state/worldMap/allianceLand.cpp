#include "state/worldMap/allianceLand.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/lists.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"

using namespace gMapObjTypeDef;

AllianceLand::AllianceLand(const Realm& realm, int64_t mapId, TileArea area) {
    const int farthest = std::ranges::max(mapObjectKinds(), {}, &MapObjectKind::radioation).radioation;
    std::vector<MapObject> buildings = savedObjectsIn(realm, mapId, area.grown(farthest + 1));
    std::ranges::sort(buildings, {}, [](const MapObject& building) { return std::pair(building.since, building.id); });
    for (const MapObject& building : buildings)
        if (const int reach = kindOf(building).radioation; building.aid && reach && !isUnderConstruction(building))
            claims_.push_back({building.aid, building.area().grown(reach)});
}

int64_t AllianceLand::ownerOf(Tile tile) const {
    const auto* claim = findIf(claims_, [&](const Claim& claim) { return claim.area.contains(tile); });
    return claim ? claim->aid : 0;
}

bool AllianceLand::isAtEdgeOf(int64_t aid, Tile tile) const {
    const int64_t owner = ownerOf(tile);
    if (!aid || (owner && owner != aid)) return false;
    const Tile neighbours[] = {{tile.x - 1, tile.y}, {tile.x + 1, tile.y}, {tile.x, tile.y - 1}, {tile.x, tile.y + 1}};
    return std::ranges::any_of(neighbours, [&](Tile next) { return ownerOf(next) == (owner ? 0 : aid); });
}

bool mayBuildOn(const Realm& realm, const MapObject& building, Tile tile) {
    using namespace gAllianceBuilding;
    if (!building.aid || !isFree(realm, building.mapId, tile)) return false;
    const AllianceLand land(realm, building.mapId, {tile, tile});
    const int64_t owner = land.ownerOf(tile);
    const int kind = building.type == mapObjTypeAllianceBuild ? building.subType : 0;
    if (kind == PALACE || kind == PRIMARY_PALACE) return !owner || owner == building.aid;
    return kind == FLAG ? land.isAtEdgeOf(building.aid, tile) : owner == building.aid;
}

bool mayBuild(const Realm& realm, const MapObject& building) {
    bool allowed = true;
    building.area().forEach([&](Tile tile) { allowed = allowed && mayBuildOn(realm, building, tile); });
    return allowed;
}

MapObject newAllianceBuilding(int64_t aid, int kind) {
    MapObject building = newMapObject(mapObjTypeAllianceBuild, kind);
    building.aid = aid, building.classId = kind, building.status = gAllianceBuildingStatus::BUILDING;
    return building;
}

MapObject newAllianceResource(int64_t aid, int64_t bid, int64_t iid) {
    MapObject building = newMapObject(mapObjTypeSuperResource, int(bid - firstAllianceResourceBid) + 1);
    building.aid = aid, building.classId = bid, building.iid = iid, building.status = gAllianceBuildingStatus::BUILD;
    return building;
}

bool isUnderConstruction(const MapObject& building) {
    return building.status == gAllianceBuildingStatus::BUILDING || building.status == gAllianceBuildingStatus::BUILD;
}

MapObject finishedBuilding(MapObject building) {
    constexpr int64_t fullMine = 10'000'000;
    const bool isMine = building.type == mapObjTypeSuperResource;
    building.status = isMine ? gAllianceBuildingStatus::COMPLETE : gAllianceBuildingStatus::PERFECT;
    if (isMine) building.amount = fullMine;
    return building;
}
