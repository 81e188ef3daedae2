#include "state/seasonalBattle/battleErrands.h"

#include <cmath>

#include "base/constants/buffDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/seasonalWar.h"
#include "state/battle/fights.h"
#include "state/items/backpackltCtrl.h"
#include "state/kingdom/deeds.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/realm/existing.h"
#include "state/seasonalBattle/battleBoosts.h"
#include "state/seasonalBattle/battleErrors.h"
#include "state/seasonalBattle/battlefield.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/seasonalBattle/battleScores.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "state/seasonalWar/seasonalErrors.h"
#include "state/seasonalWar/warTeam.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/marchReports.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gMapMoveLineServerType;
using namespace gMapObjTypeDef;
using namespace worldMapDefine;

namespace {
// --- Places

/// A battery belongs to the two camps that fight its boss.
ErrCode checkCampAt(const Realm& realm, Uid lord, const MapObject& goal) {
    const AtlantisBuild* build = atlantisMap::findBuild(goal.classId);
    const bool isForAll = !build || build->camp.empty();
    return isForAll || std::ranges::count(build->camp, realm.read<MapMode>(lord).camp) ? 0 : battleErrors::otherCamps;
}
ErrCode checkMayFightAt(const Realm& realm, Uid lord, const MapObject& place, WarPrivilege privilege) {
    const SeasonalBattle& battle = seasonalBattle(realm);
    if (!battle.isRunning()) return 0;
    if (!isPlaceOpen(battle, place.classId)) return battleErrors::placeClosed;
    if (!mayInWar(realm, lord, privilege)) return seasonalErrors::notAllowed;
    return checkCampAt(realm, lord, place);
}
ErrCode checkToOccupy(const Realm& realm, Uid lord, const MapObject& place) {
    return isOnSideOf(realm, lord, place) ? marchErrors::isFriend : checkMayFightAt(realm, lord, place, WarPrivilege::Occupy);
}
ErrCode checkToRally(const Realm& realm, Uid lord, const MapObject& place) {
    return isOnSideOf(realm, lord, place) ? marchErrors::isFriend : checkMayFightAt(realm, lord, place, WarPrivilege::Rally);
}
ErrCode checkToGuard(const Realm& realm, Uid lord, const MapObject& place) {
    return isOnSideOf(realm, lord, place) ? checkMayFightAt(realm, lord, place, WarPrivilege::Reinforce) : marchErrors::notAllied;
}

/// Places and bosses are each fought in one stage.
int64_t endOfStage(const Realm& realm, const MapObject&) { return seasonalBattle(realm).stageEnds; }

/// The level that a manager of his kingdom has set.
RallyTerms termsFor(const Realm& realm, Uid lord) {
    return {.lowestLevel = double(realm.read<WarTeam>(kingdomOf(realm, lord)).lowestTroops)};
}

void stormPlace(Realm& realm, const Party& party, MapObject place) {
    std::vector<Uid> lords;
    for (const MarchRecord* march : party) lords.push_back(march->lord);
    if (!takePlace(realm, party, place)) return;
    noteTaking(realm, place.classId, lords.front());
    const int64_t points = atlantisActivityRead::pointsOfBuilding(place.classId).taking;
    for (const Uid lord : lords) {
        earnAtPlace(realm, lord, place, points);
        reportPoints(realm, lord, points);
    }
    realm.post(MESSAGE_ATLANTISWAR_BUILD_UPDATE{place.classId});
}

const Errand occupying(worldMapTipButtonType_zhanling, {mapTypeAtlantisWarBuilding},
                       {.queueType = moveLineTypeOccupy,
                        .isHostile = true,
                        .check = checkToOccupy,
                        .terms = termsFor,
                        .ends = endOfStage,
                        .arrive = stormPlace});
const Errand placeRally(worldMapTipButtonType_jijie, {mapTypeAtlantisWarBuilding},
                        {.queueType = moveLineTypeOccupyMass,
                         .isHostile = true,
                         .check = checkToRally,
                         .terms = termsFor,
                         .ends = endOfStage,
                         .arrive = stormPlace});
const Errand guarding(worldMapTipButtonType_xiefang, {mapTypeAtlantisWarBuilding},
                      {.queueType = moveLineTypeOccupy,
                       .check = checkToGuard,
                       .terms = termsFor,
                       .ends = endOfStage,
                       .room = roomInPlace,
                       .arrive = guardPlace,
                       .leave = [](Realm& realm, MarchRecord& march, double) { passOnPlace(realm, march); }});

// --- Bosses

ErrCode checkBoss(const Realm& realm, Uid lord, const MapObject& boss) {
    if (!findBoss(boss.subType)) return marchErrors::goalGone;
    return checkCampAt(realm, lord, boss);
}

ErrCode checkToRallyAgainstBoss(const Realm& realm, Uid lord, const MapObject& boss) {
    return mayInWar(realm, lord, WarPrivilege::Rally) ? checkBoss(realm, lord, boss) : seasonalErrors::notAllowed;
}

/// Wounds stay: its `amount` is the life that it has lost. What a party can take of it depends on its soldiers, and not on who was there
/// before. All soldiers count alike, but what is won and used on the battlefield makes them strike harder.
battle::Monster bossBefore(const Realm& realm, const Marches& party, const MapObject& boss) {
    constexpr int64_t lifeForSoldier = 1000;
    double life = 0;
    for (const MarchRecord* march : party) {
        const auto boost = [&](int64_t effect) { return 1 + effectOf(realm, march->lord, effect, gBuffSource::ACTIVITY) / 1000.; };
        life += double(soldiersIn({march}) * lifeForSoldier) * boost(gBuffEffect::TROOP_ATTACK_BOOST) * boost(gBuffEffect::DAMAGE_BOOST);
    }
    const MapMonster& kind = existing(findBoss(boss.subType));
    battle::Monster monster = battle::monsterLike(kind.troop, kind.troopCount, boss.amount);
    monster.life = std::max<int64_t>(lifeForSoldier, std::llround(life));
    return monster;
}

void fightBoss(Realm& realm, const Party& party, MapObject boss) {
    const battle::Result result = fightAt(realm, party, boss, {"seasonalBoss", boss.classId});
    for (const battle::Outcome& outcome : result.attackers) {
        const auto earned = [&] { return battleScoreOf(realm, outcome.owner).killBoss; };
        const int64_t before = earned();
        hitBoss(realm, outcome.owner, boss.subType, outcome.damage);
        reportPoints(realm, outcome.owner, earned() - before);
    }
}

const Errand attackingBoss(
    worldMapTipButtonType_gongji, {mapTypeAtlantisWarBoss},
    {.queueType = moveLineTypeKillBoss, .check = checkBoss, .ends = endOfStage, .arrive = fightBoss, .monster = bossBefore});
const Errand bossRally(worldMapTipButtonType_jijie, {mapTypeAtlantisWarBoss},
                       {.queueType = moveLineTypeMassAtlantisBoss,
                        .check = checkToRallyAgainstBoss,
                        .ends = endOfStage,
                        .arrive = fightBoss,
                        .monster = bossBefore});

// --- What else counts

bool earnsPoints(const Realm& realm, Uid lord) {
    return !seasonalBattle(realm).isFoughtOut() && isOnBattlefield(realm, lord) && battleCampOf(realm, lord);
}

const FightListener countsTheFallen([](Realm& realm, const Fought& fought) {
    for (const auto* side : {&fought.result.attackers, &fought.result.defenders})
        for (const battle::Outcome& outcome : *side)
            if (outcome.killed > 0 && earnsPoints(realm, outcome.owner)) {
                changeBattleDeeds(realm, outcome.owner).soldiers += outcome.killed;
                noteScored(realm, battleCampOf(realm, outcome.owner), WarSource::Soldiers);
            }
});

const DeedListener countsSpeedUps(gDeed::USE_ITEM, [](Realm& realm, const DoneDeed& done) {
    if (backpackltCtrl::getItemType(done.about) == gItemType::MARCH_SPEED_UP && earnsPoints(realm, done.lord))
        changeBattleDeeds(realm, done.lord).speedUps += done.count;
});
}  // namespace

