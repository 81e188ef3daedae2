/*
 * Works out where a lord's city stands and which cities lie in an area. A MovedCity record decides
 * if there is one; otherwise the city stands on its first tile in the lord's kingdom, taken from
 * the seed or from the tiles set aside for players. Searches gather candidates generously and then
 * test their current places.
 */
#include "state/kingdom/cities.h"

#include "base/constants/errDef.h"
#include "base/constants/mapDef.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/population.h"

namespace {
/// Only a lord whose city was ever moved has one.
struct MovedCity {
    static constexpr std::string_view name = "movedCity";
    int64_t mapId = 0;
    Tile tile, homeTile;
    KEPT(mapId, tile.x, tile.y, homeTile.x, homeTile.y)
};

Tile firstTileOf(const Realm& realm, Uid lord) {
    const Population& population = populationOf(realm);
    if (const SeededLord* seeded = population.lord(lord)) return seeded->tile;
    // A player without a seeded city gets a tile by his position in the list of players. A lord
    // who is in neither gets a default tile.
    const std::vector<Uid> players = realm.players();
    const size_t place = std::ranges::find(players, lord) - players.begin();
    return place < players.size() ? population.playersTiles[place % population.playersTiles.size()] : Tile();
}

int squareOfDistance(Tile one, Tile other) { return (one.x - other.x) * (one.x - other.x) + (one.y - other.y) * (one.y - other.y); }
}  // namespace

CityPlace cityPlaceOf(const Realm& realm, Uid lord) {
    if (const MovedCity* moved = realm.find<MovedCity>(lord)) return {moved->mapId, moved->tile};
    return {kingdomOf(realm, lord), firstTileOf(realm, lord)};
}
bool isAtHome(const Realm& realm, Uid lord) { return cityPlaceOf(realm, lord).mapId == kingdomOf(realm, lord); }
ErrCode checkAtHome(const Realm& realm, Uid lord) { return isAtHome(realm, lord) ? gErrDef::Err_None : gErrDef::Err_NOT_IN_THIS_KINGDOM; }

std::vector<Uid> lordsIn(const Realm& realm, int64_t mapId, Tile from, Tile to) {
    const auto reachesIn = [&](Tile city) {
        // The city's far edge counts too: with a size of 2, a city at x 9 covers 9 and 10, so it
        // reaches into an area that starts at 10.
        return from.x < city.x + gCitySize && city.x <= to.x && from.y < city.y + gCitySize && city.y <= to.y;
    };
    std::vector<Uid> lords = realm.owners<MovedCity>();
    for (const Uid player : realm.players()) lords.push_back(player);
    // The strip begins a city's width less one further left, for cities that start outside and
    // still reach in.
    for (const auto& city : populationOf(realm).citiesBetween(mapId, from.x - gCitySize + 1, to.x))
        if (reachesIn(city.tile)) lords.push_back(city.lord);
    // Sorting brings duplicates together, which unique needs, and leaves the result ordered by id.
    std::ranges::sort(lords);
    lords.erase(std::ranges::unique(lords).begin(), lords.end());
    // Candidates may stand elsewhere: moved cities and players were added unseen, and a seeded
    // city may have left its first tile.
    std::erase_if(lords, [&](Uid lord) {
        const CityPlace place = cityPlaceOf(realm, lord);
        return place.mapId != mapId || !reachesIn(place.tile);
    });
    return lords;
}

std::optional<Uid> lordAt(const Realm& realm, int64_t mapId, Tile tile) {
    const std::vector<Uid> lords = lordsIn(realm, mapId, tile, tile);
    return lords.empty() ? std::nullopt : std::optional(lords.front());
}

std::vector<Uid> lordsNear(const Realm& realm, Uid lord, int tiles) {
    const CityPlace own = cityPlaceOf(realm, lord);
    std::vector<Uid> lords = lordsIn(realm, own.mapId, {own.tile.x - tiles, own.tile.y - tiles}, {own.tile.x + tiles, own.tile.y + tiles});
    // Cuts the square down to a circle: within 5 tiles, a city 3 and 4 away stays (25 of 25), one
    // 4 and 4 away goes (32).
    std::erase_if(lords, [&](Uid other) { return other == lord || squareOfDistance(own.tile, tileOf(realm, other)) > tiles * tiles; });
    nearestFirst(realm, own.tile, lords);
    return lords;
}

void nearestFirst(const Realm& realm, Tile from, std::vector<Uid>& lords) {
    std::vector<std::pair<int, Uid>> byDistance;
    for (const Uid lord : lords) byDistance.emplace_back(squareOfDistance(from, tileOf(realm, lord)), lord);
    // Stable, so that cities equally far away keep the order they came in.
    std::ranges::stable_sort(byDistance, {}, &std::pair<int, Uid>::first);
    std::ranges::transform(byDistance, lords.begin(), &std::pair<int, Uid>::second);
}

Tile homeTileOf(const Realm& realm, Uid lord) {
    const MovedCity* moved = realm.find<MovedCity>(lord);
    return moved ? moved->homeTile : firstTileOf(realm, lord);
}

void moveCity(Realm& realm, Uid lord, CityPlace to) {
    // A move within his own kingdom also moves his home; on another map the old home tile is kept
    // for returnCity.
    const Tile homeTile = to.mapId == kingdomOf(realm, lord) ? to.tile : homeTileOf(realm, lord);
    realm.of<MovedCity>(lord) = {to.mapId, to.tile, homeTile};
}

void returnCity(Realm& realm, Uid lord) {
    const Tile homeTile = homeTileOf(realm, lord);
    // Back on his first tile he needs no record. Otherwise it has to stay, as nothing else holds
    // his home tile.
    if (homeTile == firstTileOf(realm, lord)) realm.drop<MovedCity>(lord);
    else moveCity(realm, lord, {kingdomOf(realm, lord), homeTile});
}
