#include "state/worldMap/marches/prospects.h"

#include <cmath>

#include "base/constants/buffDef.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/scouting.h"
#include "state/worldMap/worldMapDefine.h"

using Stage = MarchRecord::Stage;

/// It will fight when it arrives, since nothing is over by then. `unshielded` is a lord whose shield will have fallen.
static bool bringsFight(const Realm& realm, const MarchRecord& leader, Uid unshielded = 0) {
    const Errand::Rules* errand = leader.isComing() ? Errand::of(leader.purpose, leader.goal) : nullptr;
    if (!errand || !errand->isFight()) return false;
    const int64_t arrival = arrivalOf(realm, leader), over = errand->endAt(realm, leader.goal);
    if (over && over <= arrival) return false;
    return !(leader.goal.holder == unshielded ? whyInVain(realm, leader) : whyInVain(realm, leader, arrival));
}

bool isThreat(const Realm& realm, const MarchRecord& march) {
    return march.isComing() && Errand::isHostile(march.purpose, march.goal) && !isOnSideOf(realm, march.lord, march.goal) &&
           !whyInVain(realm, march);
}

bool isAttack(const Realm& realm, const MarchRecord& march) { return isThreat(realm, march) && bringsFight(realm, march); }

// --- Where his soldiers are, and who finds them there

namespace {
constexpr int64_t forever = std::numeric_limits<int64_t>::max();

/// Soldiers are at a place for a time.
struct Stay {
    MapObject place;
    int64_t from = 0, until = forever;
};

const Errand::Rules* errandFor(const Realm& realm, const MarchRecord& march) {
    const MarchRecord& leader = leaderOf(realm, march);
    return Errand::of(leader.purpose, leader.goal);
}

/// Whoever goes to help others, or takes a place, stays there; how long builders do is known when they have arrived.
Stay stayAtGoal(const Realm& realm, const MarchRecord& march) {
    using namespace worldMapDefine;
    constexpr int toHelp[] = {worldMapTipButtonType_shibingYuabzhu, worldMapTipButtonType_xiefang, worldMapTipButtonType_jianzao};
    if (march.stage == Stage::AtWork) {
        const int64_t ends = stageEndOf(realm, march);
        return {march.goal, march.began, ends ? ends : forever};
    }
    const MarchRecord& leader = leaderOf(realm, march);
    Stay stay{leader.goal, arrivalOf(realm, leader)};
    if (std::ranges::count(toHelp, leader.purpose) || Errand::of(worldMapTipButtonType_zhanling, stay.place)) return stay;
    const Errand::Rules* errand = errandFor(realm, march);
    stay.until = stay.from;
    if (errand) {
        const MarchBonus bonus(realm, march.lord, march.heroes, march.arms);
        stay.until += errand->workFrom(realm, stay.from, stay.place, march.troops, bonus).seconds;
    }
    return stay;
}

/// At its goal, and then in the city again, unless it is beaten or recalled.
std::vector<Stay> staysOf(const Realm& realm, const MarchRecord& march) {
    const MapObject city = cityObjectOf(realm, march.lord);
    if (march.stage == Stage::Back) return {{city, march.ends}};
    const Stay atGoal = stayAtGoal(realm, march);
    if (atGoal.until == forever) return {atGoal};
    const MarchOrder back{.troops = march.troops, .heroes = march.heroes, .arms = march.arms};
    return {atGoal, {city, atGoal.until + secondsTo(realm, march.lord, back, atGoal.place)}};
}

/// Enemies of his who will fight where they arrive. Who `losesShield` can no longer count on it.
Marches attackersOf(const Realm& realm, Uid lord, bool losesShield = false) {
    const MapObject city = cityObjectOf(realm, lord);
    return marchesThat(realm, [&](const MarchRecord& march) {
        return isThreat(realm, march) && !isOnSideOf(realm, march.lord, city) && bringsFight(realm, march, losesShield ? lord : 0);
    });
}

int attacksOn(const Realm& realm, const Stay& stay, const Marches& attackers) {
    return int(std::ranges::count_if(attackers, [&](const MarchRecord* march) {
        const int64_t arrival = arrivalOf(realm, *march);
        return march->goal.id == stay.place.id && stay.from <= arrival && arrival < stay.until;
    }));
}

/// How many of so many can fall there in those attacks. A city yields to each before all have fallen.
int64_t mostToFall(int64_t soldiers, const MapObject& place, int attacks) {
    const double falls = place.isCity() ? cityYieldsAt : 1;
    return int64_t(std::ceil(double(soldiers) * (1 - std::pow(1 - falls, attacks))));
}

/// Others may come there and fight whoever works or stands guard.
bool isOpenToAttack(const MapObject& place) {
    using namespace worldMapDefine;
    constexpr int attacks[] = {worldMapTipButtonType_gongji, worldMapTipButtonType_zhanling, worldMapTipButtonType_jijie};
    return std::ranges::any_of(attacks, [&](int purpose) { return Errand::isHostile(purpose, place); });
}

/// While nobody comes yet, they need beds for one attack. Whoever arrives after it is too late, unless he goes to build.
Prospect prospectOfStay(const Realm& realm, const MarchRecord& sent, int64_t beds) {
    const Stay stay = stayAtGoal(realm, sent);
    if (!isOpenToAttack(stay.place) || stay.from == stay.until) return {.beds = {.free = beds}};
    const Marches attackers = attackersOf(realm, sent.lord);
    const int attacks = attacksOn(realm, stay, attackers);
    return {.meetsEnemies = attacks > 0,
            .isTooLate = !attacks && !isUnderConstruction(stay.place) && attacksOn(realm, {stay.place, 0, stay.from}, attackers),
            .beds = {.free = beds, .mayFall = mostToFall(battle::countOf(sent.troops), stay.place, std::max(1, attacks))}};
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
    Prospect prospect{.meetsEnemies = true, .beds = {.free = beds}};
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
    constexpr int scratch = 10;  // per mille of its life
    if (const auto& monster = battle.monster; monster && !result.attackersWon)
        prospect.isVain = lifeLost(monster->life - result.monsterLife, monster->whole) < scratch;
    prospect.losses = battle::countOf(own.fallen);
    prospect.dead = battle::countOf(own.dead);
    prospect.beds.mayFall = std::min(sent, int64_t(std::ceil(1.1 * double(prospect.losses))));
    return prospect;
}

/// One of which he has to be asked, before one that may only come; then the one in which more may fall.
bool isGreaterDanger(const Prospect& one, const Prospect& other) {
    const auto danger = [](const Prospect& each) { return std::pair(each.meetsEnemies && !each.beds.areEnough(), each.beds.mayFall); };
    return danger(one) > danger(other);
}

Marches withMembers(const Realm& realm, const MarchRecord& leader) {
    Marches party = membersOfRally(realm, leader.id);
    party.insert(party.begin(), &leader);
    return party;
}

/// Of those who are on their way to a fight.
int64_t mostToFallAhead(const Realm& realm, const MarchRecord& march, int64_t beds) {
    const MarchRecord& leader = leaderOf(realm, march);
    if (!bringsFight(realm, leader)) return 0;
    return prospectOfFight(realm, march.lord, leader.goal, withMembers(realm, leader), beds).beds.mayFall;
}
}  // namespace

