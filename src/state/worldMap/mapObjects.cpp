#include "state/worldMap/mapObjects.h"

#include <map>

#include "base/constants/mapDef.h"
#include "base/constants/worldMapDef.h"
#include "engine/store/table.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/wars/nebulaActivityCtrl.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/wilderness.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
constexpr int largestSize = 4;
constexpr int64_t coordinates = 2048;  // more than any map has each way

/// An id tells where its object stands, so no index is needed. Its serial number tells apart those that stand there one after the other.
struct ObjectId {
    enum Origin { Wild, Put, City, Place, origins };
    static constexpr int64_t serials = 1024;

    int64_t mapId;
    Tile tile;
    Origin origin;

    static int64_t of(const MapObject& object, Origin origin, int64_t serial) {
        return (((object.mapId * coordinates + object.x) * coordinates + object.y) * origins + origin) * serials + serial % serials;
    }
    explicit ObjectId(int64_t id) : origin(Origin(id / serials % origins)) {
        const int64_t place = id / serials / origins;
        mapId = place / coordinates / coordinates;
        tile = {int(place / coordinates % coordinates), int(place % coordinates)};
    }
};

/// What has changed in one square of a map.
struct MapSector {
    static constexpr std::string_view name = "mapSector";
    static constexpr int side = 6 * wilderness::plotSide;

    struct Regrowth {
        int generation = 0;
        int64_t at = 0;
        KEPT(generation, at)
    };
    std::map<int64_t, MapObject> objects;  // by id
    std::map<int64_t, Regrowth> plots;     // by keyOf(plot)
    int64_t serial = 0;
    KEPT(objects, plots, serial)

    static int64_t keyOf(Tile square) { return square.x * coordinates + square.y; }
    static Tile squareOf(Tile tile) { return {tile.x / side, tile.y / side}; }
    static int64_t ownerOf(int64_t mapId, Tile square) { return mapId * coordinates * coordinates + keyOf(square); }
    static int64_t ownerAt(int64_t mapId, Tile tile) { return ownerOf(mapId, squareOf(tile)); }
};

bool hasVanished(const Realm& realm, const MapObject& object) { return object.until && object.until <= realm.now(); }
bool isWild(const MapObject& object) { return ObjectId(object.id).origin == ObjectId::Wild; }
bool anyCovers(std::span<const MapObject> objects, const TileArea& area) {
    return std::ranges::any_of(objects, [&](const MapObject& object) { return object.area().overlaps(area); });
}
void keepWithin(std::vector<MapObject>& objects, const TileArea& area) {
    std::erase_if(objects, [&](const MapObject& object) { return !object.area().overlaps(area); });
}

void addPlaces(std::vector<MapObject>& objects, const Realm& realm, int64_t mapId, const TileArea& area) {
    const TileArea near = area.grown(largestSize);
    const auto add = [&](MapObject place, Tile tile) {
        place.mapId = mapId, place.x = tile.x, place.y = tile.y;
        place.id = ObjectId::of(place, ObjectId::Place, 0);
        if (!anyCovers(objects, place.area())) objects.push_back(place);  // else it was changed, and is there already
    };
    for (const KingdomWarPlace& setting : gPlaceSetting()) {
        if (!near.contains(Tile{setting.x, setting.y})) continue;
        MapObject place = newMapObject(setting.objType);
        place.classId = setting.id;
        add(place, {setting.x, setting.y});
    }
    if (near.contains(nebulaTowerTile))
        add(newMapObject(gMapObjTypeDef::nebulaWarBuilding, gWorldTypeServerDef::subTypeNebulaWarTower, nebulaTowerLevel(realm)),
            nebulaTowerTile);
}

