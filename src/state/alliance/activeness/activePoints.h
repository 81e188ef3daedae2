#pragma once
#include "base/records/allianceEvents.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/periods.h"

// What members and alliances have earned for their activeness by some time, and who has earned the most.

int64_t activePointsOfMember(const Realm& realm, Uid lord, Period period, int64_t time);
/// The same for the alliance that he joined then, also when he has just left it.
int64_t activePointsSince(const Realm& realm, Uid lord, int64_t joined, Period period, int64_t time);
/// What its members have earned for it, and what others have left behind.
int64_t activePointsOfAlliance(const Realm& realm, int64_t aid, Period period, int64_t time);
/// What a simulated member who has joined then has done for the alliance's level.
int64_t addedToLevel(const Realm& realm, const AllianceRecord& alliance, Uid lord, int64_t joined, int64_t time);
/// Until then a new member does nothing for it.
int64_t takesPartFrom(const Realm& realm, Uid lord);

struct ActiveScore {
    int64_t who = 0, points = 0;
};
/// Whoever has points, the most first.
using ActiveScores = std::vector<ActiveScore>;
ActiveScores scoresOfMembers(const Realm& realm, int64_t aid, Period period, int64_t time);
ActiveScores scoresOfAlliances(const Realm& realm, int64_t kid, Period period, int64_t time);
int placeIn(const ActiveScores& scores, int64_t who);  // 0: he has none

ActiveRanking rankActiveMembers(const Realm& realm, Uid lord, Period period);    // of his alliance
ActiveRanking rankActiveAlliances(const Realm& realm, Uid lord, Period period);  // of his kingdom
