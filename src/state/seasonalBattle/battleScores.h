#pragma once
#include "base/records/seasonalWar.h"
#include "state/seasonalBattle/seasonalBattle.h"
#include "state/seasonalWar/standings.h"

// Who has earned what in the battle. Camps, titles and the season add up from the same lords. What the realm's own lords earn unseen
// follows from the battle's time; what anybody does on the map comes to it.

/// What a lord has done on the battlefield himself.
struct BattleDeeds {
    static constexpr std::string_view name = "seasonalBattleDeeds";
    int64_t battle = 0;             // when that began; in another one they count for nothing
    int64_t left = 0;               // when he went before its end
    int64_t soldiers = 0;           // who fell to him
    std::map<int, int64_t> damage;  // to bosses, by gBossType
    int64_t places = 0;             // points
    int64_t speedUps = 0;
    int64_t called = 0;  // when he last called his camp
    KEPT(battle, left, soldiers, damage, places, speedUps, called)
};
/// His deeds in the running battle, or the last one.
const BattleDeeds& battleDeedsOf(const Realm& realm, Uid lord);
BattleDeeds& changeBattleDeeds(Realm& realm, Uid lord);

struct BattleScore : WarScore {
    int64_t killDragon = 0, killCrab = 0;  // the two parts of killBoss
    BattleScore& operator+=(const BattleScore& more);
};
BattleScore battleScoreOf(const Realm& realm, Uid lord);
/// All who have come, by id; of one camp, or of all.
std::vector<Uid> fightersOf(const Realm& realm, int camp = 0);
BattleScore campScoreOf(const Realm& realm, int camp);
/// What the realm's own lords of a camp have earned unseen, until that second of the battle.
BattleScore unseenScoreOf(const Realm& realm, int camp, int64_t second);
/// One of them who fights for that camp, each time another.
Uid someFighterOf(Realm& realm, int camp);

inline constexpr int64_t damageForPoint = 200'000;
int64_t pointsForSoldiers(int64_t fallen);
void noteScored(Realm& realm, int camp, WarSource source);

// What screens show.

std::vector<PointRank> kingdomPoints(const Realm& realm);
/// Twenty from that row on, by a title's points or (0) by all.
PointRanking playerPoints(const Realm& realm, Uid viewer, const PointRankQuery& query);
BattleResult battleResultFor(const Realm& realm, Uid lord);
/// How the last battle in which a player fought ended, until he has seen it.
struct SeasonalEnd {
    static constexpr std::string_view name = "seasonalEnd";
    std::optional<BattleResult> unseen;
    KEPT(unseen)
};
/// By bosses and camps.
BossFightResult bossResultOf(const Realm& realm, int bossType);
