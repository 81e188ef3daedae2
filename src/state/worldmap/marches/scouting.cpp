#include "state/worldmap/marches/scouting.h"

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
    for (const auto& [id, count] : troops)
        if (!serviceFunctions::isTrapID(id)) soldiers += count;
    return soldiers;
}

battle::Troops troopsSeenAt(const Realm& realm, Uid lord) {
    if (effectOf(realm, lord, gBuffEffect::LURE_ENEMY)) return {};
    battle::Troops troops = troopsOf(realm, lord);
    if (effectOf(realm, lord, gBuffEffect::CAMOUFLAGE))
        for (auto& [id, count] : troops) count *= 2;
    return troops;
}

int64_t soldiersSeenAt(const Realm& realm, Uid lord) { return soldiersAmong(troopsSeenAt(realm, lord)); }

std::vector<ItemStack> unprotectedStockOf(const Realm& realm, Uid lord) {
    std::vector<ItemStack> stock;
    if (!isAtHome(realm, lord)) return stock;
    const int64_t safe = protectedStockOf(realm, lord);
    for (const ItemId id : {gIDDef::FOOD, gIDDef::WOOD, gIDDef::IRON, gIDDef::MITHRIL})
        addGoods(stock, {{id, countOf(realm, lord, id) - sealedOf(realm, lord, id) - safe}});
    return stock;
}

bool isOpenToAttack(const MapObject& place) {
    using namespace worldMapDefine;
    constexpr int attacks[] = {worldMapTipButtonType_gongji, worldMapTipButtonType_zhanling, worldMapTipButtonType_jijie};
    return std::ranges::any_of(attacks, [&](int purpose) {
        const Errand::Rules* errand = Errand::of(purpose, place);
        return errand && errand->isHostile;
    });
}

/// How it would end for him if these arrived there now, the first of them as their leader, and so many of his free beds were taken by then.
static Prospect foresee(const Realm& realm, Uid lord, const MapObject& goal, const Marches& party, int64_t bedsTaken = 0) {
    const int purpose = party.front()->purpose;
    const Errand::Rules* errand = Errand::of(purpose, goal);
    if (!errand || !(errand->isHostile || errand->monster)) return {};
    if (goal.holder && effectOf(realm, goal.holder, gBuffEffect::ANTI_SCOUT)) return {};

    battle::Battle battle;
    if (goal.isCity()) {
        battle.defenders = {musterDefence(realm, goal.holder)};
        battle.defenders.front().troops = troopsSeenAt(realm, goal.holder);
        battle.stock = unprotectedStockOf(realm, goal.holder);
        battle.yieldsAt = cityYieldsAt;
    }
    if (errand->monster) battle.monster = errand->monster(realm, party.front()->lord, goal);
    battle = battleAt(realm, party, goal, std::move(battle));
    for (battle::Force& force : battle.attackers)
        if (force.owner == lord) force.hospitalRoom -= bedsTaken;
    const Occasion occasion{goal.isCity() ? "city" : "place", goal.isCity() ? goal.holder : goal.id,
                            purpose == worldMapDefine::worldMapTipButtonType_jijie};
    const battle::Result result = foresee(realm, occasion, battle);
    Prospect prospect{.wins = result.attackersWon,
                      .isPoor = goal.isCity() && isAtHome(realm, goal.holder) && result.attackersWon && result.of(lord).plunder.empty(),
                      .losses = battle::countOf(result.of(lord).fallen),
                      .dead = battle::countOf(result.of(lord).dead)};
    for (const battle::Force& force : battle.defenders) prospect.foes += soldiersAmong(force.troops);
    return prospect;
}

static Marches withMembers(const Realm& realm, const MarchRecord& leader) {
    Marches party = membersOfRally(realm, leader.id);
    party.insert(party.begin(), &leader);
    return party;
}

static int64_t whoWouldFallOf(const Realm& realm, Uid lord) {
    int64_t fallen = 0;
    for (const MarchRecord* march : marchesOf(realm, lord)) {
        const MarchRecord* leader = march->rally ? findMarch(realm, march->rally) : march;
        const bool isToFight = leader && (leader->stage == MarchRecord::Stage::Mustering || leader->stage == MarchRecord::Stage::Out);
        if (isToFight && march->stage != MarchRecord::Stage::Back)
            fallen += foresee(realm, lord, leader->goal, withMembers(realm, *leader)).losses;
    }
    return fallen;
}

Prospect prospectOf(const Realm& realm, Uid lord, const MarchOrder& order) {
    const MarchRecord* leader = order.rally ? findMarch(realm, order.rally) : nullptr;
    const auto goal = leader ? std::optional(leader->goal) : findObject(realm, order.goal);
    if (!goal) return {};
    MarchRecord own;
    own.lord = lord, own.purpose = order.purpose, own.troops = order.troops, own.heroes = order.heroes, own.arms = order.arms;
    Marches party = leader ? withMembers(realm, *leader) : Marches();
    party.push_back(&own);
    const int64_t elsewhere = isSimulated(lord) ? 0 : whoWouldFallOf(realm, lord);  // the others never lack beds
    Prospect prospect = foresee(realm, lord, *goal, party, elsewhere);
    prospect.elsewhere = elsewhere;
    return prospect;
}
