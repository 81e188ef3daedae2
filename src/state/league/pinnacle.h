#pragma once
#include "state/league/legions.h"

// The pinnacle season: 64 legions in eight areas. All begin in group A of theirs; who loses there goes on in B, who loses in B is out (C).
// The last of A and of B of each area, sixteen in all, draw their places in a bracket of four rounds.

/// By the season's number.
struct PinnacleSeason {
    static constexpr std::string_view name = "pinnacleSeason";
    /// A legion as it was when the season ended, whatever became of it.
    struct Portrait {
        std::string title, abbr, king;  // king: the leader of its alliance
        int64_t kid = 0, flag = 0;
        std::map<Uid, int64_t> members;  // with their power
        KEPT(title, abbr, king, kid, flag, members)
        int64_t power() const;
    };

    int64_t begins = 0;
    std::vector<int64_t> entrants;   // admitted
    std::vector<int64_t> finalists;  // to the bracket
    BracketResult results;
    std::map<int64_t, Portrait> portraits;  // of the entrants, once it has ended
    KEPT(begins, entrants, finalists, results, portraits)
};
inline constexpr size_t pinnacleEntrants = 64;
int pinnacleSeasonNo(const Realm& realm);
/// 1 to 16 in the bracket: 1 the champion, 2, then 4, 8 and 16 for all who lost in one round. 0: it wasn't in it.
int pinnaclePlaceOf(const PinnacleSeason& season, int64_t legion);
PinnacleSeason::Portrait portraitOf(const Realm& realm, int64_t legion);

/// The group in which it fights, or the last of its stages.
int pinnacleGroupOf(const LegionRecord& legion);
void takePinnacleStep(Realm& realm, int state, int64_t at);
/// Hears of any battle while the season runs: it gives points to those who are not in it too.
void notePinnacleResult(Realm& realm, int64_t winner, int64_t loser);

/// It can still be signed up for the season that comes.
bool mayEnterPinnacle(const Realm& realm, int64_t legion);
ErrCode enterPinnacle(Realm& realm, Uid officer, int64_t legion);
ErrCode drawArea(Realm& realm, Uid officer, int64_t legion);
ErrCode drawBracketPlace(Realm& realm, Uid officer, int64_t legion);
