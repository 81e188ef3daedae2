#include "state/worldmap/marches/prospects.h"

#include <cmath>

#include "app/constdef/buffDef.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/worldmap/mapObjects.h"
#include "state/worldmap/marches/errand.h"
#include "state/worldmap/marches/limits.h"
#include "state/worldmap/marches/scouting.h"
#include "state/worldmap/worldMapDefine.h"

using Stage = MarchRecord::Stage;

/// It will fight when it arrives: the city is no longer safe then, and what it goes for isn't over.
static bool bringsFight(const Realm& realm, const MarchRecord& leader) {
    const MapObject& goal = leader.goal;
    const Errand::Rules* errand = leader.isComing() ? Errand::of(leader.purpose, goal) : nullptr;
    if (!errand || !errand->isFight()) return false;
    const int64_t arrival = arrivalOf(realm, leader), over = errand->ends ? errand->ends(realm, goal) : goal.until;
    return (!over || arrival < over) && !(goal.isCity() && isSafe(realm, goal.holder, arrival));
}

bool isThreat(const Realm& realm, const MarchRecord& march) {
    const Errand::Rules* errand = march.isComing() ? Errand::of(march.purpose, march.goal) : nullptr;
    return errand && errand->isHostile && !isOnSideOf(realm, march.lord, march.goal);
}

bool isAttack(const Realm& realm, const MarchRecord& march) { return isThreat(realm, march) && bringsFight(realm, march); }

// --- Who is attacked

namespace {
constexpr int64_t forever = std::numeric_limits<int64_t>::max();

/// Soldiers who are at a place for a time.
struct Stay {
    MapObject place;
    int64_t soldiers = 0, from = 0, until = forever;
};

int attacksOn(const Realm& realm, const Stay& stay) {
    const auto findsThem = [&](const MarchRecord& march) {
        if (march.goal.id != stay.place.id || !isAttack(realm, march)) return false;
        const int64_t arrival = arrivalOf(realm, march);
        return stay.from <= arrival && arrival <= stay.until;
    };
    return int(marchesThat(realm, findsThem).size());
}

/// How many of them can fall in so many attacks. A city yields to each before all have fallen.
int64_t mostToFall(const Stay& stay, int attacks) {
    const double falls = stay.place.isCity() ? cityYieldsAt : 1;
    return int64_t(std::ceil(double(stay.soldiers) * (1 - std::pow(1 - falls, attacks))));
}

/// Where his soldiers are, and where they will stay. Whoever goes to fight may be home again soon after.
std::vector<Stay> staysOf(const Realm& realm, Uid lord, const Leaving& leaving) {
    const MapObject city = cityObjectOf(realm, lord);
    std::vector<Stay> stays{{city, soldiersAmong(troopsOf(realm, lord)) - leaving.soldiers}, {city, leaving.soldiers, leaving.back}};
    for (const MarchRecord* march : marchesOf(realm, lord)) {
        const int64_t soldiers = battle::countOf(march->troops);
        const Errand::Rules* errand = march->stage == Stage::Out ? Errand::of(march->purpose, march->goal) : nullptr;
        if (march->stage == Stage::AtWork) stays.push_back({march->goal, soldiers, 0, march->ends ? march->ends : forever});
        else stays.push_back({errand && !errand->isFight() ? march->goal : city, soldiers, march->ends});
    }
    return stays;
}

/// Others may come there and fight whoever works or stands guard.
bool isOpenToAttack(const MapObject& place) {
    using namespace worldMapDefine;
    constexpr int attacks[] = {worldMapTipButtonType_gongji, worldMapTipButtonType_zhanling, worldMapTipButtonType_jijie};
    return std::ranges::any_of(attacks, [&](int purpose) {
        const Errand::Rules* errand = Errand::of(purpose, place);
        return errand && errand->isHostile;
    });
}

/// While nobody comes yet, they need beds for one attack.
Prospect prospectOfStay(const Realm& realm, const Stay& stay, int64_t beds) {
    if (!isOpenToAttack(stay.place)) return {.beds = {.free = beds}};
    const int attacks = attacksOn(realm, stay);
    return {.isAttacked = attacks > 0,
            .isTooLate = !attacks && attacksOn(realm, {stay.place}),
            .beds = {.free = beds, .mayFall = mostToFall(stay, std::max(1, attacks))}};
}

// --- Who fights

/// As far as scouts see it, should these arrive there now, the first of them as their leader.
battle::Battle battleAhead(const Realm& realm, const MapObject& goal, const Marches& party) {
    battle::Battle battle;
    if (goal.isCity()) {
        battle.defenders = {musterDefence(realm, goal.holder)};
        battle.defenders.front().troops = troopsSeenAt(realm, goal.holder);
        battle.stock = unprotectedStockOf(realm, goal.holder);
        battle.yieldsAt = cityYieldsAt;
    }
    return battleAt(realm, party, goal, std::move(battle));
}

/// How it would end for one lord of the party, with so many free beds.
Prospect prospectOfFight(const Realm& realm, Uid lord, const MapObject& goal, const Marches& party, int64_t beds) {
    Prospect prospect{.isFight = true, .beds = {.free = beds}};
    int64_t sent = 0;
    for (const MarchRecord* march : party)
        if (march->lord == lord) sent += battle::countOf(march->troops);
    prospect.beds.mayFall = sent;
    if (goal.holder && effectOf(realm, goal.holder, gBuffEffect::ANTI_SCOUT)) return prospect;

    battle::Battle battle = battleAhead(realm, goal, party);
    for (battle::Force& force : battle.attackers)
        if (force.owner == lord) force.hospitalRoom = beds;
    for (const battle::Force& force : battle.defenders) prospect.foes += soldiersAmong(force.troops);
    const Occasion occasion{goal.isCity() ? "city" : "place", goal.isCity() ? goal.holder : goal.id,
                            party.front()->purpose == worldMapDefine::worldMapTipButtonType_jijie};
    const battle::Result result = foresee(realm, occasion, battle);
    const battle::Outcome own = result.of(lord);
    prospect.wins = result.attackersWon;
    prospect.isPoor = goal.isCity() && isAtHome(realm, goal.holder) && result.attackersWon && own.plunder.empty();
    prospect.losses = battle::countOf(own.fallen);
    prospect.dead = battle::countOf(own.dead);
    prospect.beds.mayFall = std::min(sent, int64_t(std::ceil(1.1 * double(prospect.losses))));
    return prospect;
}

Marches withMembers(const Realm& realm, const MarchRecord& leader) {
    Marches party = membersOfRally(realm, leader.id);
    party.insert(party.begin(), &leader);
    return party;
}
}  // namespace

