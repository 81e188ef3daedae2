/*
 * Foretells how a march would end and how many hospital beds it would take, using what scouts can
 * see of the other side. prospectOf joins a planned march to its rally, if any, and prospectFor
 * then either plays the battle through or, where none can be foreseen, counts who might fall.
 * bedsLeftOf runs the same forecast over the marches already under way, and both prospectOf and
 * bedsForAttacked start from the beds that these leave. The realm is only read here, so a forecast
 * can be repeated at will.
 */
#include "state/worldmap/marches/scouting.h"

#include <cmath>

#include "app/constdef/buffDef.h"
#include "app/constdef/gameIDDef.h"
#include "state/army/troopIds.h"
#include "state/items/possessions.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/worldmap/mapObjects.h"
#include "state/worldmap/marches/errand.h"
#include "state/worldmap/marches/limits.h"
#include "state/worldmap/marches/sealedGoods.h"
#include "state/worldmap/worldMapDefine.h"

static int64_t soldiersAmong(const battle::Troops& troops) {
    int64_t soldiers = 0;
    // Traps stand in the same list as soldiers but need no beds and are no foes to count, so they
    // are left out of the sum.
    for (const auto& [id, count] : troops)
        if (!serviceFunctions::isTrapID(id)) soldiers += count;
    return soldiers;
}

battle::Troops troopsSeenAt(const Realm& realm, Uid lord) {
    // Luring goes before camouflage: a lord with both effects seems to have nobody at home.
    if (effectOf(realm, lord, gBuffEffect::LURE_ENEMY)) return {};
    battle::Troops troops = troopsOf(realm, lord);
    // Traps are doubled along with the soldiers: 500 archers and 40 traps are seen as 1000 and 80.
    if (effectOf(realm, lord, gBuffEffect::CAMOUFLAGE))
        for (auto& [id, count] : troops) count *= 2;
    return troops;
}

int64_t soldiersSeenAt(const Realm& realm, Uid lord) { return soldiersAmong(troopsSeenAt(realm, lord)); }

std::vector<ItemStack> unprotectedStockOf(const Realm& realm, Uid lord) {
    std::vector<ItemStack> stock;
    if (!isAtHome(realm, lord)) return stock;
    // The same safe amount is taken off each of the four goods, not off their sum. With 5000 food,
    // 1000 of it sealed and 3000 safe, 1000 can be taken.
    const int64_t safe = protectedStockOf(realm, lord);
    for (const ItemId id : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL})
        addGoods(stock, {{id, countOf(realm, lord, id) - sealedOf(realm, lord, id) - safe}});
    return stock;
}

// A place is open if at least one of the three kinds of attack has a hostile errand there.
// Errand::of gives null for a purpose that has none at this place, which counts as closed.
bool isOpenToAttack(const MapObject& place) {
    using namespace worldMapDefine;
    constexpr int attacks[] = {worldMapTipButtonType_gongji, worldMapTipButtonType_zhanling, worldMapTipButtonType_jijie};
    return std::ranges::any_of(attacks, [&](int purpose) {
        const Errand::Rules* errand = Errand::of(purpose, place);
        return errand && errand->isHostile;
    });
}

/// There nobody attacks them: works apart from others, and a cart that he escorts.
static bool isOutOfReach(int purpose, const MapObject& goal) {
    using namespace worldMapDefine;
    constexpr int works[] = {worldMapTipButtonType_caiji, worldMapTipButtonType_tansuo, worldMapTipButtonType_wajue,
                             worldMapTipButtonType_jianzao};
    // An escort is out of reach wherever it goes. The four works are so only at places closed to
    // attack, so troops who gather where others may strike still count as ones who can fall.
    return purpose == worldMapTipButtonType_bangzhuyayun || (std::ranges::count(works, purpose) && !isOpenToAttack(goal));
}

/// As far as scouts see it, should these arrive there now, the first of them as their leader.
static battle::Battle battleAhead(const Realm& realm, const Errand::Rules& errand, const MapObject& goal, const Marches& party) {
    battle::Battle battle;
    if (goal.isCity()) {
        battle.defenders = {musterDefence(realm, goal.holder)};
        // The mustered force is the real one. Its troops are replaced by those that scouts see, so
        // that luring and camouflage mislead the forecast too.
        battle.defenders.front().troops = troopsSeenAt(realm, goal.holder);
        battle.stock = unprotectedStockOf(realm, goal.holder);
        battle.yieldsAt = cityYieldsAt;
    }
    // The first of the party stands for its leader, so the party must not be empty.
    if (errand.monster) battle.monster = errand.monster(realm, party.front()->lord, goal);
    return battleAt(realm, party, goal, std::move(battle));
}

