/*
 * Plays out one battle of the remains war on its map for as long as the player watches it.
 * watchRemains fills the Spectator record, brings both teams with the temple and the bosses, and
 * plans the end. From then on a habit sends the lords' marches, and listeners to fights and
 * marches count deeds in the record and tell the watcher. endWatchedBattle reports the result and
 * then calls stopWatching, which also serves a spectator who leaves early: it cancels the planned
 * events, empties the map and resets the record.
 */
#include "state/remains/watchedBattle.h"

#include <algorithm>

#include "base/constants/errDef.h"
#include "base/constants/mapDef.h"
#include "base/records/mapChanges.h"
#include "state/battle/fights.h"
#include "state/developer/cheats.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/realm/postOnce.h"
#include "state/remains/anchorDef.h"
#include "state/remains/remainsErrors.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/lordsMarches.h"
#include "state/worldMap/terrain.h"
#include "state/worldMap/worldMapDefine.h"

using namespace worldMapDefine;
using namespace gMapObjTypeDef;

namespace {
constexpr int64_t bossRests = 5 * span::minute, cityRests = 2 * span::minute;
constexpr int64_t pointsForBoss = 1500, powerForPoint = 1000;

// Searches the whole map, from its first tile to its last.
std::vector<Uid> lordsOnMap(const Realm& realm, int64_t mapId) {
    const TileArea map = MapTerrain(mapId).tiles();
    return lordsIn(realm, mapId, map.first, map.last);
}

/// The spectator of the battle on that map.
Uid watcherOf(const Realm& realm, int64_t mapId) {
    // Only the realm's own player can be a watcher. The test of mapId matters: one who watches
    // nothing has 0 there, and would otherwise pass for the watcher of map 0.
    const Uid player = realm.uid();
    return player && mapId && realm.read<Spectator>(player).mapId == mapId ? player : 0;
}

// Serves both the start of a battle and the return of a slain boss. The new object has lost no
// life yet.
void raiseBoss(Realm& realm, int64_t mapId, int bossType) {
    putObject(realm, newMapObject(mapObjTypeBoss, bossType), mapId,
              bossType == remainsMap::northBoss ? remainsMap::north : remainsMap::south);
}

// The battle without grades and monsters ends uncounted, so its report carries no settlement.
const LordEvent battleEnds("remainsBattleEnds", [](Realm& realm, Uid lord, int64_t) {
    const auto room = findRemainsRoom(realm, realm.read<Spectator>(lord).mapId);
    endWatchedBattle(realm, lord, room && !room->isXianXia);
});
// The event carries the boss's type, so both bosses can be on their way back at once.
const LordEvent bossReturns("remainsBossReturns", [](Realm& realm, Uid lord, int64_t bossType) {
    if (const int64_t mapId = realm.read<Spectator>(lord).mapId) raiseBoss(realm, mapId, int(bossType));
    realm.postTo(lord, MESSAGE_SERVER_REMAINS_WAR_BOSS_REFRESH_TIME{});
});

void sendAllHome(Realm& realm, int64_t mapId) {
    // The list is taken before anybody leaves, so the departures don't disturb the loop.
    for (const Uid lord : lordsOnMap(realm, mapId)) leaveWarMap(realm, lord);
    clearMap(realm, mapId);
}

// Who stays away by the dice, or isn't at home just now, is left out; his team fights with fewer.
// The others start at their places by rank, even if the battle has long been running.
void bringTeams(Realm& realm, const RemainsRoom& room) {
    for (int camp = 1; camp <= remainsCamps; ++camp)
        for (const Uid lord : room.teams[size_t(camp - 1)])
            if (!staysAway(realm, room, lord) && isAtHome(realm, lord))
                enterWarMap(realm, lord, {gPlayerBattleGround::RUINS, camp, true}, room.mapId, room.placeOf(lord));
    MapObject temple = newMapObject(mapObjTypeRemainsWar);
    temple.classId = remainsMap::temple;
    putObject(realm, temple, room.mapId, remainsMap::building);
    for (const int bossType : {remainsMap::northBoss, remainsMap::southBoss}) raiseBoss(realm, room.mapId, bossType);
}

// --- How they fight

std::vector<Uid> watchedLords(const Realm& realm) {
    // Empty while nothing is watched, so nobody is there to fight.
    const int64_t mapId = realm.player<Spectator>().mapId;
    return mapId ? lordsOnMap(realm, mapId) : std::vector<Uid>{};
}

/// Mostly somebody's city, so that the temple has its quiet times.
std::optional<MapObject> pickGoal(Realm& realm, Uid lord, int64_t mapId) {
    // One time in five the goals are the map's saved objects, otherwise the cities of the lords
    // there. What the lord holds himself is struck out, be it his city or a temple that he has
    // taken, so nothing may be left to pick.
    constexpr double forBossesOrTemple = 0.2;
    std::vector<MapObject> goals;
    if (realm.dice().chance(forBossesOrTemple)) goals = savedObjectsIn(realm, mapId, MapTerrain(mapId).tiles());
    else
        for (const Uid other : lordsOnMap(realm, mapId)) goals.push_back(cityObjectOf(realm, other));
    std::erase_if(goals, [&](const MapObject& goal) { return goal.holder == lord; });
    return goals.empty() ? std::nullopt : std::optional(realm.dice().pick(goals));
}

/// All take part, not only who is online. Friends they help, everything else they attack, now and then with a rally.
const Habit fighting("fightInRemains", {.who = watchedLords, .every = 10s}, [](Realm& realm, Uid) {
    constexpr double seldom = 0.3;
    // The lord that the habit hands over goes unused; one is drawn afresh from those on the map.
    const Uid lord = realm.dice().pick(watchedLords(realm));
    const auto goal = pickGoal(realm, lord, cityPlaceOf(realm, lord).mapId);
    if (!goal) return;
    const bool isPlace = goal->type == mapObjTypeRemainsWar;
    // A friend's goal gets help from a single comrade: the loop ends at the first whose march sets
    // out without an error. Against an enemy's goal, seven times in ten the lord attacks straight
    // away. Otherwise he tries a rally, and attacks alone only if that is refused.
    if (isOnSideOf(realm, lord, *goal)) {
        const int purpose = isPlace ? worldMapTipButtonType_xiefang : worldMapTipButtonType_shibingYuabzhu;
        for (const Uid comrade : watchedLords(realm))  // the first who has troops to spare
            if (isOnSideOf(realm, comrade, *goal) && !sendBestTroops(realm, comrade, {.purpose = purpose, .goal = goal->id}, 0.2)) return;
    } else if (!realm.dice().chance(seldom) || sendBestTroops(realm, lord, {.purpose = worldMapTipButtonType_jijie, .goal = goal->id}, 0.6))
        sendBestTroops(realm, lord, {.purpose = isPlace ? worldMapTipButtonType_zhanling : worldMapTipButtonType_gongji, .goal = goal->id},
                       0.6);
});

// The boss's amount is the life it has lost so far, so a fight begins where the last one stopped.
battle::Monster bossAt(const Realm&, const Marches&, const MapObject& boss) {
    const MapMonster& kind = existing(monsterOf(boss));
    return battle::monsterLike(kind.troop, kind.troopCount, boss.amount);
}

// Any march that reaches a boss ends up here, alone or as a rally. A boss that survives keeps its
// wounds; one that falls leaves the map and, if the battle is watched, is planned to return.
void slayBoss(Realm& realm, const Party& party, MapObject boss) {
    // Taken before the fight, as the loss is the difference: 700 before and 450 after add 250 to
    // the amount.
    const int64_t life = bossAt(realm, {}, boss).life;
    const battle::Result result = fightAt(realm, party, boss, {"remainsBoss", boss.subType});
    boss.amount += life - result.monsterLife;
    if (!result.attackersWon) return updateObject(realm, boss);
    removeObject(realm, boss.id);
    const Uid watcher = watcherOf(realm, boss.mapId), killer = party.front()->lord;
    // Without a watcher there is no record to credit, and no return is planned.
    if (!watcher) return;
    Spectator& seen = realm.of<Spectator>(watcher);
    // The time shown and the event below must both be now + bossRests, or the countdown would not
    // end when the boss appears. The leader of the party counts as its killer.
    seen.bosses[boss.subType] = {killer, realm.now() + bossRests};
    // Index 0 is the north and 1 the south, the order in which describePlayer reads them.
    ++seen.deeds[killer].bosses[boss.subType == remainsMap::northBoss ? 0 : 1];
    seen.deeds[killer].points += pointsForBoss;
    bossReturns.at(realm, realm.now() + bossRests, watcher, boss.subType);
    realm.postTo(watcher, MESSAGE_SERVER_REMAINS_WAR_BOSS_REFRESH_TIME{});
}
// Four errands, as a purpose and a boss make one each: they differ in the type of march and in the
// boss, but share the arrival and the strength.
const Errand attackingNorth(
    worldMapTipButtonType_gongji, {mapObjTypeBoss},
    {.queueType = gMapMoveLineServerType::moveLineTypeKillBoss, .subType = remainsMap::northBoss, .arrive = slayBoss, .monster = bossAt});
const Errand rallyNorth(
    worldMapTipButtonType_jijie, {mapObjTypeBoss},
    {.queueType = gMapMoveLineServerType::moveLineTypeMassBoss, .subType = remainsMap::northBoss, .arrive = slayBoss, .monster = bossAt});
const Errand rallySouth(
    worldMapTipButtonType_jijie, {mapObjTypeBoss},
    {.queueType = gMapMoveLineServerType::moveLineTypeMassBoss, .subType = remainsMap::southBoss, .arrive = slayBoss, .monster = bossAt});
const Errand attackingSouth(
    worldMapTipButtonType_gongji, {mapObjTypeBoss},
    {.queueType = gMapMoveLineServerType::moveLineTypeKillBoss, .subType = remainsMap::southBoss, .arrive = slayBoss, .monster = bossAt});

// Hears of every fight, so it first looks for the map on which the first attacker's city stands,
// and drops the fight if nobody watches there.
const FightListener scores([](Realm& realm, const Fought& fought) {
    const auto& [occasion, battle, result] = fought;
    if (result.attackers.empty()) return;
    const Uid watcher = watcherOf(realm, cityPlaceOf(realm, result.attackers.front().owner).mapId);
    if (!watcher) return;
    Spectator& seen = realm.of<Spectator>(watcher);
    // Credits a side with the power that the others lost, in equal shares, rounded down. If they
    // lost 25000 and the side has three lords, each gets 8333 power and 8 points. An empty side is
    // never divided by, as the loop doesn't run.
    const auto count = [&](const std::vector<battle::Outcome>& side, const std::vector<battle::Outcome>& others) {
        int64_t power = 0;
        for (const battle::Outcome& other : others) power += other.powerLost;
        for (const battle::Outcome& each : side) {
            seen.deeds[each.owner].power += power / std::ssize(side);
            seen.deeds[each.owner].points += power / std::ssize(side) / powerForPoint;
        }
    };
    // Counted both ways: the losers too earn points for what they destroyed.
    count(result.attackers, result.defenders);
    count(result.defenders, result.attackers);
    // Only a city that fell goes further: the first attacker gets the win, and the lord attacked
    // gets a rest, shown as the time until which his city can't move.
    if (occasion.kind != "city" || !result.attackersWon) return;
    ++seen.deeds[result.attackers.front().owner].cities;
    seen.deeds[occasion.subject].rests = realm.now() + cityRests;
});

std::string nameOf(const Realm& realm, const MapObject& goal) {
    return goal.isCity() ? cardOf(realm, goal.holder).nickName : mapObjUtil::getBuildName(goal.type, goal.subType, goal.classId);
}
// Any change of a march may change the state of its goal, so the watcher is told each time. The
// attack message is only for hostile marches that have just set out; a later change would announce
// the same attack again.
const MarchListener tellsOfMarches([](Realm& realm, const MarchRecord& march, MarchListener::Change change) {
    const Uid watcher = watcherOf(realm, march.goal.mapId);
    if (!watcher) return;
    postOnceTo<MESSAGE_SERVER_REMAINS_WAR_BUILD_STATUS>(realm, watcher);
    if (change == MarchListener::Change::Started && !isOnSideOf(realm, march.lord, march.goal))
        realm.postTo(watcher, MESSAGE_SERVER_REMAINS_WAR_ATTACK_INFO{
                                  {cardOf(realm, march.lord).nickName, nameOf(realm, march.goal),
                                   leadsRally(march) ? gQueueTargetStatusType::massing : gQueueTargetStatusType::attacking}});
});

const Cheat becomeSpectator("spectator", "0|1", "whether he may watch the remains war", [](Realm& realm, int is) -> ErrCode {
    if (is != 0 && is != 1) return Cheat::misused;
    // Losing the role also ends the watching. The refusal that comes when nothing is watched
    // doesn't matter here.
    if (!is) stopWatching(realm, realm.uid());
    realm.player<Spectator>().isOne = is != 0;
    realm.post(MESSAGE_WORLD_MAP_OBJECTS_CHANGED{cityPlaceOf(realm, realm.uid()).mapId});
    return Cheat::done;
});
const Cheat watchNow("remainsWatch", "[MAP]", "a spectator watches that battle of the remains war, or the first that is fought",
                     [](Realm& realm, std::optional<int64_t> mapId) -> ErrCode {
                         const auto rooms = remainsRooms(realm);
                         const auto running = std::ranges::find(rooms, gKingdomWarStatusType::inWar, &RemainsRoom::status);
                         // Without a map and without a running battle this is 0, which has no room
                         // and is refused below.
                         const int64_t watched = mapId.value_or(running == rooms.end() ? 0 : running->mapId);
                         const auto room = findRemainsRoom(realm, watched);
                         // Checked before the role is granted, so a wrong map leaves the player as
                         // he was.
                         if (!room || room->status != gKingdomWarStatusType::inWar) return remainsErrors::notFought;
                         realm.player<Spectator>().isOne = true;
                         const ErrCode err = watchRemains(realm, realm.uid(), watched);
                         if (!err) realm.post(MESSAGE_SERVER_REMAINS_WATCHED{watched});
                         return err;
                     });
const Cheat endBattle("remainsEnd", "[plain]", "the watched battle ends; plain: as one that no season counts",
                      [](Realm& realm, std::optional<std::string> plain) -> ErrCode {
                          // A missing word passes as well as "plain"; anything else is misused.
                          if (!realm.player<Spectator>().mapId || plain.value_or("plain") != "plain") return Cheat::misused;
                          endWatchedBattle(realm, realm.uid(), !plain);
                          return Cheat::done;
                      });
}  // namespace