// --- Beds

BedsForFallen bedsForAttacked(const Realm& realm, Uid lord, const Leaving& leaving) {
    BedsForFallen beds{.free = hospitalRoomOf(realm, lord)};
    for (const MarchRecord* march : marchesOf(realm, lord)) {
        const MarchRecord* leader = march->rally ? findMarch(realm, march->rally) : march;
        if (!leader || !bringsFight(realm, *leader)) continue;
        const int64_t mayFall = prospectOfFight(realm, lord, leader->goal, withMembers(realm, *leader), beds.free).beds.mayFall;
        beds.free = std::max<int64_t>(0, beds.free - mayFall);
    }
    for (const Stay& stay : staysOf(realm, lord, leaving)) beds.mayFall += mostToFall(stay, attacksOn(realm, stay));
    return beds;
}

int64_t bedsLeftOf(const Realm& realm, Uid lord, const Leaving& leaving) {
    if (isSimulated(lord)) return hospitalRoomOf(realm, lord);
    const BedsForFallen attacked = bedsForAttacked(realm, lord, leaving);
    return std::max<int64_t>(0, attacked.free - attacked.mayFall);
}

Prospect prospectOf(const Realm& realm, Uid lord, const MarchOrder& order) {
    const MarchRecord* leader = order.rally ? findMarch(realm, order.rally) : nullptr;
    const auto goal = leader ? std::optional(leader->goal) : findObject(realm, order.goal);
    if (!goal) return {};
    const Errand::Rules* errand = Errand::of(leader ? leader->purpose : order.purpose, *goal);
    const bool isFight = errand && errand->isFight();
    const int64_t soldiers = battle::countOf(order.troops), arrival = realm.now() + secondsTo(realm, lord, order, *goal);
    const int64_t beds = bedsLeftOf(realm, lord, {soldiers, isFight ? arrival : forever});
    if (!isFight && leader) return {.beds = {.free = beds}};  // whoever escorts a cart stays nowhere
    if (!isFight) return prospectOfStay(realm, {*goal, soldiers, arrival}, beds);

    MarchRecord own;
    own.lord = lord, own.purpose = order.purpose, own.troops = order.troops, own.heroes = order.heroes, own.arms = order.arms;
    Marches party = leader ? withMembers(realm, *leader) : Marches();
    party.push_back(&own);
    return prospectOfFight(realm, lord, *goal, party, beds);
}
