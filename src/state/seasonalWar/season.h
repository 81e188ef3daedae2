#pragma once
#include <vector>

#include "base/constants/atlantisWarDef.h"
#include "base/records/seasonalWar.h"
#include "state/realm/realm.h"

// The seasonal war's calendar. A season has three weekly rounds: preparation, pairing, a day for the teams, the battle of two hours. After
// it the season is settled, and the activity closes for the rest of its four weeks. Twelve kingdoms meet six to a battle.

inline constexpr int seasonRounds = 3, campCount = 6;
inline constexpr int64_t seasonalBattleLasts = 7200;  // s

struct SeasonStanding {
    int season = 1, round = 1;
    int state = ATLANTIS_WAR_STATE::NONE;
    int64_t stateBegins = 0, stateEnds = 0, activityEnds = 0;  // 0 while it is closed
    int64_t battleBegins = 0;                                  // of this round; in the end, of the last one
};
SeasonStanding seasonStanding(const Realm& realm);
inline int seasonState(const Realm& realm) { return seasonStanding(realm).state; }
bool isTestSeason(const Realm& realm);

/// The kingdoms that meet in the running round, camp 1 first. Before the pairing those of the last one.
std::vector<int64_t> kingdomsOfRound(const Realm& realm, int64_t kid);
Kingdom kingdomRecordOf(const Realm& realm, int64_t kid);

/// Hears each new state of the season, in the order of their times: const SeasonListener battles([](Realm&, auto& now) {...});
/// The one with the earlier turn comes first of two that hear the same.
struct SeasonListener {
    enum class Turn { Battle, Season };
    SeasonListener(Turn turn, void (*hear)(Realm& realm, const SeasonStanding& now));
};
