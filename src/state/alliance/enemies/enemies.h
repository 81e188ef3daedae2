#pragma once
#include "base/records/allianceEvents.h"
#include "state/kingdom/periods.h"

// Who has attacked a player or his allies, and what they have struck back.

inline constexpr int64_t enemyIsListedFor = 15 * span::day;
inline constexpr int leastRaidersCastle = 8;  // smaller lords attack nobody, and have too little to be struck back at

/// Lords whom an alliance wants to strike back at. By its aid; only where a player is a member.
struct AllianceEnemies {
    static constexpr std::string_view name = "allianceEnemies";
    struct Enemy {
        int64_t time = 0, hostile = 0;
        Tile tile;
        std::vector<Uid> victims;
        int64_t targetPower = 0;
        std::map<Uid, int64_t> taken;  // power, by the member who took it
        bool isPaid = false;
        KEPT(time, hostile, tile.x, tile.y, victims, targetPower, taken, isPaid)
        int64_t completedPower() const;
    };
    std::map<Uid, Enemy> enemies;
    KEPT(enemies)
};

/// Who has attacked a player. By his uid.
struct OwnEnemies {
    static constexpr std::string_view name = "ownEnemies";
    struct Enemy {
        int64_t time = 0, hostile = 0;  // of the last attack
        Tile tile;
        int attackTimes = 0;
        int64_t losePower = 0;
        std::map<ItemId, int64_t> lost;
        bool isTop = false;
        int64_t avenged = 0;  // when an ally last marched against him for the player
        KEPT(time, hostile, tile.x, tile.y, attackTimes, losePower, lost, isTop, avenged)
    };
    std::map<Uid, Enemy> enemies;
    std::map<Uid, int64_t> seen;  // entries of his alliance's list that he has looked at, by when they were made
    KEPT(enemies, seen)
};

enum class EnemyList { Alliance = 1, Own = 2 };

std::vector<CounterEnemy> enemiesOfAlliance(const Realm& realm, Uid lord);  // the newest first
std::vector<CounterEnemy> enemiesOf(const Realm& realm, Uid lord);          // pinned ones first, then the latest
std::vector<CounterRecord> counterRecordOf(const Realm& realm, Uid lord, Uid enemy);
bool isEnemySeen(const Realm& realm, Uid lord, Uid enemy);

void seeEnemies(Realm& realm, Uid lord, const std::vector<Uid>& enemies);
void forgetEnemy(Realm& realm, Uid lord, Uid enemy);
void pinEnemy(Realm& realm, Uid lord, Uid enemy);  // or unpins him
/// Notes where his city stands now.
void updateEnemyTile(Realm& realm, Uid lord, Uid enemy, EnemyList list);
/// Calls the alliance against one who has attacked him. The nearest ally who would win marches, once a day for each enemy.
ErrCode callAgainstEnemy(Realm& realm, Uid lord, Uid enemy);
