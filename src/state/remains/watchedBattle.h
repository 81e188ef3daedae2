#pragma once
#include "base/constants/mapDef.h"
#include "state/remains/remainsRooms.h"

// The battle that a spectator watches, on its map: its lords march, rally and score there.

/// Who may watch, and what he does watch.
struct Spectator {
    static constexpr std::string_view name = "remainsSpectator";

    /// What a lord has done before the spectator's eyes.
    struct Deeds {
        int64_t points = 0, power = 0;  // of enemy troops who fell
        int cities = 0;                 // attacks on them that he won
        std::array<int, 2> bosses{};    // My, Zjssg
        int64_t rests = 0;              // until then his city can't move
        KEPT(points, power, cities, bosses, rests)
    };
    struct Boss {
        Uid killer = 0;
        int64_t returns = 0;
        KEPT(killer, returns)
    };

    bool isOne = false;
    int64_t mapId = 0, battle = 0;  // 0: none
    std::map<Uid, Deeds> deeds;
    std::map<int, Boss> bosses;  // by gBossType
    KEPT(isOne, mapId, battle, deeds, bosses)
};

namespace remainsMap {
inline constexpr Tile north{4, 4}, south{63, 63}, building{33, 33};
inline constexpr int64_t temple = 1;  // the class of the building
inline constexpr int northBoss = gBossType::ruinsWarMyBoss, southBoss = gBossType::ruinsWarZjssgBoss;
}  // namespace remainsMap

ErrCode watchRemains(Realm& realm, Uid lord, int64_t mapId);
/// He looks elsewhere: its lords go home.
ErrCode stopWatching(Realm& realm, Uid lord);
/// The battle is over, with or without what the season counts of it.
void endWatchedBattle(Realm& realm, Uid lord, bool isCounted);
/// Null when no battle is watched, or another one is fought on that map by now.
const Spectator* spectatorOf(const Realm& realm, const RemainsRoom& room);
/// What marches mean for whatever stands on that tile: a gQueueTargetStatusType.
int targetStatusAt(const Realm& realm, int64_t mapId, Tile tile);
