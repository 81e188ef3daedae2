#pragma once
#include "state/league/legions.h"

// Who stands where: legions by what they earned and by their power, alliances as the earlier screens know them.

std::vector<int64_t> legionsByHonor(const Realm& realm);
/// Legions of a kingdom by their power, which is summed up anew every half an hour.
LegionRanking legionPowerRanking(Realm& realm, Uid lord);
/// Legions of all kingdoms; so many from that place on.
LegionRanking legionWorldRanking(Realm& realm, Uid lord, int first, int count);
int legionWorldPlaceOf(Realm& realm, Uid lord, int64_t legion);  // as he is told; 0: nobody belongs to it
int legionPlaceOf(const Realm& realm, int64_t legion);           // by honour; 0: it hasn't fought

/// The alliance as its first legion.
LeagueAlliance leagueAllianceOf(const Realm& realm, int64_t aid);
std::vector<int64_t> leagueAlliances(const Realm& realm);       // that have fought, in the order of their ranks
LegionOpponent opponentOf(const Realm& realm, int64_t legion);  // that it meets next
std::vector<LeagueBattle> battlesOf(const Realm& realm, int64_t legion);
