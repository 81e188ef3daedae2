#include "state/worldMap/terrain.h"

#include "base/constants/mapDef.h"
#include "base/constants/worldMapDef.h"
#include "state/worldMap/mapNoise.h"

using glm::vec2;
using mapSyncUtilClient::serverTOClientPos;

namespace {
constexpr float oasisSpacing = 7.5f, cragSpacing = 6;  // tiles
constexpr float waterLevel = 0.33f, grassLevel = 0.15f, rockLevel = 0.33f;
constexpr float tilesPerLevel = 7;
constexpr float shoreMargin = 0.5f;  // a tile counts as water when its middle is nearer to it than this
constexpr float beach = 1.3f;        // between the last tile and the sea
constexpr float plain = 5;           // around the black land: neither lakes nor crags

constexpr TileArea areaOf(const MapRect& rect) {
    return {serverTOClientPos({rect.ltX, rect.ltY}), serverTOClientPos({rect.rbX, rect.rbY})};
}
constexpr TileArea blackLand = areaOf(gBlackLandRect);

float depthIn(const TileArea& area, vec2 place) {
    return std::min(
        {place.x - float(area.first.x), place.y - float(area.first.y), float(area.last.x + 1) - place.x, float(area.last.y + 1) - place.y});
}
}  // namespace

MapTerrain::MapTerrain(int64_t mapId)
    : tiles_(areaOf(gMapCfg(kingdomClassOf(mapId)).rect)),
      seed_(mapNoise::hash(int(mapId), 0, 0)),
      isKingdom_(kingdomClassOf(mapId) == gKingdomClassType::normal) {}

MapTerrain::Depths MapTerrain::depthsAt(vec2 place) const {
    const float ragged = mapNoise::hills(place * 0.9f, seed_ + 30);
    const float black = isKingdom_ ? depthIn(blackLand, place) + 0.5f * ragged : -plain;
    const float dried = std::clamp(black / plain + 1, 0.f, 1.f);
    const float wet = mapNoise::country(place / oasisSpacing, seed_) - dried;
    const float stony = isKingdom_ ? mapNoise::country(place / cragSpacing, seed_ + 10) - dried : 0;
    const float sea = ragged - beach - depthIn(tiles_, place);
    const float lake = isKingdom_ ? (wet - waterLevel) * tilesPerLevel : -plain;
    const float grass = (wet - grassLevel) * tilesPerLevel;
    const float rock = isKingdom_ ? std::min((stony - rockLevel) * tilesPerLevel, -grass - 0.5f) : -plain;
    return {.water = std::max(lake, sea), .grass = grass, .rock = rock, .blackLand = black};
}

MapTerrain::Ground MapTerrain::groundOf(Tile tile) const {
    if (!tiles_.contains(tile)) return Ground::Water;
    if (isBlackLand(tile)) return Ground::BlackLand;
    const Depths depths = depthsAt({float(tile.x) + 0.5f, float(tile.y) + 0.5f});
    if (depths.water > -shoreMargin) return Ground::Water;
    if (depths.rock > 0) return Ground::Rock;
    return depths.grass > 0 ? Ground::Grass : Ground::Sand;
}

bool MapTerrain::isOpen(Tile tile, int size) const {
    bool open = true;
    TileArea::square(tile, size).forEach([&](Tile each) { open = open && groundOf(each) <= Ground::Grass; });
    return open;
}

bool MapTerrain::isBlackLand(Tile tile) const { return isKingdom_ && blackLand.contains(tile); }

int MapTerrain::zoneOf(Tile tile) {
    const auto zones = std::ranges::count_if(gMapResZone, [&](const MapRect& zone) { return areaOf(zone).contains(tile); });
    return std::max(1, int(zones));
}