// --- Beds

BedsForFallen bedsForAttacked(const Realm& realm, Uid lord, const MarchRecord* sent) {
    const Errand::Rules* errand = sent ? errandFor(realm, *sent) : nullptr;
    const Marches attackers = attackersOf(realm, lord, errand && errand->isHostile);
    BedsForFallen beds{.free = hospitalRoomOf(realm, lord)};
    const auto await = [&](int64_t soldiers, const std::vector<Stay>& stays) {
        for (const Stay& stay : stays) {
            const int64_t mayFall = mostToFall(soldiers, stay.place, attacksOn(realm, stay, attackers));
            beds.mayFall += mayFall, soldiers -= mayFall;
        }
    };

    for (const MarchRecord* march : marchesOf(realm, lord)) {
        const int64_t mayFall = mostToFallAhead(realm, *march, beds.free);
        beds.free = std::max<int64_t>(0, beds.free - mayFall);
        if (!attackers.empty()) await(battle::countOf(march->troops) - mayFall, staysOf(realm, *march));
    }
    if (attackers.empty()) return beds;
    int64_t atHome = soldiersAmong(troopsOf(realm, lord));
    if (sent) {
        const int64_t leaving = battle::countOf(sent->troops);
        std::vector<Stay> stays = staysOf(realm, *sent);
        stays.erase(stays.begin());  // what awaits them there is their own prospect
        await(leaving, stays);
        atHome -= leaving;
    }
    await(atHome, {{cityObjectOf(realm, lord)}});
    return beds;
}

int64_t bedsLeftOf(const Realm& realm, Uid lord, const MarchRecord* sent) {
    if (isSimulated(lord)) return hospitalRoomOf(realm, lord);
    const BedsForFallen attacked = bedsForAttacked(realm, lord, sent);
    return std::max<int64_t>(0, attacked.free - attacked.mayFall);
}

Prospect prospectOf(const Realm& realm, Uid lord, const MarchOrder& order) {
    const SteadyEffects effects;
    const MarchRecord* leader = order.rally ? findMarch(realm, order.rally) : nullptr;
    const auto goal = leader ? std::optional(leader->goal) : findObject(realm, order.goal);
    if (!goal) return {};
    MarchRecord sent;
    sent.lord = lord, sent.purpose = order.purpose, sent.goal = *goal, sent.rally = order.rally;
    sent.troops = order.troops, sent.heroes = order.heroes, sent.arms = order.arms;
    sent.ends = realm.now() + secondsTo(realm, lord, order, *goal);
    if (leadsRally(sent)) sent.ends += order.terms.minutes * span::minute;

    const int64_t beds = bedsLeftOf(realm, lord, &sent);
    const Errand::Rules* errand = errandFor(realm, sent);
    const Prospect stay = prospectOfStay(realm, sent, beds);
    if (!errand || !errand->isFight()) return stay;
    Marches party = leader ? withMembers(realm, *leader) : Marches();
    party.push_back(&sent);
    Prospect prospect = prospectOfFight(realm, lord, *goal, party, beds);
    if (isGreaterDanger(stay, prospect)) prospect.meetsEnemies = stay.meetsEnemies, prospect.beds = stay.beds;
    return prospect;
}
