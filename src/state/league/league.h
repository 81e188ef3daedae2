#pragma once
#include <functional>
#include <optional>
#include <vector>

#include "state/league/legions.h"

// The league's calendar: 15 weekly rounds of the regular season, then the pinnacle season, beside which those who are not in it go on
// with the rounds. 25 weeks later it begins anew.
// With the fifth round playoffs are announced, which are over long before the pinnacle season.

/// The whole kingdom's.
struct League {
    static constexpr std::string_view name = "league";
    int64_t begins = 0;       // when the running calendar began; 0: the league isn't founded
    int taken = 0;            // of its steps
    int pinnacleSeasons = 0;  // that were announced so far
    int64_t summedUp = 0;     // when the legions' powers were
    KEPT(begins, taken, pinnacleSeasons, summedUp)
};

/// What follows one after the other, side by side with the others.
enum class LeagueTrack { Open, Season, Regular, Leaders, Pinnacle, Battle };
enum class BattleStage { Prepare, Run, End };
struct LeagueStep {
    int64_t at = 0;  // s from the calendar's beginning
    LeagueTrack track{};
    int state = 0;   // of that track: gPyramidWarOpenState, gSeasonType, gRegularSeasonState..., a BattleStage
    int number = 0;  // the round, the battle's time, or of the pinnacle season the gPinnacleMatchType
};
const std::vector<LeagueStep>& leagueCalendar();

/// The last step of that track, and when the next one comes.
struct LeagueStanding {
    int state = 0, number = 0;
    int64_t ends = 0;
};
LeagueStanding leagueStanding(const Realm& realm, LeagueTrack track);
inline int leagueState(const Realm& realm, LeagueTrack track) { return leagueStanding(realm, track).state; }
/// When the rounds are over that run now: those of the regular season, or those beside the pinnacle season.
int64_t whenRoundsEnd(const Realm& realm);
/// Brings the calendar forward so that the next such step comes now, and all before it. False: there is none.
bool bringLeagueTo(Realm& realm, const std::function<bool(const LeagueStep& step)>& wanted);
int leagueRound(const Realm& realm);  // of the regular season, from 1
/// 130 legions of 110 alliances (founding.cpp).
void foundLegions(Realm& realm);
/// With the strongest members who may fight, named like the alliance. One that stands is left alone, unless nobody belongs to it.
void foundFirstLegion(Realm& realm, int64_t aid);
/// Simulated leaders take the players of their alliances into a legion, as they do each day.
void callUpPlayers(Realm& realm);

// --- Rounds (rounds.cpp). `at`: the time for which the step was set.

struct MatchHour {
    int64_t begins = 0, ends = 0;
};
MatchHour matchHour(const Realm& realm, int number);  // in the running round
std::map<int, int> signUpCounts(const Realm& realm);  // by the time's number
int mostLegionsAtATime();
/// The round takes choices, and it is one that chooses, or has.
bool takesPartInRound(const Realm& realm, int64_t legion);
/// It hasn't chosen its time yet.
bool maySignUp(const Realm& realm, int64_t legion);
/// He decides when it fights. Beside a pinnacle season only who fights for a legion outside it is led to the times.
bool choosesTime(const Realm& realm, Uid player, int64_t legion);
ErrCode signUpLegion(Realm& realm, Uid officer, int64_t legion, int number);
/// The round takes choices, and that time has room.
ErrCode checkSignUpTime(const Realm& realm, int number);
void enlistLegion(Realm& realm, int64_t legion, int number, int64_t at);
void withdrawLegion(Realm& realm, int64_t legion);

void beginRound(Realm& realm, int64_t at);
void letLeadersSignUp(Realm& realm, int64_t at);
void partKin(std::vector<int64_t>& pairs);  // of neighbours
void pairRound(Realm& realm, int64_t at);
/// They meet at the time that both have.
void pairLegions(Realm& realm, int64_t one, int64_t other);
void takeBattleStep(Realm& realm, BattleStage stage, int number, int64_t at);

/// A battle outside the rounds, for which both legions leave theirs as long as it lasts. It begins now; at its end: whether the first one
/// won.
void beginMatch(Realm& realm, int64_t one, int64_t other);
bool endMatch(Realm& realm, int64_t one);