/// How many of his soldiers there can fall in so many attacks. A city yields to each before all have fallen.
static int64_t mostToFall(const MapObject& place, int64_t soldiers, int attacks) {
    // A city yields once a share of cityYieldsAt has fallen, so at least 0.67 of the defenders
    // outlast each attack. After two attacks 0.67 * 0.67 = 0.4489 still stand, and of 1000
    // soldiers 552 at most can fall, rounded up. Elsewhere all of them can.
    const double standing = place.isCity() ? std::pow(1 - cityYieldsAt, attacks) : 0;
    return int64_t(std::ceil(double(soldiers) * (1 - standing)));
}

/// They will be turned away without a fight: the city is still safe when they arrive, or what they go for is over.
static bool isInVain(const Realm& realm, const MarchRecord& leader) {
    const MapObject& goal = leader.goal;
    const Errand::Rules* errand = Errand::of(leader.purpose, goal);
    // The errand's own end goes before that of the place. An end of 0 means that there is none,
    // hence the test for it below; an end at the very second of arrival is already too late.
    const int64_t arrival = arrivalOf(realm, leader), over = errand && errand->ends ? errand->ends(realm, goal) : goal.until;
    return (over && over <= arrival) || (goal.isCity() && isSafe(realm, goal.holder, arrival));
}

/// Enemies who are on their way there, or gather for it.
static int countAttacksOn(const Realm& realm, const MapObject& place) {
    // Marches on their way home, those of the holder's own side and those that will be turned away
    // do not count, so they raise no alarm and claim no beds.
    const auto attacks = [&](const MarchRecord& march) {
        const bool isComing = march.stage == MarchRecord::Stage::Mustering || march.stage == MarchRecord::Stage::Out;
        if (march.goal.id != place.id || !isComing || isOnSideOf(realm, march.lord, place)) return false;
        const Errand::Rules* errand = Errand::of(march.purpose, march.goal);
        return errand && errand->isHostile && !isInVain(realm, march);
    };
    return int(marchesThat(realm, attacks).size());
}

/// How that would end for him, with so many free beds.
static Prospect prospectFor(const Realm& realm, Uid lord, const MapObject& goal, const Marches& party, int64_t beds) {
    // The leader's purpose decides for the whole party, so he must come first in it.
    const int purpose = party.front()->purpose;
    const Errand::Rules* errand = Errand::of(purpose, goal);
    Prospect prospect{.isFight = errand && (errand->isHostile || errand->monster), .beds = {.free = beds}};
    const bool isHidden = goal.holder && effectOf(realm, goal.holder, gBuffEffect::ANTI_SCOUT);
    // Nothing is simulated without a fight or against a holder hidden from scouts. In the hidden
    // case foes and losses stay 0 and wins stays true: these are defaults, not a forecast, and
    // only the beds say something, namely that all whom he sends may fall.
    if (!prospect.isFight || isHidden) {
        int64_t soldiers = 0;
        for (const MarchRecord* march : party)
            if (march->lord == lord && !isOutOfReach(march->purpose, goal)) soldiers += battle::countOf(march->troops);
        const int attacks = prospect.isFight ? 0 : countAttacksOn(realm, goal);
        // At least one attack is reckoned with even if none is on its way. With 0 attacks the
        // formula for a city would let nobody fall.
        prospect.beds.mayFall = prospect.isFight ? soldiers : mostToFall(goal, soldiers, std::max(1, attacks));
        prospect.isAttacked = attacks && prospect.beds.mayFall;
        return prospect;
    }

    battle::Battle battle = battleAhead(realm, *errand, goal, party);
    int64_t sent = 0;
    // The beds must be set before the battle is foreseen, since who finds none counts among the
    // dead. Only his own forces get them; those of others in the rally are left as they are.
    for (battle::Force& force : battle.attackers)
        if (force.owner == lord) force.hospitalRoom = beds, sent += battle::countOf(force.troops);
    for (const battle::Force& force : battle.defenders) prospect.foes += soldiersAmong(force.troops);
    const Occasion occasion{goal.isCity() ? "city" : "place", goal.isCity() ? goal.holder : goal.id,
                            purpose == worldMapDefine::worldMapTipButtonType_jijie};
    const battle::Result result = foresee(realm, occasion, battle);
    const battle::Outcome own = result.of(lord);
    prospect.wins = result.attackersWon;
    // The holder must be at home, because the stores of an absent lord count as empty and would
    // make every such city look poor.
    prospect.isPoor = goal.isCity() && isAtHome(realm, goal.holder) && result.attackersWon && own.plunder.empty();
    prospect.losses = battle::countOf(own.fallen);
    prospect.dead = battle::countOf(own.dead);
    // A tenth is added for luck, but never beyond those sent: 105 foreseen losses make 116 beds,
    // or 110 if only 110 went.
    prospect.beds.mayFall = std::min(sent, int64_t(std::ceil(1.1 * double(prospect.losses))));
    return prospect;
}

