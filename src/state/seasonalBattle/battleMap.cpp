#include "state/seasonalBattle/battleMap.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "base/constants/buffDef.h"
#include "base/constants/mapDef.h"
#include "engine/store/table.h"
#include "state/worldMap/tileArea.h"

namespace {
const engine::Table<AtlantisBuild> buildTable("atlantiswar_map_build");
const engine::Table<AtlantisPlace> placeTable("atlantiswar_map_build_config");
}  // namespace

namespace atlantisMap {
const std::vector<AtlantisBuild>& builds() { return buildTable.rows(); }
const AtlantisBuild* findBuild(int64_t id) { return buildTable.find(id); }
const AtlantisPlace* findPlace(int64_t id) { return placeTable.find(id); }
Tile tileOf(const AtlantisBuild& build) { return mapSyncUtilClient::serverTOClientPos({build.x, build.y}); }

/// The first lies above the palace, the others follow clockwise.
Tile campTile(int camp) {
    constexpr double middle = 200, distance = 60;
    const double angle = (camp - 1) * std::numbers::pi / 3;
    return {int(std::lround(middle + distance * std::sin(angle))), int(std::lround(middle - distance * std::cos(angle)))};
}

const AtlantisBuild* bossOf(int camp, int bossType) {
    for (const AtlantisBuild& build : builds())
        if (build.mapType == gMapObjTypeDef::mapTypeAtlantisWarBoss && build.type == bossType && std::ranges::count(build.camp, camp))
            return &build;
    return nullptr;
}

const std::vector<int64_t>& effectsOf(int bossType) {
    using namespace gBuffEffect;
    static const std::vector<int64_t> none,
        ofDragon{TROOP_ATTACK_BOOST, MARCH_SPEED_BOOST, APPOINT_DAMAGE_BOOST, RUINS_WAR_LOCK_PLAYER_SPEED_QUEUE},
        ofCrab{TROOP_DEFENSE_BOOST, TROOP_HP_BOOST, APPOINT_CURE_SOLDIER_SPEED_BOOST, RUINS_WAR_LOCK_PLAYER_MOVE_CITY};
    return bossType == gBossType::atlantisWarWlyn ? ofDragon : bossType == gBossType::atlantisWarSd ? ofCrab : none;
}
}  // namespace atlantisMap
