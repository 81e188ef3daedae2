// The marches that simulated lords send by habit.
#include "state/worldMap/marches/lordsMarches.h"

#include "base/calendar.h"
#include "base/constants/armyDef.h"
#include "state/alliance/enemies/enemies.h"
#include "state/alliance/rules/diplomacy.h"
#include "state/heroes/heroes.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/habits.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/realm/existing.h"
#include "state/worldMap/hunting.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/prospects.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gMapObjTypeDef;
using namespace worldMapDefine;

namespace {
constexpr int habitRange = 14;  // tiles around his city

/// Against whom an alliance has called a rally: once a day is enough.
struct RalliedCities {
    static constexpr std::string_view name = "ralliedCities";
    Renewed<std::vector<Uid>, Period::Day> lords;
    KEPT(lords)
};

/// How his best troops would fare there. In a rally he counts on as many again.
Prospect bestProspectOf(const Realm& realm, Uid lord, int purpose, const MapObject& goal) {
    const HeroList heroes = bestHeroesOf(realm, lord);
    MarchTroops troops = bestTroopsOf(realm, lord, marchCapacityOf(realm, lord, heroes));
    if (purpose == worldMapTipButtonType_jijie)
        for (auto& [id, count] : troops) count *= 2;
    return prospectOf(realm, lord, {.purpose = purpose, .goal = goal.id, .troops = troops, .heroes = heroes});
}

/// Nobody marches against friends of his alliance, against soldiers who would beat his best, or where there is nothing left to take. Weak
/// monsters are left to weak lords.
bool isWorthATry(const Realm& realm, Uid lord, int purpose, const MapObject& goal) {
    if (purpose == worldMapTipButtonType_shibingYuabzhu) return true;
    if (goal.type == mapObjTypeNpc) return 2 * goal.level >= maxMonsterLevelOf(realm, lord);
    if (goal.holder && keepPeace(realm, allianceIdOf(realm, lord), allianceIdOf(realm, goal.holder))) return false;
    if (!goal.isCity()) return true;
    const std::vector<Uid>& rallied = realm.read<RalliedCities>(allianceIdOf(realm, lord)).lords.at(realm.now());
    if (purpose == worldMapTipButtonType_jijie && std::ranges::count(rallied, goal.holder)) return false;
    const Prospect prospect = bestProspectOf(realm, lord, purpose, goal);
    return prospect.wins && !prospect.isPoor;
}

/// One of the objects of that type around his city to which he may go. The player's own affairs are left alone.
std::optional<MapObject> pickGoal(Realm& realm, Uid lord, int purpose, int type) {
    const auto [mapId, tile] = cityPlaceOf(realm, lord);
    std::vector<MapObject> goals = objectsIn(realm, mapId, TileArea{tile, tile}.grown(habitRange));
    std::erase_if(goals, [&](const MapObject& goal) { return goal.type != type || (goal.holder && !isSimulated(goal.holder)); });
    realm.dice().shuffle(goals);
    for (const MapObject& goal : goals) {
        if (!isSought(realm, goal.id) && !planMarch(realm, lord, {.purpose = purpose, .goal = goal.id}).refusal &&
            isWorthATry(realm, lord, purpose, goal))
            return goal;
    }
    return {};
}

struct Vigour {
    double share = 1;  // of what one march takes
    RallyTerms terms;
};
/// Gives the march's id, or 0.
int64_t goFor(Realm& realm, Uid lord, int purpose, int type, const Vigour& how = {}) {
    int64_t id = 0;
    if (std::ssize(marchesOf(realm, lord)) >= marchQueuesOf(realm, lord)) return id;
    if (const auto goal = pickGoal(realm, lord, purpose, type))
        sendBestTroops(realm, lord, {.purpose = purpose, .goal = goal->id, .terms = how.terms}, how.share, &id);
    return id;
}

/// He keeps a queue free for what moves.
void gatherByHabit(Realm& realm, Uid lord) {
    constexpr double smallParty = 0.03;
    if (std::ssize(marchesOf(realm, lord)) + 1 < marchQueuesOf(realm, lord))
        goFor(realm, lord, worldMapTipButtonType_caiji, mapObjTypeResource, {.share = smallParty});
}

void attackByHabit(Realm& realm, Uid lord) {
    if (!isShielded(realm, lord) && castleLevelOf(realm, lord) >= leastRaidersCastle)
        goFor(realm, lord, worldMapTipButtonType_gongji, mapObjTypePlayer);
}

/// Most leaders take everybody. He who bars the weak gathers longer.
RallyTerms drawTerms(Dice& dice) {
    constexpr int oneIn = 4, patientMinutes = 30;
    RallyTerms terms{.minutes = 10};
    if (dice.roll(1, oneIn) == 1) terms.barredClasses = {int(dice.roll(gArmyClass::infantry, gArmyClass::charists))};
    if (dice.roll(1, oneIn) == 1) terms.lowestLevel = double(dice.roll(2, 6)), terms.minutes = patientMinutes;
    terms.forbidsSpeedUps = dice.roll(1, oneIn) == 1;
    return terms;
}

bool callRally(Realm& realm, Uid lord) {
    const RallyTerms terms = drawTerms(realm.dice());
    int64_t id = goFor(realm, lord, worldMapTipButtonType_jijie, mapObjTypeBoss, {.terms = terms});
    const bool isEvening = VeskDTimeToDate(realm.now()).hour >= 17;  // when most can come
    if (!id && isEvening && !isShielded(realm, lord))
        id = goFor(realm, lord, worldMapTipButtonType_jijie, mapObjTypePlayer, {.terms = terms});
    if (!id) return false;
    const MarchRecord& rally = existing(findMarch(realm, id));
    if (rally.goal.isCity()) realm.of<RalliedCities>(allianceIdOf(realm, lord)).lords.change(realm.now()).push_back(rally.goal.holder);
    callAlliesTo(realm, rally, 2);
    return true;
}
/// Who finds nobody whom he could beat, or wasn't seen for a day, leaves it to others.
void rallyByHabit(Realm& realm, Uid lord) {
    const auto isThere = [&] { return awayFor(realm, lord) < span::day; };
    for (int asked = 1; !(isThere() && callRally(realm, lord)) && asked < 5; ++asked) lord = realm.dice().pick(Circle::Allies(realm));
}

void joinByHabit(Realm& realm, Uid lord) {
    const auto isOpen = [&](const MarchRecord& march) {
        return march.stage == MarchRecord::Stage::Mustering && areAllies(realm, march.lord, lord);
    };
    for (const MarchRecord* rally : marchesThat(realm, isOpen)) callAlliesTo(realm, *rally, 1);
}

/// Who is attacked comes first, before all the player; else now and then some ally.
void reinforceByHabit(Realm& realm, Uid lord) {
    constexpr double aThird = 0.3;
    constexpr int seldom = 5;
    Marches attacks = marchesThat(realm, [&](const MarchRecord& march) {
        return march.goal.isCity() && areAllies(realm, march.goal.holder, lord) && isAttack(realm, march);
    });
    std::ranges::stable_partition(attacks, [&](const MarchRecord* march) { return !isSimulated(march->goal.holder); });
    for (const MarchRecord* attack : attacks)
        if (!sendBestTroops(realm, lord, {.purpose = worldMapTipButtonType_shibingYuabzhu, .goal = attack->goal.id}, aThird)) return;
    if (attacks.empty() && realm.roll(1, seldom) == 1)
        goFor(realm, lord, worldMapTipButtonType_shibingYuabzhu, mapObjTypePlayer, {.share = aThird});
}

const Habit lordsHunt("hunt", {.who = Circle::Neighbours, .every = 25s},
                      [](Realm& realm, Uid lord) { goFor(realm, lord, worldMapTipButtonType_gongji, mapObjTypeNpc, {.share = 0.5}); });
const Habit lordsGather("gather", {.who = Circle::Neighbours, .every = 2min}, gatherByHabit);
const Habit lordsAttack("attack", {.who = Circle::Neighbours, .every = 6min}, attackByHabit);
const Habit lordsRally("rally", {.who = Circle::Allies, .every = 16min}, rallyByHabit);
const Habit lordsJoin("joinRally", {.who = Circle::Allies, .every = 40s}, joinByHabit);
const Habit lordsReinforce("reinforce", {.who = Circle::Allies, .every = 90s}, reinforceByHabit);
}  // namespace

