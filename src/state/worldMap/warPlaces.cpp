#include "state/worldMap/warPlaces.h"

#include "base/lists.h"
#include "engine/store/table.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"

namespace {
struct WarPlace {
    std::string war, kind;
    int x = 0, y = 0, camp = 0;
    int64_t classId = 0;
    COLUMNS(war, kind, x, y, classId, camp)
};
const engine::Table<WarPlace> warPlaces("warPlaces");
}  // namespace

void furnishBattlefield(Realm& realm, std::string_view war, int64_t mapId) {
    for (const WarPlace& place : warPlaces.rows()) {
        const MapObjectKind* kind = place.war == war ? findMapObjectKind(place.kind) : nullptr;
        if (!kind) continue;
        MapObject building = newMapObject(kind->type, kind->subType);
        building.classId = place.classId, building.camp = place.camp;
        putObject(realm, building, mapId, {place.x, place.y});
    }
}

std::optional<Tile> heartOfBattlefield(std::string_view war) {
    const WarPlace* place = findIn(warPlaces.rows(), war, &WarPlace::war);
    return place ? std::optional(Tile{place->x, place->y}) : std::nullopt;
}