// The leader is put in front, where prospectFor and battleAhead look for him. The party holds
// pointers to the marches, not copies.
static Marches withMembers(const Realm& realm, const MarchRecord& leader) {
    Marches party = membersOfRally(realm, leader.id);
    party.insert(party.begin(), &leader);
    return party;
}

int64_t bedsLeftOf(const Realm& realm, Uid lord) {
    int64_t beds = hospitalRoomOf(realm, lord);
    if (isSimulated(lord)) return beds;
    for (const MarchRecord* march : marchesOf(realm, lord)) {
        // A march in a rally is judged by the stage and goal of its leader. If he is no longer
        // found, it is passed over.
        const MarchRecord* leader = march->rally ? findMarch(realm, march->rally) : march;
        const bool isUnderWay = leader && (leader->stage == MarchRecord::Stage::Mustering || leader->stage == MarchRecord::Stage::Out);
        if (!isUnderWay || march->stage == MarchRecord::Stage::Back || isInVain(realm, *leader)) continue;
        const Prospect prospect = prospectFor(realm, lord, leader->goal, withMembers(realm, *leader), beds);
        // Each fight leaves fewer beds to the next: with 500 free and 300 who may fall in the
        // first, the second is foreseen with 200. Below 0 it does not go.
        if (prospect.isFight) beds = std::max<int64_t>(0, beds - prospect.beds.mayFall);
    }
    return beds;
}

Prospect prospectOf(const Realm& realm, Uid lord, const MarchOrder& order) {
    const MarchRecord* leader = order.rally ? findMarch(realm, order.rally) : nullptr;
    // In a rally the leader's goal counts and that of the order is ignored. If the goal is gone,
    // the answer is an empty prospect without a fight.
    const auto goal = leader ? std::optional(leader->goal) : findObject(realm, order.goal);
    if (!goal) return {};
    // This march exists only for the forecast. The party points to it, so it has to outlive the
    // call of prospectFor.
    MarchRecord own;
    own.lord = lord, own.purpose = order.purpose, own.troops = order.troops, own.heroes = order.heroes, own.arms = order.arms;
    Marches party = leader ? withMembers(realm, *leader) : Marches();
    party.push_back(&own);
    return prospectFor(realm, lord, *goal, party, bedsLeftOf(realm, lord));
}

BedsForFallen bedsForAttacked(const Realm& realm, Uid lord, const Marches& attackers) {
    // Attacks are counted by place first, because several on the same city wear down the same
    // soldiers and must not be added up one by one.
    std::map<int64_t, int> attacks;  // by place
    for (const MarchRecord* leader : attackers)
        if (!isInVain(realm, *leader)) ++attacks[leader->goal.id];
    BedsForFallen beds{.free = bedsLeftOf(realm, lord)};
    for (const auto& [id, count] : attacks) {
        const auto place = findObject(realm, id);
        if (!place) continue;
        // His true troops, not those that scouts see: he knows what he has himself.
        int64_t soldiers = id == cityObjectOf(realm, lord).id ? soldiersAmong(troopsOf(realm, lord)) : 0;
        for (const MarchRecord* march : marchesAt(realm, id))
            if (march->lord == lord) soldiers += battle::countOf(march->troops);
        beds.mayFall += mostToFall(*place, soldiers, count);
    }
    return beds;
}
