#include "state/worldMap/wilderness.h"

#include <array>

#include "state/worldMap/mapNoise.h"
#include "state/worldMap/mapTables.h"

using namespace gMapObjTypeDef;

namespace wilderness {
namespace {
constexpr int blockSide = 3, plotsInBlock = blockSide * blockSide;
constexpr int fieldsInBlock = 5, monstersInBlock = 3;
constexpr float ruinsShare = 0.22f, bossShare = 0.12f, mineShare = 0.55f;  // of the blocks
constexpr std::array bossTypes{gBossType::boss, gBossType::baboonBoss, gBossType::mirajBoss};
constexpr int mineKinds = 4;
constexpr int monsterLevelsAtRim = 12, monsterLevelsPerZone = 4;

enum Draw : uint32_t { Shuffle = 100, Rare = 200, Level = 300, Spot = 400 };

/// From 0 to 8, each once in a block.
int roleOf(Tile plot, uint32_t seed) {
    const Tile corner{plot.x / blockSide * blockSide, plot.y / blockSide * blockSide};
    const auto lot = [&](Tile of) { return std::tuple(mapNoise::hash(of.x, of.y, seed + Shuffle), of.x, of.y); };
    const auto own = lot(plot);
    int role = 0;
    TileArea::square(corner, blockSide).forEach([&](Tile other) { role += lot(other) < own; });
    return role;
}

std::optional<MapObject> kindOfGrowth(Tile plot, uint32_t seed, int generation) {
    const int role = roleOf(plot, seed), zone = MapTerrain::zoneOf({plot.x * plotSide + 1, plot.y * plotSide + 1});
    const float luck = mapNoise::share(plot.x, plot.y, mapNoise::hash(generation, Level, seed));
    if (role < fieldsInBlock) return newMapObject(mapObjTypeResource, role + 1, std::max(1, zone - int(luck * luck * 3)));
    if (role < fieldsInBlock + monstersInBlock) {  // weak ones live everywhere
        const int levels = monsterLevelsAtRim + monsterLevelsPerZone * (zone - 1);
        return newMapObject(mapObjTypeNpc, 0, 1 + int(luck * luck * float(levels)));
    }
    const float rare = mapNoise::share(plot.x, plot.y, seed + Rare);
    if (rare < ruinsShare) return newMapObject(mapObjTypeRelics, 0, zone);
    if (rare < ruinsShare + bossShare) return newMapObject(mapObjTypeBoss, bossTypes[size_t(luck * bossTypes.size())]);
    if (rare < ruinsShare + bossShare + mineShare) return newMapObject(mapTypeMine, 1 + int(luck * mineKinds));
    return {};
}
static_assert(fieldsInBlock + monstersInBlock + 1 == plotsInBlock);
}  // namespace

std::optional<MapObject> growthOf(const MapTerrain& terrain, uint32_t seed, Tile plot, int generation) {
    std::optional<MapObject> growth = kindOfGrowth(plot, seed, generation);
    if (!growth) return {};
    const int across = plotSide - growth->size + 1, spots = across * across;
    const int first = int(mapNoise::hash(plot.x, plot.y, seed + Spot) % uint32_t(spots));
    constexpr int stride = 5;  // meets every one of 4 or 9 spots
    for (int tried = 0; tried < spots; ++tried) {
        const int spot = (first + (generation % spots * (spots - 1) + tried) * stride) % spots;
        const Tile tile{plot.x * plotSide + spot % across, plot.y * plotSide + spot / across};
        if (!terrain.isOpen(tile, growth->size)) continue;
        growth->x = tile.x, growth->y = tile.y;
        return growth;
    }
    return {};
}
}  // namespace wilderness
