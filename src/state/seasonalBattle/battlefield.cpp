#include "state/seasonalBattle/battlefield.h"

#include <algorithm>
#include <utility>

#include "base/records/seasonalWar.h"
#include "state/battle/battle.h"
#include "state/chat/rules/happenings.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/realm/postOnce.h"
#include "state/seasonalBattle/battleBoosts.h"
#include "state/seasonalBattle/battleErrands.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/seasonalBattle/battleScores.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "state/seasonalWar/standings.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/terrain.h"

using namespace gMapObjTypeDef;

namespace {
std::vector<MapObject> thingsOn(const Realm& realm, int type) {
    std::vector<MapObject> things = savedObjectsIn(realm, seasonalBattleMap, MapTerrain(seasonalBattleMap).tiles());
    std::erase_if(things, [=](const MapObject& thing) { return thing.type != type; });
    return things;
}

/// Where in the battle he comes and goes, in minutes.
struct Stay {
    int64_t comes, goes;
};
Stay stayOf(const Realm& realm, Uid lord) {
    constexpr double aFew = 0.15;
    Dice dice(realm.seed(), "seasonalBattleStay", lord, seasonalBattle(realm).begins);
    const int64_t comes = dice.roll(0, 20);
    return {comes, dice.chance(aFew) ? dice.roll(60, 110) : 120};
}

void letLordsComeAndGo(Realm& realm, int64_t minute) {
    for (int camp = 1; camp <= campCount; ++camp) {
        std::vector<Uid> fighters = fightersOf(realm, camp);
        std::erase_if(fighters, std::not_fn(isSimulated));
        if (fighters.size() > mostFighters) fighters.resize(mostFighters);
        for (const Uid lord : fighters) {
            const auto [comes, goes] = stayOf(realm, lord);
            const bool isThere = isOnBattlefield(realm, lord);
            if (!isThere && comes <= minute && minute < goes) enterSeasonalBattle(realm, lord);
            if (isThere && goes <= minute) quitSeasonalBattle(realm, lord);
        }
    }
}

void addToPost(Realm& realm, int64_t fort, int camp, int64_t points) {
    auto& posts = realm.kingdom<SeasonalBattle>().posts;
    if (const auto post = posts.find(fort); post != posts.end() && points > 0 && camp) {
        post->second.scores[camp].points += points;
        post->second.scores[camp].time = realm.now();
    }
}

/// Each lord whose troops stand there earns by the minute; a battery also fires at its boss.
void payHolders(Realm& realm, int64_t minutes) {
    constexpr int64_t batteryDamage = 40'000'000;  // a minute
    for (const MapObject& place : thingsOn(realm, mapTypeAtlantisWarBuilding)) {
        if (!isPlaceOpen(seasonalBattle(realm), place.classId)) continue;
        std::map<Uid, int64_t> guards;  // for how many of these minutes
        int64_t guarded = 0;
        for (const MarchRecord* march : marchesAt(realm, place.id)) {
            int64_t& stood = guards[march->lord];
            stood = std::max(stood, std::min(minutes, (realm.now() - march->began) / span::minute + 1));
            guarded = std::max(guarded, stood);
        }
        for (const auto& [lord, stood] : guards)
            earnAtPlace(realm, lord, place, stood * atlantisActivityRead::pointsOfBuilding(place.classId).eachMinute);
        const AtlantisBuild* build = atlantisMap::findBuild(place.classId);
        if (guarded && build && build->type) hitBoss(realm, place.holder, build->type, guarded * batteryDamage);
    }
}

/// What a camp earned unseen in the war area falls to its forts and the palace, one day more to this, one day more to that.
void shareAmongForts(Realm& realm, int camp, int64_t points) {
    Dice dice(realm.seed(), "seasonalBattleForts", camp, seasonalBattle(realm).marshalEnds);
    int64_t left = points;
    for (const AtlantisBuild& build : atlantisMap::builds())
        if (atlantisMap::isFort(build.id)) {
            const int64_t share = int64_t(double(left) * (0.1 + 0.4 * dice.fraction()));
            addToPost(realm, build.id, camp, share);
            left -= share;
        }
}

/// A place that nobody guards or marches to falls to one of the camps that want it.
void takeUnguarded(Realm& realm) {
    constexpr double often = 0.3;
    std::set<int64_t> fought;
    for (const MarchRecord* march : marchesThat(realm, [](const MarchRecord& march) { return march.stage != MarchRecord::Stage::Back; }))
        fought.insert(march->goal.id);
    for (MapObject place : thingsOn(realm, mapTypeAtlantisWarBuilding)) {
        const AtlantisBuild* build = atlantisMap::findBuild(place.classId);
        if (!build || !isPlaceOpen(seasonalBattle(realm), place.classId) || fought.contains(place.id)) continue;
        if (place.holder && !realm.dice().chance(often)) continue;
        const int camp = build->camp.empty() ? int(realm.roll(1, campCount)) : int(realm.dice().pick(build->camp));
        if (camp == place.camp) continue;
        const Uid lord = someFighterOf(realm, camp);
        if (!lord) continue;
        place.holder = lord, place.camp = camp, place.aid = allianceIdOf(realm, lord);
        updateObject(realm, place);
        noteTaking(realm, place.classId, lord);
        realm.post(MESSAGE_ATLANTISWAR_BUILD_UPDATE{place.classId});
    }
}

void fightUnseen(Realm& realm, int64_t from, int64_t to) {
    using enum WarSource;
    std::map<int64_t, std::map<int, int64_t>> damage;  // to bosses, by camps
    for (int camp = 1; camp <= campCount; ++camp) {
        const BattleScore before = unseenScoreOf(realm, camp, from), after = unseenScoreOf(realm, camp, to);
        if (after.killPlayer > before.killPlayer) noteScored(realm, camp, Soldiers);
        if (after.killDragon > before.killDragon) noteScored(realm, camp, Dragon);
        if (after.killCrab > before.killCrab) noteScored(realm, camp, Crab);
        for (const auto& [bossType, points] : {std::pair{gBossType::atlantisWarWlyn, after.killDragon - before.killDragon},
                                               std::pair{gBossType::atlantisWarSd, after.killCrab - before.killCrab}})
            if (const AtlantisBuild* boss = atlantisMap::bossOf(camp, bossType)) damage[boss->id][camp] = points * damageForPoint;
        if (after.occupy > before.occupy) {
            noteScored(realm, camp, Places);
            shareAmongForts(realm, camp, after.occupy - before.occupy);
        }
    }
    for (const auto& [boss, byCamps] : damage) woundBoss(realm, existing(atlantisMap::findBuild(boss)), byCamps);
    takeUnguarded(realm);
}
}  // namespace