// The battle must match, not just the map: the next battle in the same room has other teams, and
// old deeds must not count for them.
const Spectator* spectatorOf(const Realm& realm, const RemainsRoom& room) {
    const Uid watcher = watcherOf(realm, room.mapId);
    const Spectator& seen = realm.read<Spectator>(watcher);
    return watcher && seen.battle == room.battle ? &seen : nullptr;
}

// The order of the checks decides which refusal is given: first the role, then whether he is away
// from home, then the battle.
ErrCode watchRemains(Realm& realm, Uid lord, int64_t mapId) {
    const auto room = findRemainsRoom(realm, mapId);
    if (!realm.read<Spectator>(lord).isOne) return remainsErrors::noSpectator;
    if (!isAtHome(realm, lord)) return remainsErrors::fightsHimself;
    if (!room || room->status != gKingdomWarStatusType::inWar) return remainsErrors::notFought;
    // Watching the same map again changes nothing; going on would send the teams home and lose
    // their deeds.
    if (realm.read<Spectator>(lord).mapId == mapId) return gErrDef::Err_None;
    // Must come before the record is overwritten, since it finds the old map there.
    stopWatching(realm, lord);
    Spectator& seen = realm.of<Spectator>(lord);
    // Deeds and bosses start empty, even if he watched this battle before.
    seen = {.isOne = true, .mapId = mapId, .battle = room->battle};
    bringTeams(realm, *room);
    // Counted from the start of the battle, not from now: who comes after 20 minutes sees the
    // remaining 40.
    battleEnds.at(realm, room->starts + RemainsRoom::lasts, lord);
    return gErrDef::Err_None;
}

