#pragma once
#include "base/constants/mapDef.h"
#include "base/records/tile.h"
#include "state/realm/realm.h"

/// Where a lord fights now. It answers all of worldMapDefine; the map itself is that of his city (kingdom/cities.h).
struct MapMode {
    static constexpr std::string_view name = "mapMode";
    int ground = gPlayerBattleGround::CUR_KINGDOM;
    int camp = 0;         // his side
    bool inTeam = false;  // a team stands in for his alliance
    KEPT(ground, camp, inTeam)
};

/// When the last fight on that map ends, maybe a while before its war does; 0: no end is known.
int64_t endOfFightingOn(const Realm& realm, int64_t mapId);

/// Moves his city to a war's map, as near to a tile as there is room. mapErrors::noRoom when there is none.
ErrCode enterWarMap(Realm& realm, Uid lord, MapMode mode, int64_t mapId, Tile near);
/// With his marches, and all soldiers that he lost there.
void leaveWarMap(Realm& realm, Uid lord);
