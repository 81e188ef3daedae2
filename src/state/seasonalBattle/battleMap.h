#pragma once
#include <string>
#include <vector>

#include "base/records/tile.h"
#include "engine/store/columns.h"

// What stands on the seasonal war's battlefield, and where the six camps lie around it.

/// A row of atlantiswar_map_build.csv: a building, or a boss that rises there. Its tile counts from 1.
struct AtlantisBuild {
    int64_t id = 0;
    int x = 0, y = 0, size = 1;
    int mapType = 0;            // gMapObjTypeDef: mapTypeAtlantisWarBuilding or mapTypeAtlantisWarBoss
    int type = 0;               // gBossType: of a boss, and of the one that a battery hits
    std::vector<int64_t> camp;  // the two that fight the boss
    COLUMNS(id, x, y, size, mapType, type, camp)
};
/// A row of atlantiswar_map_build_config.csv: how a building is shown. Its name and description are keys of texts.
struct AtlantisPlace {
    int64_t id = 0;
    int subType = 0;  // gWorldTypeServerDef::subMapTypeAtlantisWar...
    std::string name, describe, picture, image;
    COLUMNS(id, subType, name, describe, picture, image)
};

namespace atlantisMap {
inline constexpr int64_t palace = 901;
const std::vector<AtlantisBuild>& builds();
const AtlantisBuild* findBuild(int64_t id);  // null: there is none
const AtlantisPlace* findPlace(int64_t id);
Tile tileOf(const AtlantisBuild& build);  // counted from 0
/// The middle of a camp.
Tile campTile(int camp);
/// Whom a camp fights in that kind of boss: its build; null for a camp that isn't there.
const AtlantisBuild* bossOf(int camp, int bossType);
/// A building where the camps of the war area earn points for a command post.
constexpr bool isFort(int64_t id) { return 902 <= id && id <= 904; }

/// gBuffEffects that a kind of boss gives: two boosts for each kill, two skills for the camp that won.
const std::vector<int64_t>& effectsOf(int bossType);
}  // namespace atlantisMap
