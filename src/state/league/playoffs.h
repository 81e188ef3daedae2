#pragma once
#include "state/league/legions.h"

// The playoffs: 32 alliances in four groups, three rounds within each, then semi-finals, the final and a match for the third place. They
// are held beside the regular season.

/// By their number.
struct Playoffs {
    static constexpr std::string_view name = "playoffs";
    static constexpr int rounds = 5;

    std::vector<int64_t> entrants;               // aids in the order of the bracket, eight for each group
    std::vector<std::set<int64_t>> promoted;     // who won the first, second... round so far; of the last one also who came third
    std::map<int64_t, std::vector<int>> wishes;  // times for the next match
    std::map<int64_t, Legion::Span> battles;     // of this round
    std::set<int64_t> beaten;                    // in those of them that are over
    std::vector<int64_t> places;                 // the first to the fourth; 0: not known yet
    int64_t finished = 0;
    std::set<Uid> gifted;
    std::map<int64_t, int> giftsSent;             // by aid
    std::map<int64_t, LeagueAlliance> portraits;  // of the entrants, as they were last known
    KEPT(entrants, promoted, wishes, battles, beaten, places, finished, gifted, giftsSent, portraits)
};
int playoffsNo(const Realm& realm);  // of the running or the last ones; 0: none yet
bool arePlayoffsOn(const Realm& realm);
int playoffsState(const Realm& realm);  // gPinnacleSeasonState
int64_t playoffsStateEnds(const Realm& realm);
int playoffsRound(const Realm& realm);                 // that signs up, fights or was the last; 0: none yet
int playoffsStateOf(const Realm& realm, int64_t aid);  // gPinnacleSeasonAllianceState
/// It lost within its group. Who loses a semi-final goes on.
bool isOutOfPlayoffs(const Realm& realm, int64_t aid);
/// An alliance that took part in them, also when it has been dissolved since.
std::optional<LeagueAlliance> entrantOf(const Realm& realm, const Playoffs& playoffs, int64_t aid);

/// Alliances that meet in that round, in the order of the bracket; none before the one ahead of it is over.
std::vector<std::array<int64_t, 2>> playoffPairs(const Realm& realm, int round);
std::vector<WatchedAlliance> playoffBattles(const Realm& realm);  // of this round, each by its first alliance

ErrCode signUpForPlayoffs(Realm& realm, Uid officer, const std::vector<int>& numbers);
bool isGiftTime(const Realm& realm);  // for a day after the final
ErrCode giveGifts(Realm& realm, Uid leader, const std::vector<Uid>& lords);
int finishedPlayoffs(const Realm& realm);  // the number of the last that are over; 0: none
/// Begins them with the best alliances, and the `guest` whatever it has earned.
void startPlayoffs(Realm& realm, int64_t guest = 0);
void endPlayoffsPhase(Realm& realm);  // now
void forgetPlayoffs(Realm& realm);    // all that were ever held
/// Some that were held before the realm was founded.
void recallPlayoffs(Realm& realm, int64_t finished);
