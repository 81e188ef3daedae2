#pragma once
#include "base/settings.h"
#include "state/league/legions.h"

namespace Config {
inline constexpr Setting<bool> pyramidWar_pyramidWarStatus{"Game:pyramidWar:pyramidWarStatus~bool", engine::Scope::Account};
}  // namespace Config

// The battles as lords fight them: on a map of their own, for a camp. It opens when the first player enters; what the realm's own lords
// earn there without him follows from the strength of their legion and the time.

/// What a player hasn't seen yet of his last battle.
struct LeagueEnd {
    static constexpr std::string_view name = "leagueEnd";
    std::optional<LeagueResult> result;
    KEPT(result)
};

/// The legion of the red camp whose battle runs on that map; 0: none.
int64_t legionFightingOn(const Realm& realm, int64_t mapId);
/// The realm's own lords fight from its beginning to its end, also where no player sees them.
bool isInLeagueBattle(const Realm& realm, Uid lord);
/// His legion fights, and he hasn't come yet.
bool isMissedInBattle(const Realm& realm, Uid lord);
/// The share to which he came of the battles that his legion had.
double leagueJoinRate(const Realm& realm, Uid lord);

/// Places and some fighters of both sides stand on the map of its battle, for who enters or watches.
void openBattlefield(Realm& realm, int64_t legion);
ErrCode whyNotEnterLeagueBattle(const Realm& realm, Uid lord);
ErrCode enterLeagueBattle(Realm& realm, Uid lord);
ErrCode leaveLeagueBattle(Realm& realm, Uid lord);
/// When who has left one may come back.
int64_t returnToLeagueBattle(const Realm& realm, Uid lord);
int64_t endOfLeagueBattle(const Realm& realm, int64_t mapId);  // 0: none runs there

/// What whoever holds such a place earns; and how many beaten soldiers are worth one point.
int64_t pointsOfMinute(int place);
inline constexpr int64_t soldiersForPoint = 100;
/// Everybody's points so far, the best first; of one gAllianceWarCampType, or of both.
std::vector<FieldPoints> fieldPointsOf(const Realm& realm, int64_t redLegion, int camp = 0);
int64_t legionScoreOf(const Realm& realm, int64_t legion);
/// The battle ends in the same second as a minute: that one counts too.
void countLastMinute(Realm& realm, int64_t redLegion);
/// Sends everybody home, pays the players and tells them how it went.
void closeBattlefield(Realm& realm, int64_t redLegion, bool redWon);
