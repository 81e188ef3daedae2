#pragma once
#include <cstdint>

#include "base/constants/mapDef.h"
#include "base/records/ids.h"
#include "base/records/mapChanges.h"
#include "engine/store/kept.h"
#include "state/worldMap/tileArea.h"

/// Anything that stands on a map: a city, a field, a monster, a building, a place that is fought over.
struct MapObject {
    int64_t id = 0;  // given by the realm; it ends with the object, and what grows or moves there later has another
    int64_t mapId = 0;
    int x = 0, y = 0;  // its top tile, counted from 0
    int size = 1;      // tiles each way

    int type = 0;         // gMapObjTypeDef
    int subType = 0;      // the kind within it: a resource, a species, a gBossType, a gAllianceBuilding
    int64_t classId = 0;  // its row in a feature's own table: a place's id, a resource building's bid
    int64_t iid = 0;      // which one it is to that feature: a treasure map's copy, an alliance's mine
    int level = 0;
    int status = 0;      // of an alliance's building: gAllianceBuildingStatus
    int64_t amount = 0;  // what is left in a field
    int64_t takes = 0;   // s of work there; 0: as usual

    Uid holder = 0;     // a city's lord; else whose troops are there
    Uid onlyFor = 0;    // it serves this lord alone
    int64_t aid = 0;    // the alliance that owns it
    int camp = 0;       // the side that owns it in a war
    int64_t since = 0;  // when it was put there
    int64_t until = 0;  // when it vanishes; 0: never
    KEPT(id, mapId, x, y, size, type, subType, classId, iid, level, status, amount, takes, holder, onlyFor, aid, camp, since, until)

    Tile getTilePoint() const { return {x, y}; }
    TileArea area() const { return TileArea::square({x, y}, size); }
    bool isCity() const { return type == gMapObjTypeDef::mapObjTypePlayer; }
    bool operator==(const MapObject&) const = default;
};

/// Why the map refuses.
namespace mapErrors {
inline constexpr ErrCode tileNotAllowed = 91001, noRoom = 91002, movesNotInWar = 91003,
                         noWayBack = 91004;  // into a battle that ends too soon
}