/// In the home kingdom. Its lords look at the same land again and again, so the last look at each plot is remembered.
const std::optional<MapObject>& growthOf(const MapTerrain& terrain, uint32_t seed, Tile plot, int generation) {
    using Look = std::tuple<uint32_t, Tile, int, int>;
    constexpr int side = 64;  // plots; land of that size fits without a clash
    static std::vector<std::pair<std::optional<Look>, std::optional<MapObject>>> known(side * side);
    auto& [look, growth] = known[plot.x % side * side + plot.y % side];
    if (const Look wanted{seed, plot, generation, engine::tableGeneration()}; look != wanted) {
        look = wanted;
        growth = wilderness::growthOf(terrain, seed, plot, generation);
    }
    return growth;
}

/// Where nothing else stands.
void addWild(std::vector<MapObject>& objects, const Realm& realm, int64_t mapId, const TileArea& area) {
    const MapTerrain terrain(mapId);
    const size_t standing = objects.size();
    std::vector<int64_t> builtOn;  // plots
    for (const MapObject& object : objects)
        TileArea{wilderness::plotOf(object.area().first), wilderness::plotOf(object.area().last)}.forEach(
            [&](Tile plot) { builtOn.push_back(MapSector::keyOf(plot)); });
    std::ranges::sort(builtOn);
    TileArea{wilderness::plotOf(area.first), wilderness::plotOf(area.last)}.forEach([&](Tile plot) {
        const Tile corner{plot.x * wilderness::plotSide, plot.y * wilderness::plotSide};
        MapSector::Regrowth regrowth;
        if (const auto* sector = realm.find<MapSector>(MapSector::ownerAt(mapId, corner)))
            if (const auto used = sector->plots.find(MapSector::keyOf(plot)); used != sector->plots.end()) regrowth = used->second;
        if (regrowth.at > realm.now()) return;
        std::optional<MapObject> growth = growthOf(terrain, uint32_t(realm.seed()), plot, regrowth.generation);
        if (!growth ||
            (std::ranges::binary_search(builtOn, MapSector::keyOf(plot)) && anyCovers(std::span(objects).first(standing), growth->area())))
            return;
        growth->mapId = mapId;
        growth->id = ObjectId::of(*growth, ObjectId::Wild, regrowth.generation);
        objects.push_back(*growth);
    });
}

MapSector& changeSector(Realm& realm, const MapObject& around) {
    auto& sector = realm.of<MapSector>(MapSector::ownerAt(around.mapId, around.getTilePoint()));
    std::erase_if(sector.objects, [&](const auto& saved) { return hasVanished(realm, saved.second); });
    realm.post(MESSAGE_WORLD_MAP_OBJECTS_CHANGED{around.mapId});
    return sector;
}

void announceMove(Realm& realm, const MapObject& before) {
    const MapObject after = cityObjectOf(realm, before.holder);
    if (after.id != before.id) {
        fetchHome(realm, marchesOf(realm, before.holder));
        sendHomeFrom(realm, before.id);
    }
    if (before.holder == realm.uid() && before.mapId != after.mapId)
        realm.afterSaving([mapId = after.mapId] { worldMapDefine::currentMapKindomID = mapId; });
    for (const MapObject& city : {before, after}) realm.post(MESSAGE_WORLD_MAP_OBJECTS_CHANGED{city.mapId});
    realm.postTo(before.holder, MESSAGE_WORLD_MAP_CITY_MOVED{});
}
}  // namespace

// --- Looking

std::vector<MapObject> savedObjectsIn(const Realm& realm, int64_t mapId, TileArea area) {
    std::vector<MapObject> objects;
    const TileArea tiles = area.grown(largestSize).within(MapTerrain(mapId).tiles());
    TileArea{MapSector::squareOf(tiles.first), MapSector::squareOf(tiles.last)}.forEach([&](Tile square) {
        if (const auto* sector = realm.find<MapSector>(MapSector::ownerOf(mapId, square)))
            for (const auto& [id, object] : sector->objects)
                if (object.area().overlaps(area) && !hasVanished(realm, object)) objects.push_back(object);
    });
    return objects;
}