ErrCode sendBestTroops(Realm& realm, Uid lord, MarchOrder order, double share, int64_t* started) {
    const MarchPlan plan = planMarch(realm, lord, order);
    if (plan.refusal) return plan.refusal;
    if (share >= 1) order.heroes = bestHeroesOf(realm, lord);
    const int64_t most = std::max<int64_t>(1, std::llround(share * double(marchCapacityOf(realm, lord, order.heroes))));
    order.troops = bestTroopsOf(realm, lord, std::min(most, plan.room.value_or(most)), plan.terms);
    return startMarch(realm, lord, order, started);
}

bool attackToWin(Realm& realm, Uid lord, const MapObject& goal, int purpose) {
    constexpr int comrades = 2;
    for (const int way : {purpose, worldMapTipButtonType_jijie}) {
        const MarchOrder order{.purpose = way, .goal = goal.id};
        if (planMarch(realm, lord, order).refusal || !bestProspectOf(realm, lord, way, goal).wins) continue;
        int64_t id = 0;
        if (sendBestTroops(realm, lord, order, 1, &id)) return false;
        if (way != worldMapTipButtonType_jijie || callAlliesTo(realm, existing(findMarch(realm, id)), comrades)) return true;
        return recallMarch(realm, lord, id), false;
    }
    return false;
}