static void putBuild(Realm& realm, const AtlantisBuild& build) {
    const AtlantisPlace* place = atlantisMap::findPlace(build.id);
    MapObject object = newMapObject(build.mapType, place ? place->subType : build.type);
    object.classId = build.id, object.size = build.size;
    putObject(realm, object, seasonalBattleMap, atlantisMap::tileOf(build));
}

void furnishSeasonalMap(Realm& realm) {
    for (const AtlantisBuild& build : atlantisMap::builds())
        if (build.mapType == mapTypeAtlantisWarBuilding) putBuild(realm, build);
}

void raiseBosses(Realm& realm, int bossType) {
    for (const AtlantisBuild& build : atlantisMap::builds())
        if (build.mapType == mapTypeAtlantisWarBoss && build.type == bossType) putBuild(realm, build);
}

void sinkBosses(Realm& realm, int bossType) {
    for (const MapObject& boss : thingsOn(realm, mapTypeAtlantisWarBoss))
        if (boss.subType == bossType) removeObject(realm, boss.id);
}

void earnAtPlace(Realm& realm, Uid lord, const MapObject& place, int64_t points) {
    const int camp = realm.read<MapMode>(lord).camp;
    if (!points || !battleCampOf(realm, lord)) return;
    changeBattleDeeds(realm, lord).places += points;
    noteScored(realm, camp, WarSource::Places);
    addToPost(realm, place.classId, camp, points);
}

void noteTaking(Realm& realm, int64_t siteClassID, Uid lord) {
    realm.kingdom<SeasonalBattle>().takings.push_back({siteClassID, realm.now(), lord});
}

void countBattleMinute(Realm& realm) {
    const SeasonalBattle& battle = seasonalBattle(realm);
    if (!battle.isRunning()) return;
    const int64_t from = battle.countedUntil, to = battleSeconds(battle, realm.now()) / span::minute * span::minute;
    if (to <= from) return;
    realm.kingdom<SeasonalBattle>().countedUntil = to;
    if (realm.present() < endOfBattle(battle)) letLordsComeAndGo(realm, to / span::minute);
    payHolders(realm, (to - from) / span::minute);
    fightUnseen(realm, from, to);
    postOnce<MESSAGE_ATLANTISWAR_POINTS>(realm);
}

void awardPosts(Realm& realm) {
    for (auto& [fort, post] : realm.kingdom<SeasonalBattle>().posts) {
        const auto standing = [](const auto& entry) { return std::pair(entry.second.points, -entry.second.time); };
        if (const auto best = std::ranges::max_element(post.scores, {}, standing); best != post.scores.end()) {
            const int64_t kid = existing(seasonalBattle(realm).camps, best->first - 1).kid;
            if (std::exchange(post.owner, best->first) != best->first) tellOfSeaFort(realm, fort, kid);
            grantJudge(realm, post.owner);
        }
        post.scores.clear();
    }
    postOnce<MESSAGE_ATLANTISWAR_POINTS>(realm);
}
