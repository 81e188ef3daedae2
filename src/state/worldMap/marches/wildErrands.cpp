// Errands in the wild: gathering, exploring, digging, hunting.
#include "base/constants/buffDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "state/alliance/rules/mapChronicle.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/warehouse.h"
#include "state/city/city.h"
#include "state/kingdom/effectsInForce.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/realm/lots.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/hunting.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/stages.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gErrDef;
using namespace gMapMoveLineServerType;
using namespace gMapObjTypeDef;
using namespace worldMapDefine;

namespace {
std::vector<SuccessListener::Hear>& successListeners() {
    static std::vector<SuccessListener::Hear> all;
    return all;
}
void tellSuccess(Realm& realm, MarchRecord& march, const MapObject& goal) {
    for (const auto hear : successListeners()) hear(realm, march, goal);
}

constexpr int64_t allianceLoadPerHour = 60'000;  // that one march takes from an alliance's resource building

ErrCode checkVacant(const Realm&, Uid lord, const MapObject& goal) {
    if (goal.onlyFor && goal.onlyFor != lord) return ERR_NO_PERMISSION;
    return goal.holder ? marchErrors::goalTaken : Err_None;
}

void hold(Realm& realm, MapObject object, Uid holder) {
    object.holder = holder;
    updateObject(realm, object);
}

// --- Gathering

/// The gatherers' song and its like, which gold buys, don't hasten who digs for gold: they would bring more than they cost.
int64_t gatheredPerHour(const Realm& realm, const MapObject& field, ItemId resource, const MarchBonus& bonus) {
    const MapField* kind = field.type == mapObjTypeResource ? findField(field.subType, field.level) : nullptr;
    const int64_t base = kind ? kind->perHour : allianceLoadPerHour / battle::weightOf(resource);
    const bool hasOwnEffect = gIDDef::FOOD <= resource && resource <= gIDDef::MITHRIL;
    const int64_t own = hasOwnEffect ? bonus[gBuffEffect::FOOD_GATHER_SPEED_BOOST + resource - gIDDef::FOOD] : 0;
    const int64_t bought = resource == gIDDef::GOLD ? effectOf(realm, bonus.lord, gBuffEffect::GATHER_SPEED_BOOST, gBuffSource::CITY) : 0;
    return std::max<int64_t>(1, base * (1000 + bonus[gBuffEffect::GATHER_SPEED_BOOST] + own - bought) / 1000);
}

int64_t secondsToGather(const Realm& realm, const MapObject& field, ItemStack goods, const MarchBonus& bonus) {
    return field.takes ? field.takes : goods.count * span::hour / gatheredPerHour(realm, field, goods.id, bonus);
}

/// What is left beside the loads that others are working for. An alliance's building has so much for each member, until its time is over.
int64_t unclaimedIn(const Realm& realm, const MapObject& field) {
    int64_t left = field.amount;
    if (field.type == mapObjTypeSuperResource) return left;
    for (const MarchRecord* other : marchesAt(realm, field.id))
        for (const ItemStack& claimed : other->yield) left -= claimed.count;
    return left;
}

MarchWork gatheringOf(const Realm& realm, int64_t left, const MapObject& field, const MarchTroops& troops, const MarchBonus& bonus) {
    const ItemId resource = kindOf(field).resource;
    const ItemStack yield{resource, std::min(left, bonus.loadOf(troops) / battle::weightOf(resource))};
    return {yield, secondsToGather(realm, field, yield, bonus)};
}
MarchWork gatheringAt(const Realm& realm, int64_t, const MapObject& field, const MarchTroops& troops, const MarchBonus& bonus) {
    return gatheringOf(realm, unclaimedIn(realm, field), field, troops, bonus);
}

void beginGathering(Realm& realm, const Party& party, MapObject field) {
    MarchRecord& march = *party.front();
    const MarchWork work = gatheringAt(realm, realm.now(), field, march.troops, MarchBonus(realm, march.lord, march.heroes, march.arms));
    march.purpose = worldMapTipButtonType_caiji;
    march.yield = {work.yield};
    countDeed(realm, march.lord, gDeed::REACH_FIELD, work.yield.id);
    if (field.type == mapObjTypeResource) hold(realm, field, march.lord);
    stay(realm, march, work.seconds);
}

/// What is left of their work goes on at the pace of his present bonuses.
void repaceGatherers(Realm& realm, Uid lord) {
    constexpr int64_t byRounding = 1;  // s
    for (const MarchRecord* each : marchesOf(realm, lord)) {
        const bool gathers = each->stage == MarchRecord::Stage::AtWork && each->purpose == worldMapTipButtonType_caiji;
        const auto field = gathers && !each->yield.empty() ? findObject(realm, each->goal.id) : std::nullopt;
        if (!field) continue;
        const int64_t whole = secondsToGather(realm, *field, each->yield.front(), MarchBonus(realm, lord, each->heroes, each->arms));
        const int64_t left = std::llround(double(whole) * (1 - each->progressAt(double(realm.now()))));
        if (std::abs(realm.now() + left - each->ends) > byRounding) hastenMarch(realm, changeMarch(realm, each->id), left);
    }
}
const AfterChange<EffectsInForce> afterBonus(repaceGatherers);
const AfterChange<City> afterCastle(repaceGatherers);  // heroes grow with it

/// It takes what it has worked for, as far as that is still there and its survivors can carry it.
void endGathering(Realm& realm, MarchRecord& march, double done) {
    auto field = findObject(realm, march.goal.id);
    const auto [resource, full] = existing(march.yield, 0);
    const int64_t carried = MarchBonus(realm, march.lord, march.heroes, march.arms).loadOf(march.troops) / battle::weightOf(resource);
    const int64_t amount = std::min({int64_t(double(full) * done), carried, field ? field->amount : full});
    addGoods(march.load, {payTax(realm, march.lord, march.goal, {resource, amount})});
    earn(march, gDeed::GATHER, resource, amount);
    if (march.ending != MarchEnding::Fell) march.ending = MarchEnding::Gathered;
    if (!field) return;
    if (field->type == mapObjTypeResource) {
        field->amount -= amount;
        if (field->amount > 0) hold(realm, *field, 0);
        else removeObject(realm, field->id);
    }
    if (done == 1) tellSuccess(realm, march, *field);
}

const Errand gathering(
    worldMapTipButtonType_caiji, {mapObjTypeResource},
    {.queueType = moveLineTypeCollResource, .check = checkVacant, .work = gatheringAt, .arrive = beginGathering, .leave = endGathering});

ErrCode checkAllianceMine(const Realm& realm, Uid lord, const MapObject& mine) {
    if (!isOnSideOf(realm, lord, mine)) return marchErrors::notAllied;
    if (isUnderConstruction(mine)) return marchErrors::goalGone;
    const auto* row = allianceBuildingltCtrl::findResource(mine.classId);
    if (row && castleLevelOf(realm, lord) < row->castle) return Err_CASTLE_LEVEL_IS_NOT_REACHED;
    return Err_None;
}

const Errand mining(worldMapTipButtonType_caiji, {mapObjTypeSuperResource},
                    {.queueType = moveLineTypeSuperResource,
                     .check = checkAllianceMine,
                     .ends = closingTimeAt,
                     .work = gatheringAt,
                     .arrive = beginGathering,
                     .leave = endGathering});

ErrCode checkStrangersField(const Realm& realm, Uid lord, const MapObject& field) {
    return isOnSideOf(realm, lord, field) ? marchErrors::isFriend : Err_None;
}

/// Whoever is driven off takes along what he has gathered until then, or less if few are left to carry it.
MarchWork gatheringOnceWon(const Realm& realm, int64_t arrival, const MapObject& field, const MarchTroops& troops,
                           const MarchBonus& bonus) {
    int64_t left = field.amount;
    for (const MarchRecord* holder : marchesAt(realm, field.id))
        for (const ItemStack& yield : holder->yield) left -= int64_t(double(yield.count) * holder->progressAt(double(arrival)));
    return gatheringOf(realm, left, field, troops, bonus);
}

/// Who gathers there may leave nothing.
int64_t endOfField(const Realm& realm, const MapObject& field) {
    for (const MarchRecord* holder : marchesAt(realm, field.id))
        for (const ItemStack& yield : holder->yield)
            if (yield.count >= field.amount) return holder->ends;
    return field.until;
}

/// The victor gathers what is left.
void driveOff(Realm& realm, const Party& party, MapObject field) {
    if (field.holder) {
        if (!fightAt(realm, party, field, {"field", field.holder}).attackersWon) return;
        logPlunder(realm, party.front()->lord, field);
    }
    if (const auto left = findObject(realm, field.id)) beginGathering(realm, party, *left);
}

const Errand raiding(worldMapTipButtonType_gongji, {mapObjTypeResource},
                     {.queueType = moveLineTypeAttackResource,
                      .isHostile = true,
                      .check = checkStrangersField,
                      .ends = endOfField,
                      .work = gatheringOnceWon,
                      .arrive = driveOff});

// --- Exploring and digging

/// What a site holds to which something in his bag has led him, that one knows.
void beginSearch(Realm& realm, const Party& party, MapObject site) {
    MarchRecord& march = *party.front();
    const RuinFind& find = drawLot(realm.dice(), ruinFinds(), &RuinFind::weight);
    if (!site.iid) addGoods(march.yield, find.rewards, std::max(1, site.level));
    hold(realm, site, march.lord);
    stay(realm, march, site.takes ? site.takes : find.seconds);
}

/// At a site to which nothing has led him only chance knows how long it will take.
MarchWork searchAt(const Realm&, int64_t, const MapObject& site, const MarchTroops&, const MarchBonus&) { return {.seconds = site.takes}; }

/// Who leaves early finds nothing, and the site stays for the next.
void endSearch(Realm& realm, MarchRecord& march, double done) {
    const auto site = findObject(realm, march.goal.id);
    if (!site) return;
    if (done < 1) return hold(realm, *site, 0);
    addGoods(march.load, march.yield);
    march.ending = MarchEnding::Explored;
    if (site->type == mapObjTypeRelics) earn(march, gDeed::EXPLORE, site->level);
    else earn(march, gDeed::DIG, site->iid);
    removeObject(realm, site->id);
    tellSuccess(realm, march, *site);
}

const Errand exploring(
    worldMapTipButtonType_tansuo, {mapObjTypeRelics},
    {.queueType = moveLineTypeRelicsExplore, .check = checkVacant, .work = searchAt, .arrive = beginSearch, .leave = endSearch});
const Errand digging(
    worldMapTipButtonType_wajue, {mapObjTypeTreasure},
    {.queueType = moveLineTypeDigTreasure, .check = checkVacant, .work = searchAt, .arrive = beginSearch, .leave = endSearch});

// --- Hunting

ErrCode checkPrey(const Realm& realm, Uid lord, const MapObject& prey) {
    if (!monsterOf(prey)) return marchErrors::goalGone;
    if (prey.onlyFor && prey.onlyFor != lord) return ERR_NO_PERMISSION;
    return prey.type == mapObjTypeNpc && prey.level > maxMonsterLevelOf(realm, lord) ? marchErrors::tooStrong : Err_None;
}

constexpr int64_t weakMonsters = 5112;  // as the table of buffs has it

int64_t staminaFor(const MapObject& prey) { return monsterOf(prey) ? monsterOf(prey)->stamina : 0; }

/// One that survives keeps its wounds: its `amount` is the life that it has lost.
battle::Monster preyAt(const Realm& realm, const Marches& party, const MapObject& prey) {
    const MapMonster& kind = existing(monsterOf(prey));
    battle::Monster monster = battle::monsterLike(kind.troop, kind.troopCount, prey.amount);
    monster.attack = monster.attack * (1000 - effectOf(realm, party.front()->lord, weakMonsters)) / 1000;
    return monster;
}

bool slay(Realm& realm, const Party& party, MapObject prey, Occasion occasion) {
    const int64_t life = preyAt(realm, {party.begin(), party.end()}, prey).life;
    const battle::Result result = fightAt(realm, party, prey, occasion);
    prey.amount += life - result.monsterLife;
    if (result.attackersWon) removeObject(realm, prey.id);
    else updateObject(realm, prey);
    return result.attackersWon;
}

void huntMonster(Realm& realm, const Party& party, MapObject monster) {
    if (!slay(realm, party, monster, {"monster", monster.level})) return;
    MarchRecord& march = *party.front();
    noteMonsterKilled(realm, march.lord, monster.level);
    addGoods(march.load, existing(monsterOf(monster)).rewards);
    countDeed(realm, march.lord, gDeed::HUNT, monster.level);  // his task waits for the victory, not for the way home
    tellSuccess(realm, march, monster);
}

void huntBoss(Realm& realm, const Party& party, MapObject boss) {
    const bool isSlain = slay(realm, party, boss, {"boss", boss.subType});
    for (MarchRecord* march : party) {
        if (takeBossReward(realm, march->lord, boss.subType, BossReward::Attack))
            addGoods(march->load, existing(monsterOf(boss)).attackRewards);
        if (!isSlain) continue;
        if (takeBossReward(realm, march->lord, boss.subType, BossReward::Kill)) addGoods(march->load, existing(monsterOf(boss)).rewards);
        countDeed(realm, march->lord, gDeed::SLAY_BOSS, boss.subType);
    }
}

const Errand hunting(
    worldMapTipButtonType_gongji, {mapObjTypeNpc},
    {.queueType = moveLineTypeKillNpc, .check = checkPrey, .stamina = staminaFor, .arrive = huntMonster, .monster = preyAt});
const Errand bossRally(
    worldMapTipButtonType_jijie, {mapObjTypeBoss},
    {.queueType = moveLineTypeMassBoss, .check = checkPrey, .stamina = staminaFor, .arrive = huntBoss, .monster = preyAt});
}  // namespace

SuccessListener::SuccessListener(Hear hear) { successListeners().push_back(hear); }
