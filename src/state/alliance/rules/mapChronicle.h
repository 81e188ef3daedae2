#pragma once
#include "state/realm/realm.h"

struct MapObject;

// What happens on the map, as the log of the alliance concerned tells it. Of a war's map it tells nothing: its rows lead to the kingdom's.

/// What a building adds to the territory's score; one for resources counts for nothing.
std::optional<int64_t> scoreOfBuilding(int64_t bid);

/// The attacker has beaten a member, in his city or on the field where he gathered.
void logPlunder(Realm& realm, Uid attacker, const MapObject& cityOrField);
void logSiege(Realm& realm, Uid attacker, const MapObject& building, bool isRally, bool hasWon);
void logPlacing(Realm& realm, Uid officer, const MapObject& building);
void logDemolition(Realm& realm, Uid officer, const MapObject& building);  // by nobody: it has burnt down
/// It has lost its land; a resource building is used up.
void logTakingDown(Realm& realm, const MapObject& building);
/// ALLIANCE_BEAST_CALL, ALLIANCE_TRIAL_BEAST or ALLIANCE_KILL_BEAST, of a gALogType: who did it, and to which beast.
struct BeastLog {
    int tp = 0;
    Uid lord = 0;
    int64_t type = 0;
    int level = 1;
};
void logBeast(Realm& realm, const MapObject& altar, const BeastLog& what);
