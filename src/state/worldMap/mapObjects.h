#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "state/realm/realm.h"
#include "state/worldMap/mapObject.h"

// What stands on the maps. Cities are the lords' (kingdom/cities.h); the king's castle and what grows wild follow from the seed; only what
// was put there, changed or used up is saved. No two objects share a tile. Every change posts MESSAGE_WORLD_MAP_OBJECTS_CHANGED.

// --- Looking

/// All that cover a tile of the area.
std::vector<MapObject> objectsIn(const Realm& realm, int64_t mapId, TileArea area);
/// Only those that were put there or changed, which is quicker.
std::vector<MapObject> savedObjectsIn(const Realm& realm, int64_t mapId, TileArea area);
std::optional<MapObject> objectAt(const Realm& realm, int64_t mapId, Tile tile);
/// Nothing when it has gone.
std::optional<MapObject> findObject(const Realm& realm, int64_t id);
MapObject cityObjectOf(const Realm& realm, Uid lord);

using ObjectTest = std::function<bool(const MapObject&)>;
std::optional<MapObject> nearestObject(const Realm& realm, int64_t mapId, Tile from, const ObjectTest& fits, int range = 64);

/// Open ground on which nothing stands.
bool isFree(const Realm& realm, int64_t mapId, Tile tile, int size = 1);
/// The nearest where a thing of that size can stand, with a tile's room around cities and buildings.
std::optional<Tile> freeTileNear(const Realm& realm, int64_t mapId, Tile near, int size = 1, int range = 15);

// --- Changing

/// Puts one (newMapObject in mapTables.h) on a tile, and gives it with its id. What grew wild there gives way, and the ground doesn't
/// matter: who cares asks isFree first. Nothing when the tile is off the map or something else stands there.
std::optional<MapObject> putObject(Realm& realm, MapObject object, int64_t mapId, Tile tile);
/// On a free tile at most `range` from the lord's city.
std::optional<MapObject> putObjectNear(Realm& realm, const MapObject& object, Uid lord, int range = 15);
/// Saves what was changed in one that stands, except for a city: its amount, holder, owner, status.
void updateObject(Realm& realm, const MapObject& object);
/// What grew wild grows again on another tile after a while.
void removeObject(Realm& realm, int64_t id);
/// Removes all that was put on a map: its war is over.
void clearMap(Realm& realm, int64_t mapId);

/// Moves a lord's city to the free tile nearest to `near`. False when there is none.
bool moveCityNear(Realm& realm, Uid lord, int64_t mapId, Tile near);
/// To some free tile of its map.
bool moveCityAnywhere(Realm& realm, Uid lord);
/// Back from another map to his tile at home.
void moveCityHome(Realm& realm, Uid lord);
