#pragma once
#include <map>
#include <optional>
#include <string>

#include "base/constants/atlantisWarDef.h"
#include "state/seasonalWar/season.h"

// Who has earned what in a season. Kingdoms, players, titles and the records of past seasons all follow from the same points.

struct WarScore {
    int64_t killPlayer = 0, killBoss = 0, occupy = 0;
    int64_t speedUps = 0;  // how often he sped a march up: no points, but a title
    KEPT(killPlayer, killBoss, occupy, speedUps)

    int64_t total() const { return killPlayer + killBoss + occupy; }
    int64_t of(int titleType) const;  // gAtlantisTitleType
    WarScore& operator+=(const WarScore& more);
};

inline constexpr int mostFighters = 25;  // of each kingdom, whom the realm plays

/// What one battle of six kingdoms brought.
struct SeasonalBattleResult {
    std::vector<int64_t> kids;             // by camps
    std::map<int64_t, WarScore> kingdoms;  // their camps' points
    std::map<Uid, WarScore> players;       // who took part
};
std::vector<int64_t> kingdomsByPlace(const SeasonalBattleResult& result);
/// Adds a battle to the season and pays what it is worth. Once for each kingdom and round; a second time nothing happens.
void settleSeasonalBattle(Realm& realm, const SeasonalBattleResult& result);
/// How a battle between them would go that nobody watches.
SeasonalBattleResult unseenBattle(const Realm& realm, int season, int round, const std::vector<int64_t>& kids);

struct SeasonScores {
    static constexpr std::string_view name = "seasonalWarScores";  // owned by the season's number
    std::map<int64_t, WarScore> kingdoms;
    std::map<int64_t, int> honours;  // of kingdoms: six for a battle won, one for the last place
    std::map<Uid, WarScore> players;
    std::map<int64_t, int> settled;        // the last round of each kingdom
    int64_t begins = 0, ends = 0;          // ends: 0 while it isn't over
    std::optional<std::string> champions;  // the alliance of its champion, as that was called when the season ended
    KEPT(kingdoms, honours, players, settled, begins, ends, champions)
    void found(const Realm& realm, int64_t season);  // what was fought before the realm began
};

// Best first; of equal ones the lower id. Whoever has no points has no place.
std::vector<int64_t> rankedKingdoms(const SeasonScores& scores);
std::vector<Uid> rankedPlayers(const Realm& realm, const SeasonScores& scores, int titleType = 0, int64_t ofKingdom = 0);
int placeIn(const std::vector<int64_t>& ranked, int64_t who);  // 0: none

const SeasonScores& lastSettledSeason(const Realm& realm);  // the last one that is over

/// Who won it.
struct SeasonChampion {
    int64_t kid = 0;       // 0: there was none
    Uid best = 0;          // of its lords
    std::string alliance;  // to which he belonged then
};
SeasonChampion championOf(const Realm& realm, const SeasonScores& scores);
inline SeasonChampion lastChampion(const Realm& realm) { return championOf(realm, lastSettledSeason(realm)); }

/// A page of twenty.
SeasonRanking seasonRankingOf(const Realm& realm, Uid viewer, const SeasonRankQuery& query);
/// Seasons that are over, the newest first.
std::vector<WarSeason> pastSeasons(const Realm& realm);
