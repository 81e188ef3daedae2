#pragma once
#include <optional>
#include <vector>

#include "base/records/tile.h"
#include "state/realm/realm.h"

// Where the lords' cities stand. Members live around their alliance's middle, nobody in the black land, and no two cities touch.
// Tiles count from 0. A city covers gCitySize tiles each way, from its own tile upwards.

struct CityPlace {
    int64_t mapId = 0;  // a kingdom, or a war's map
    Tile tile;
    bool operator==(const CityPlace&) const = default;
};

CityPlace cityPlaceOf(const Realm& realm, Uid lord);
inline Tile tileOf(const Realm& realm, Uid lord) { return cityPlaceOf(realm, lord).tile; }
bool isAtHome(const Realm& realm, Uid lord);  // his city stands in his own kingdom, not on a battlefield
ErrCode checkAtHome(const Realm& realm, Uid lord);

Tile homeTileOf(const Realm& realm, Uid lord);  // in his own kingdom, also while the city is away
/// Lords whose city covers a tile between the two corners, both included.
std::vector<Uid> lordsIn(const Realm& realm, int64_t mapId, Tile from, Tile to);
std::optional<Uid> lordAt(const Realm& realm, int64_t mapId, Tile tile);
/// The others whose city is at most so many tiles from his, the nearest first.
std::vector<Uid> lordsNear(const Realm& realm, Uid lord, int tiles);
void nearestFirst(const Realm& realm, Tile from, std::vector<Uid>& lords);

/// Checks and posts nothing: the map knows what is free and who looks. On another map he keeps his tile at home, to return to.
void moveCity(Realm& realm, Uid lord, CityPlace to);
void returnCity(Realm& realm, Uid lord);