std::vector<MapObject> objectsIn(const Realm& realm, int64_t mapId, TileArea area) {
    const TileArea onMap = area.within(MapTerrain(mapId).tiles());
    if (!onMap.contains(onMap.first)) return {};
    const TileArea around = onMap.grown(wilderness::plotSide);  // what stands there may hide what would reach into the area
    std::vector<MapObject> objects = savedObjectsIn(realm, mapId, around);
    for (const Uid lord : lordsIn(realm, mapId, around.first, around.last)) objects.push_back(cityObjectOf(realm, lord));
    if (kingdomClassOf(mapId) == gKingdomClassType::normal) addPlaces(objects, realm, mapId, around);
    if (mapId == homeKingdom) addWild(objects, realm, mapId, onMap);
    keepWithin(objects, onMap);
    return objects;
}

std::optional<MapObject> objectAt(const Realm& realm, int64_t mapId, Tile tile) {
    const std::vector<MapObject> objects = objectsIn(realm, mapId, {tile, tile});
    return objects.empty() ? std::nullopt : std::optional(objects.front());
}

std::optional<MapObject> findObject(const Realm& realm, int64_t id) {
    const ObjectId where(id);
    const TileArea there{where.tile, where.tile};
    if (where.origin == ObjectId::City) {
        const auto lord = lordAt(realm, where.mapId, where.tile);
        const auto city = lord ? std::optional(cityObjectOf(realm, *lord)) : std::nullopt;
        return city && city->id == id ? city : std::nullopt;
    }
    for (const MapObject& object :
         where.origin == ObjectId::Put ? savedObjectsIn(realm, where.mapId, there) : objectsIn(realm, where.mapId, there))
        if (object.id == id) return object;
    return {};
}

MapObject cityObjectOf(const Realm& realm, Uid lord) {
    const auto [mapId, tile] = cityPlaceOf(realm, lord);
    MapObject city{.mapId = mapId, .x = tile.x, .y = tile.y, .size = gCitySize, .type = gMapObjTypeDef::mapObjTypePlayer};
    city.id = ObjectId::of(city, ObjectId::City, lord);
    city.level = castleLevelOf(realm, lord);
    city.holder = lord;
    city.aid = allianceIdOf(realm, lord);
    return city;
}

std::optional<MapObject> nearestObject(const Realm& realm, int64_t mapId, Tile from, const ObjectTest& fits, int range) {
    const auto away = [&](const MapObject& object) { return distanceBetween(from, object.getTilePoint()); };
    for (int reach = std::min(8, range);; reach = std::min(2 * reach, range)) {
        std::vector<MapObject> objects = objectsIn(realm, mapId, TileArea{from, from}.grown(reach));
        std::erase_if(objects, [&](const MapObject& object) { return away(object) > reach || !fits(object); });
        if (!objects.empty()) return *std::ranges::min_element(objects, {}, away);
        if (reach == range) return {};
    }
}

bool isFree(const Realm& realm, int64_t mapId, Tile tile, int size) {
    return MapTerrain(mapId).isOpen(tile, size) && objectsIn(realm, mapId, TileArea::square(tile, size)).empty();
}

static std::optional<Tile> freeTileWithin(const Realm& realm, int64_t mapId, Tile near, int size, int range) {
    const MapTerrain terrain(mapId);
    const TileArea searched = TileArea{near, near}.grown(range);
    const std::vector<MapObject> objects = objectsIn(realm, mapId, searched.grown(size + 1));
    const auto fits = [&](Tile tile) {
        const auto isInTheWay = [area = TileArea::square(tile, size)](const MapObject& other) {
            return other.area().grown(other.size > 1 ? 1 : 0).overlaps(area);
        };
        return std::ranges::none_of(objects, isInTheWay) && terrain.isOpen(tile, size);  // the ground takes longer to tell
    };
    std::optional<Tile> best;
    searched.forEach([&](Tile tile) {
        const double away = distanceBetween(near, tile);
        if ((best ? away < distanceBetween(near, *best) : away <= range) && fits(tile)) best = tile;
    });
    return best;
}