int64_t pointsOfFight(const Realm& realm, Uid lord, const battle::Outcome& outcome) {
    const int64_t all = battleDeedsOf(realm, lord).soldiers;  // with these
    return earnsPoints(realm, lord) ? pointsForSoldiers(all) - pointsForSoldiers(all - outcome.killed) : 0;
}

int64_t lifeOfSeasonalBoss(int bossType) {
    const MapMonster* boss = findBoss(bossType);
    return boss ? wholeLifeOf(*boss) : 1;
}

void hitBoss(Realm& realm, Uid lord, int bossType, int64_t damage) {
    const int camp = battleCampOf(realm, lord);
    if (damage <= 0 || !camp) return;
    changeBattleDeeds(realm, lord).damage[bossType] += damage;
    noteScored(realm, camp, bossType == gBossType::atlantisWarWlyn ? WarSource::Dragon : WarSource::Crab);
    if (const AtlantisBuild* build = atlantisMap::bossOf(camp, bossType)) woundBoss(realm, *build, {{camp, damage}});
}

void woundBoss(Realm& realm, const AtlantisBuild& build, const std::map<int, int64_t>& damage) {
    int64_t sum = 0;
    for (const auto& [camp, done] : damage) sum += done;
    auto boss = sum > 0 ? objectAt(realm, seasonalBattleMap, atlantisMap::tileOf(build)) : std::nullopt;
    if (!boss || boss->type != mapTypeAtlantisWarBoss) return;
    boss->amount += sum;
    const int64_t life = lifeOfSeasonalBoss(build.type), kills = boss->amount / life;
    std::map<int, int64_t> wounds;  // what each camp has done to bosses of its kind in the whole battle
    for (const auto& [camp, done] : damage) {
        const BattleScore score = kills ? campScoreOf(realm, camp) : BattleScore{};
        wounds[camp] = (build.type == gBossType::atlantisWarWlyn ? score.killDragon : score.killCrab) * damageForPoint;
    }
    for (int64_t kill = 0; kill < kills; ++kill) {
        auto& camps = realm.kingdom<SeasonalBattle>().camps;
        const auto unpaid = [&](const auto& each) { return each.second - existing(camps, each.first - 1).kills[build.type] * life; };
        const int killer = std::ranges::max_element(wounds, {}, unpaid)->first;
        ++existing(camps, killer - 1).kills[build.type];
        tellOfBoosts(realm, killer);
    }
    boss->amount %= life;  // the next one takes its place at once, so nobody marches there in vain
    updateObject(realm, *boss);
}
