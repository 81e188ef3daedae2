#include "state/worldMap/hunting.h"

#include <map>

#include "state/battle/battle.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/limits.h"

namespace {
struct Hunting {
    static constexpr std::string_view name = "hunting";
    int highestKilled = 0;
    int64_t day = 0;                    // for which the counts hold
    std::map<int, int> attacks, kills;  // rewarded, by gBossType2LimitType
    KEPT(highestKilled, day, attacks, kills)
};

int64_t today(const Realm& realm) { return realm.now() / (24 * gHourSeconds); }
}  // namespace

int maxMonsterLevelOf(const Realm& realm, Uid lord) {
    const int reached = std::max(realm.read<Hunting>(lord).highestKilled + 1, isSimulated(lord) ? castleLevelOf(realm, lord) : 0);
    return std::min(reached, gMaxNpcLevel);
}

int easyPreyLevelOf(const Realm& realm, Uid lord) {
    constexpr double margin = 1.2;
    const auto power = double(battle::powerOf(bestTroopsOf(realm, lord, marchCapacityOf(realm, lord))));
    for (int level = maxMonsterLevelOf(realm, lord); level > 1; --level)
        if (const MapMonster* prey = findMonster(level);
            prey && power > margin * double(battle::powerOf({{prey->troop, prey->troopCount}})))
            return level;
    return 1;
}

void noteMonsterKilled(Realm& realm, Uid lord, int level) {
    if (level >= maxMonsterLevelOf(realm, lord)) realm.of<Hunting>(lord).highestKilled = level;
}

bool hasBossReward(const Realm& realm, Uid lord, int bossType, BossReward reward) {
    const MapMonster* boss = findBoss(bossType);
    if (!boss) return false;
    const Hunting& hunting = realm.read<Hunting>(lord);
    const auto& counts = reward == BossReward::Attack ? hunting.attacks : hunting.kills;
    const auto count = counts.find(gBossType2LimitType(bossType));
    const int taken = hunting.day == today(realm) && count != counts.end() ? count->second : 0;
    return taken < (reward == BossReward::Attack ? boss->attacksPerDay : boss->killsPerDay);
}

bool takeBossReward(Realm& realm, Uid lord, int bossType, BossReward reward) {
    if (!hasBossReward(realm, lord, bossType, reward)) return false;
    Hunting& hunting = realm.of<Hunting>(lord);
    if (hunting.day != today(realm)) hunting = {.highestKilled = hunting.highestKilled, .day = today(realm)};
    ++(reward == BossReward::Attack ? hunting.attacks : hunting.kills)[gBossType2LimitType(bossType)];
    return true;
}