ErrCode stopWatching(Realm& realm, Uid lord) {
    const int64_t mapId = realm.read<Spectator>(lord).mapId;
    if (!mapId) return remainsErrors::notFought;
    battleEnds.cancel(realm, lord);
    // A return left over from this battle would raise a boss on the next map he watches.
    for (const int bossType : {remainsMap::northBoss, remainsMap::southBoss}) bossReturns.cancel(realm, lord, bossType);
    sendAllHome(realm, mapId);
    // Being a spectator outlasts the battle; everything else in the record goes back to its
    // defaults.
    realm.of<Spectator>(lord) = {.isOne = realm.read<Spectator>(lord).isOne};
    return gErrDef::Err_None;
}

// Works at the very end of the hour because the room keeps its battle number through the rest that
// follows, so the deeds still belong to it.
void endWatchedBattle(Realm& realm, Uid lord, bool isCounted) {
    const int64_t mapId = realm.read<Spectator>(lord).mapId;
    const auto room = findRemainsRoom(realm, mapId);
    if (!room) return;
    engine::Value info{{"mapId", mapId}, {"segment", room->segment}};
    int64_t points[remainsCamps];
    // Needs the Spectator record, whose deeds are part of the points, so it must come before
    // stopWatching.
    for (int camp = 1; camp <= remainsCamps; ++camp) points[camp - 1] = remainsPointsOf(realm, *room, camp);
    info.set("points1", points[0]), info.set("points2", points[1]);
    // A tie goes to the south.
    info.set("winner", points[0] >= points[1] ? RW_CAMP::SOUTH : RW_CAMP::NORTH);
    if (isCounted) info.set("ruinsWarSettleData", {{"points1", points[0]}, {"points2", points[1]}, {"segment", room->segment}});
    realm.postTo(lord, MESSAGE_SERVER_REMAINS_WAR_BATTLE_END{info});
    stopWatching(realm, lord);
}

// The strongest state wins, whatever the order of the marches: massing, then attacking, then
// helping. A helper before or after an attacker still gives attacking, because helping is only set
// while the status is free, which is 0.
int targetStatusAt(const Realm& realm, int64_t mapId, Tile tile) {
    const auto goal = objectAt(realm, mapId, tile);
    if (!goal) return gQueueTargetStatusType::free;
    int status = gQueueTargetStatusType::free;
    for (const MarchRecord* march : marchesThat(realm, [&](const MarchRecord& march) { return march.goal.id == goal->id; })) {
        // Asked before the stage is looked at, so a rally counts even while its troops aren't on
        // their way yet.
        if (leadsRally(*march)) return gQueueTargetStatusType::massing;
        if (march->stage != MarchRecord::Stage::Out) continue;  // who stands guard there changes nothing
        if (!isOnSideOf(realm, march->lord, *goal)) status = gQueueTargetStatusType::attacking;
        else if (!status) status = gQueueTargetStatusType::helping;
    }
    return status;
}
