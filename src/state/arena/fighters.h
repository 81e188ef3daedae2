#pragma once
#include <set>
#include <string_view>
#include <vector>

#include "base/constants/arenaDef.h"
#include "base/records/arena.h"
#include "state/battle/battle.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/periods.h"

// What a player has in the arenas, and what he may do there. `arena` is a gArenaBattleType.

/// The timetable's id of the global arena's phases. No card and no screen asks for it.
inline constexpr int64_t globalArenaPhases = 9009611;
inline constexpr const char* globalArenaLock = "locked";  // its parameter: the player's kingdom takes no part

namespace gDeed {
inline constexpr Deed ARENA_FIGHT{"arenaFight"};  // a gArenaBattleType: challenges, won or lost
}

struct ArenaFighter {
    static constexpr std::string_view name = "arenaFighter";

    struct Today {
        int fought = 0, bought = 0, blessings = 0;
        KEPT(fought, bought, blessings)
    };
    struct Place {
        int season = 0, section = 0;  // of the ladder that he joined; section 0: none
        std::vector<TroopCount> troops;
        HeroList heroes;
        ArmsInfo arms;
        Renewed<Today, Period::Day> today;
        std::vector<ArenaInfo::Buff> blessings;
        std::vector<ArenaInfo::PendingReward> rewards;
        std::vector<int64_t> opponents;  // who are offered to him
        std::vector<int64_t> fights;     // rows of ArenaFight, the newest first
        std::set<int> news, seen;        // gArenaTipEnum; those that he has looked at from outside
        KEPT(season, section, troops, heroes, arms, today, blessings, rewards, opponents, fights, news, seen)
    };
    Place local, global;
    Place& in(int arena) { return arena == gArenaBattleType::ARENA_LOCAL ? local : global; }
    const Place& in(int arena) const { return arena == gArenaBattleType::ARENA_LOCAL ? local : global; }
    KEPT(local, global)
};

/// A fight of the player's, with the teams as they were.
struct ArenaFight {
    static constexpr std::string_view name = "arenaFight";
    int oldRank = 0, newRank = 0;
    bool hasAttacked = false;
    FightReport report;
    KEPT(oldRank, newRank, hasAttacked, report)
};

namespace arenaRules {
// --- Asking

int rankOf(const Realm& realm, Uid lord, int arena);  // 0: none
int challengesLeft(const Realm& realm, Uid lord, int arena);
/// His defence, as far as he still owns its soldiers.
battle::Troops defenceOf(const Realm& realm, Uid lord, int arena);
/// Soldiers whom he may send: his whole army, wherever it is, the wounded too.
battle::Troops ownTroopsOf(const Realm& realm, Uid lord);
std::vector<int64_t> favouredTypes(const Realm& realm, int arena);  // gSoldierType, others each week
/// Anybody who stands on a ladder, with his team if wanted.
ArenaPlayer playerOn(const Realm& realm, int arena, int rank, int64_t who, bool withTeam = true);
std::vector<ArenaPlayer> opponentsOf(const Realm& realm, Uid lord, int arena);
std::optional<ArenaPlayer> leaderOf(const Realm& realm, int arena, int section);
/// The troops with all that counts in the arena: of players their blessings too.
battle::Force forceOf(const Realm& realm, int arena, int64_t who, battle::Troops troops, const HeroList& heroes, const ArmsInfo& arms);

// --- Acting

/// The first time he joins the ladder of his section, at its end.
ErrCode enter(Realm& realm, Uid lord, int arena);
void offerOpponents(Realm& realm, Uid lord, int arena);
ErrCode setDefence(Realm& realm, Uid lord, int arena, const std::vector<TroopCount>& troops, const HeroList& heroes, const ArmsInfo& arms);
ErrCode buyChallenge(Realm& realm, Uid lord, int arena);
ErrCode drawBlessings(Realm& realm, Uid lord, int arena);
/// The answer says how it went. Err_ARENA_...: he can't fight that opponent now; the arena's screen words it.
ErrCode challenge(Realm& realm, Uid lord, const ArenaChallenge& wish, MESSAGE_SERVER_ARENA_RESULTBACK& answer);
/// A lord from below, or else from above, attacks him. `force`: of the attacker's team, in per mille of the defence; by chance without one.
void attackPlayer(Realm& realm, Uid lord, int arena, std::optional<int64_t> force = {});
inline constexpr int64_t rewardHour = 21;  // UTC, each day, at which the ranks earn something
void earnReward(Realm& realm, Uid lord, int arena);
/// What was paid; nothing without a reward.
std::vector<ItemStack> claimRewards(Realm& realm, Uid lord, int arena);
/// Of an arena that closes, where nobody can claim any more.
void payUnclaimed(Realm& realm, int arena);
std::optional<int64_t> nextRewardTime(const Realm& realm, int arena);  // none while it gives no ranks
void tellNews(Realm& realm, Uid lord, int arena, int news);
/// He meets others, and hears of it.
void renewStanding(Realm& realm, Uid lord, int arena);
/// Sends him his record, opponents and leader: once for all that happens together.
void tellStanding(Realm& realm, Uid lord, int arena);
}  // namespace arenaRules
