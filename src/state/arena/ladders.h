#pragma once
#include <vector>

#include "state/kingdom/ranking.h"
#include "state/worldMap/marches/marchRecord.h"

// Who stands where in the arenas. Each section of each arena is a ladder of the lords whose castles suit it, filled up with robots. It
// begins in the order of their teams, so that one meets stronger ones the higher one climbs, and changes by fights alone.
// `arena` is a gArenaBattleType.

namespace arenaLadder {
/// The grading of the section in which his castle is, 0 while it is too small.
int sectionOf(const Realm& realm, Uid lord);
/// The player may look around there, whatever its phase: it isn't locked for his kingdom.
bool isUnlocked(const Realm& realm, int arena);
/// It takes challenges and gives ranks: the local arena always, the global one while it is OPEN.
bool isRunning(const Realm& realm, int arena);
/// s between the global arena's pause and its opening.
inline constexpr int64_t globalPrepares = span::hour;
/// Which opening of the arena runs: each begins with new ladders.
int seasonOf(const Realm& realm, int arena);

Leaderboard of(const Realm& realm, int arena, int section);
/// Peoples it, unless somebody stands on it.
Leaderboard prepared(Realm& realm, int arena, int section);
/// So many lords of a section try to overtake one who stands above them. The player is left alone.
void letLordsFight(Realm& realm, int arena, int section, int fights);

/// A robot's id is below 0.
inline bool isRobot(int64_t who) { return who < 0; }
struct Robot {
    int64_t number = 0;  // from 1: the lower, the stronger
    int64_t kid = 0, head = 1;
    int castle = 0;
    MarchTroops troops;
};
Robot robotOf(const Realm& realm, int64_t who);
/// What a simulated lord or a robot sends to the arena.
MarchTroops teamOf(const Realm& realm, int64_t who);
/// The same kinds, so many per mille of each.
MarchTroops scaled(MarchTroops troops, int64_t perMille);
}  // namespace arenaLadder