std::optional<Tile> freeTileNear(const Realm& realm, int64_t mapId, Tile near, int size, int range) {
    constexpr int firstLook = 4;  // nearly always enough; nothing beyond it is nearer
    for (int look = std::min(firstLook, range);; look = std::min(2 * look, range))
        if (const auto found = freeTileWithin(realm, mapId, near, size, look); found || look == range) return found;
}

// --- Changing

std::optional<MapObject> putObject(Realm& realm, MapObject object, int64_t mapId, Tile tile) {
    object.mapId = mapId, object.x = tile.x, object.y = tile.y, object.since = realm.now();
    if (object.size > largestSize || !MapTerrain(mapId).tiles().contains(object.area())) return {};
    const std::vector<MapObject> there = objectsIn(realm, mapId, object.area());
    if (!std::ranges::all_of(there, [](const MapObject& other) { return isWild(other) && !other.holder; })) return {};
    for (const MapObject& wild : there) removeObject(realm, wild.id);
    MapSector& sector = changeSector(realm, object);
    object.id = ObjectId::of(object, ObjectId::Put, sector.serial++);
    return sector.objects[object.id] = object;
}

std::optional<MapObject> putObjectNear(Realm& realm, const MapObject& object, Uid lord, int range) {
    const CityPlace city = cityPlaceOf(realm, lord);
    const auto tile = freeTileNear(realm, city.mapId, city.tile, object.size, range);
    return tile ? putObject(realm, object, city.mapId, *tile) : std::nullopt;
}

void updateObject(Realm& realm, const MapObject& object) {
    if (!object.isCity() && findObject(realm, object.id)) changeSector(realm, object).objects[object.id] = object;
}

void removeObject(Realm& realm, int64_t id) {
    const auto object = findObject(realm, id);
    if (!object || object->isCity()) return;
    MapSector& sector = changeSector(realm, *object);
    sector.objects.erase(id);
    if (isWild(*object)) {
        MapSector::Regrowth& plot = sector.plots[MapSector::keyOf(wilderness::plotOf(object->getTilePoint()))];
        plot = {plot.generation + 1, realm.now() + wilderness::regrowSeconds};
    }
    sendHomeFrom(realm, id);
}

void clearMap(Realm& realm, int64_t mapId) {
    fetchHome(realm, marchesThat(realm, [=](const MarchRecord& march) { return march.goal.mapId == mapId; }));
    for (const int64_t owner : realm.owners<MapSector>(MapSector::ownerOf(mapId, {}), MapSector::ownerOf(mapId + 1, {}) - 1))
        realm.drop<MapSector>(owner);
    realm.post(MESSAGE_WORLD_MAP_OBJECTS_CHANGED{mapId});
}

bool moveCityNear(Realm& realm, Uid lord, int64_t mapId, Tile near) {
    constexpr int range = 40;
    const auto tile = freeTileNear(realm, mapId, near, gCitySize, range);
    if (!tile) return false;
    const MapObject before = cityObjectOf(realm, lord);
    moveCity(realm, lord, {mapId, *tile});
    announceMove(realm, before);
    return true;
}

bool moveCityAnywhere(Realm& realm, Uid lord) {
    constexpr int tries = 20;
    const int64_t mapId = cityPlaceOf(realm, lord).mapId;
    const TileArea land = MapTerrain(mapId).tiles();
    for (int i = 0; i < tries; ++i) {
        const Tile tile{int(realm.roll(land.first.x, land.last.x)), int(realm.roll(land.first.y, land.last.y))};
        if (moveCityNear(realm, lord, mapId, tile)) return true;
    }
    return false;
}

void moveCityHome(Realm& realm, Uid lord) {
    const MapObject before = cityObjectOf(realm, lord);
    returnCity(realm, lord);
    const MapObject home = cityObjectOf(realm, lord);
    const bool isBuiltOver = objectsIn(realm, home.mapId, home.area()).size() > 1;
    if (const auto tile = isBuiltOver ? freeTileNear(realm, home.mapId, home.getTilePoint(), gCitySize) : std::nullopt)
        moveCity(realm, lord, {home.mapId, *tile});
    announceMove(realm, before);
}