/// The rally would leave without him.
static bool comesTooLate(const Realm& realm, Uid ally, const MarchRecord& rally, int64_t soldiers) {
    const MarchOrder order{.troops = bestTroopsOf(realm, ally, soldiers, rally.terms)};
    return realm.now() + secondsTo(realm, ally, order, cityObjectOf(realm, rally.lord)) > rally.ends;
}

int callAlliesTo(Realm& realm, const MarchRecord& rally, int count, bool alsoLate) {
    const int places = rallySizeOf(realm, allianceIdOf(realm, rally.lord));
    const int64_t fairShare = rallyRoomOf(realm, rally.lord) / places;
    const int kept = isSimulated(rally.lord) && !alsoLate ? 1 : 0;
    count = std::min(count, places - kept - 1 - int(std::ssize(membersOfRally(realm, rally.id))));
    std::vector<Uid> allies = membersOf(realm, allianceIdOf(realm, rally.lord));
    const CityPlace meeting = cityPlaceOf(realm, rally.lord);
    std::erase_if(allies, [&](Uid ally) { return cityPlaceOf(realm, ally).mapId != meeting.mapId; });
    nearestFirst(realm, meeting.tile, allies);
    const MarchOrder order{.purpose = worldMapTipButtonType_xuanZhan, .rally = rally.id};
    const bool isHostile = existing(Errand::of(rally.purpose, rally.goal)).isHostile;
    int joined = 0;
    for (const Uid ally : allies) {
        if (joined >= count) break;
        if (!isSimulated(ally) || awayFor(realm, ally) > span::day || (isHostile && isShielded(realm, ally))) continue;
        if (!alsoLate && comesTooLate(realm, ally, rally, fairShare)) break;  // the others live farther away
        const ErrCode err =
            sendBestTroops(realm, ally, order, double(fairShare) / double(std::max<int64_t>(1, marchCapacityOf(realm, ally))));
        if (err == marchErrors::rallyFull || err == marchErrors::noRoom) break;  // for all others too
        joined += !err;
    }
    return joined;
}

Uid sendAllyAgainst(Realm& realm, Uid lord, Uid enemy) {
    const MarchOrder order{.purpose = worldMapTipButtonType_gongji, .goal = cityObjectOf(realm, enemy).id};
    std::vector<Uid> allies = membersOf(realm, allianceIdOf(realm, lord));
    nearestFirst(realm, tileOf(realm, enemy), allies);
    for (const Uid ally : allies)
        if (isSimulated(ally) && !isShielded(realm, ally) && !planMarch(realm, ally, order).refusal &&
            bestProspectOf(realm, ally, order.purpose, cityObjectOf(realm, enemy)).wins && !sendBestTroops(realm, ally, order))
            return ally;
    return 0;
}
