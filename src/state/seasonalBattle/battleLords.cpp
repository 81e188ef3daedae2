// How the realm's lords fight on the seasonal war's battlefield before the player's eyes.
#include <algorithm>

#include "base/constants/atlantisWarDef.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/realm/existing.h"
#include "state/seasonalBattle/battleBoosts.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/seasonalBattle/seasonalBattle.h"
#include "state/seasonalWar/warTeam.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/terrain.h"
#include "state/worldMap/worldMapDefine.h"

using namespace worldMapDefine;

namespace {
std::vector<Uid> lordsThere(const Realm& realm) {
    const TileArea map = MapTerrain(seasonalBattleMap).tiles();
    return lordsIn(realm, seasonalBattleMap, map.first, map.last);
}

/// While the player is there.
std::vector<Uid> comradesAndFoes(const Realm& realm) {
    const SeasonalBattle& battle = seasonalBattle(realm);
    if (!isOnBattlefield(realm, realm.uid()) || !battle.isRunning() || battle.isFoughtOut()) return {};
    std::vector<Uid> lords = lordsThere(realm);
    std::erase_if(lords, std::not_fn(isSimulated));
    return lords;
}

/// What his camp wants now: its boss, a battery or a place of the war area.
std::optional<MapObject> wantedPlace(Realm& realm, Uid lord) {
    std::vector<MapObject> goals = savedObjectsIn(realm, seasonalBattleMap, MapTerrain(seasonalBattleMap).tiles());
    std::erase_if(goals, [&](const MapObject& goal) {
        const bool isBoss = goal.type == gMapObjTypeDef::mapTypeAtlantisWarBoss;
        const int purpose = isBoss ? worldMapTipButtonType_gongji : worldMapTipButtonType_zhanling;
        return planMarch(realm, lord, {.purpose = purpose, .goal = goal.id}).refusal != 0;
    });
    return goals.empty() ? std::nullopt : std::optional(realm.dice().pick(goals));
}

std::optional<MapObject> enemyCity(Realm& realm, Uid lord) {
    std::vector<Uid> foes = lordsThere(realm);
    std::erase_if(foes, [&](Uid foe) {
        return planMarch(realm, lord, {.purpose = worldMapTipButtonType_gongji, .goal = cityObjectOf(realm, foe).id}).refusal != 0;
    });
    return foes.empty() ? std::nullopt : std::optional(cityObjectOf(realm, realm.dice().pick(foes)));
}

void fightOn(Realm& realm, Uid lord) {
    constexpr double seldom = 0.3;
    constexpr int comrades = 2;
    std::optional<MapObject> goal = realm.dice().chance(seldom) ? std::nullopt : wantedPlace(realm, lord);
    if (!goal) goal = enemyCity(realm, lord);
    if (!goal) return;
    if (goal->type != gMapObjTypeDef::mapTypeAtlantisWarBoss)
        return void(attackToWin(realm, lord, *goal, goal->isCity() ? worldMapTipButtonType_gongji : worldMapTipButtonType_zhanling));
    int64_t id = 0;  // a boss keeps its wounds: every attack counts
    if (realm.dice().chance(seldom) && !sendBestTroops(realm, lord, {.purpose = worldMapTipButtonType_jijie, .goal = goal->id}, 1, &id))
        callAlliesTo(realm, existing(findMarch(realm, id)), comrades);
    else sendBestTroops(realm, lord, {.purpose = worldMapTipButtonType_gongji, .goal = goal->id}, 0.5);
}

/// Lords who lead his team.
std::vector<Uid> leadersThere(const Realm& realm) {
    std::vector<Uid> leaders = comradesAndFoes(realm);
    std::erase_if(leaders, [&](Uid lord) { return kingdomOf(realm, lord) != kingdomOf(realm, realm.uid()) || !leadsTeam(realm, lord); });
    return leaders;
}
const Habit calling("callInAtlantis", {.who = leadersThere, .every = 4min}, [](Realm& realm, Uid lord) {
    if (const auto goal = wantedPlace(realm, lord)) callCamp(realm, lord, goal->getTilePoint(), seasonalBattleMap);
});

/// On himself, or against a foe, before all the player.
ErrCode castSkill(Realm& realm, Uid lord, int64_t effect) {
    if (!isAgainstFoes(effect)) return useBossSkill(realm, lord, effect, lord);
    const ErrCode err = useBossSkill(realm, lord, effect, realm.uid());
    const auto city = err ? enemyCity(realm, lord) : std::nullopt;
    return city ? useBossSkill(realm, lord, effect, city->holder) : err;
}
/// Who has a skill that a boss gave him, and that does something now, uses it.
const Habit casting("castInAtlantis", {.who = comradesAndFoes, .every = 5s}, [](Realm& realm, Uid lord) {
    for (const AtlantisBoost& boost : std::vector(realm.read<BattleBoosts>(lord).own))
        if (ATLANTIS_WAR_BOSS_ACTIVE_BUFF(boost.effect) && !castSkill(realm, lord, boost.effect)) return;
});

const Habit fighting("fightInAtlantis", {.who = comradesAndFoes, .every = 15s}, fightOn);
}  // namespace
