#include "state/worldMap/marches/errand.h"

#include "base/constants/buffDef.h"
#include "base/lists.h"
#include "base/records/army.h"
#include "state/alliance/territory/buildings.h"
#include "state/items/treasures/mapLeads.h"
#include "state/kingdom/alliances.h"
#include "state/realm/existing.h"
#include "state/realm/postOnce.h"
#include "state/seasonalBattle/battleErrands.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/marches/marchReports.h"
#include "state/worldMap/worldMapDefine.h"

namespace {
std::multimap<std::pair<int, int>, Errand::Rules>& errands() {
    static std::multimap<std::pair<int, int>, Errand::Rules> byPurposeAndType;
    return byPurposeAndType;
}

std::vector<Comrades::Are>& comrades() {
    static std::vector<Comrades::Are> bonds;
    return bonds;
}

battle::Force forceOf(const Realm& realm, const MarchRecord& march, bool inRally = false) {
    battle::Force force = musterForce(realm, march.lord, march.troops, march.heroes, march.arms);
    if (inRally) force.effects[gBuffEffect::TROOP_ATTACK_BOOST] += force.effects[gBuffEffect::MASS_ATTACK_ATK_PLUS];
    return force;
}

/// A monster that lives on isn't defeated, even if these have done all that they could.
MESSAGE_WORLD_MAP_MARCH_REPORT reportOfAttack(const std::optional<battle::Monster>& monster, const battle::Result& result) {
    const int64_t taken = monster ? monster->life - result.monsterLife : 0;
    if (!monster || monster->lost + taken >= monster->whole)
        return {.ending = result.attackersWon ? MarchEnding::Victory : MarchEnding::Defeat};
    return {.ending = MarchEnding::Wounded, .lifeTaken = lifeLost(taken, monster->whole)};
}

void takeOutcome(Realm& realm, MarchRecord& march, const battle::Outcome& outcome, const MapObject& goal,
                 MESSAGE_WORLD_MAP_MARCH_REPORT report) {
    march.troops = outcome.survivors;
    std::erase_if(march.troops, [](const auto& kind) { return kind.second <= 0; });
    for (const auto& [id, count] : outcome.wounded) march.wounded[id] += count;
    addGoods(march.load, outcome.plunder);
    for (const auto& [id, count] : outcome.plunder) earn(march, gDeed::PLUNDER, id, count);
    march.stamina = 0;
    postOnceTo<MESSAGE_ARMY_INFO_UPDATE>(realm, march.lord);
    march.ending = report.ending;
    report.losses = battle::lossesOf(outcome), report.place = battlePlaceOf(goal);
    reportMarch(realm, march.lord, std::move(report));
    reportPoints(realm, march.lord, pointsOfFight(realm, march.lord, outcome));
}
}  // namespace

Errand::Errand(int purpose, std::initializer_list<int> goalTypes, Rules rules) {
    for (const int type : goalTypes) errands().insert({{purpose, type}, rules});
}

const std::multimap<std::pair<int, int>, Errand::Rules>& Errand::all() { return errands(); }

const Errand::Rules* Errand::of(int purpose, const MapObject& goal) {
    const auto standing = [](const Rules& rules) { return std::pair(rules.subType.has_value(), !rules.isStandIn); };
    const Rules* best = nullptr;
    for (auto [each, end] = errands().equal_range({purpose, goal.type}); each != end; ++each) {
        const Rules& rules = each->second;
        if (rules.subType.value_or(goal.subType) == goal.subType && (!best || standing(rules) > standing(*best))) best = &rules;
    }
    return best;
}

bool Errand::isHostile(int purpose, const MapObject& goal) {
    const Rules* rules = of(purpose, goal);
    return rules && rules->isHostile;
}

bool attacks(const MarchRecord& march) {
    return march.stage == MarchRecord::Stage::Carried || Errand::isHostile(march.purpose, march.goal);
}

int64_t Errand::Rules::endAt(const Realm& realm, const MapObject& goal) const {
    if (ends) return ends(realm, goal);
    const MapLead* lead = goal.onlyFor ? findLeadTo(realm, goal.onlyFor, goal.id) : nullptr;
    return lead ? lead->ends : goal.until;
}

MarchWork Errand::Rules::workFrom(const Realm& realm, int64_t arrival, const MapObject& goal, const MarchTroops& troops,
                                  const MarchBonus& bonus) const {
    const MarchWork whole = work ? work(realm, arrival, goal, troops, bonus) : MarchWork();
    const int64_t closes = closingTimeAt(realm, goal), left = std::max<int64_t>(0, closes - arrival);
    if (!closes || whole.seconds <= left) return whole;
    return {{whole.yield.id, whole.yield.count * left / whole.seconds}, left};
}

int64_t closingTimeAt(const Realm& realm, const MapObject& object) {
    const LandBuilding* building = findLandBuilding(realm, object.id);
    return building ? closingTimeOf(*building) : 0;
}

bool isOnSideOf(const Realm& realm, Uid lord, const MapObject& object) {
    if (object.holder == lord) return true;
    const int ownCamp = realm.read<MapMode>(lord).camp;
    const int camp = object.camp || !object.holder ? object.camp : realm.read<MapMode>(object.holder).camp;
    if (ownCamp && camp) return ownCamp == camp;
    // A march keeps its goal as it was when it set out; the lord may have changed his alliance since.
    const bool isHolders = object.holder && (object.isCity() || !object.aid);
    const int64_t aid = isHolders ? allianceIdOf(realm, object.holder) : object.aid;
    return aid && aid == allianceIdOf(realm, lord);
}

Comrades::Comrades(Are are) { comrades().push_back(are); }

bool mayReinforce(const Realm& realm, Uid lord, const MapObject& object) {
    const auto bind = [&](Comrades::Are are) { return are(realm, lord, object.holder); };
    return isOnSideOf(realm, lord, object) || (object.isCity() && std::ranges::any_of(comrades(), bind));
}

ErrCode checkNotThere(const Realm& realm, Uid lord, const MapObject& goal) {
    using namespace worldMapDefine;
    const auto searches = [&](const MarchRecord& march) {  // on his way he is nobody's guest, so helpersOf leaves him out
        return march.goal.id == goal.id && (march.purpose == worldMapTipButtonType_tansuo || march.purpose == worldMapTipButtonType_wajue);
    };
    const bool isThere = std::ranges::count(helpersOf(realm, goal.id), lord, &MarchRecord::lord) || hasMarchOut(realm, lord, searches);
    return isThere ? marchErrors::alreadyThere : 0;
}

static bool comesAsRally(const MarchRecord& leader) { return leader.purpose == worldMapDefine::worldMapTipButtonType_jijie; }

static const Errand::Rules& errandOf(const MarchRecord& leader, const MapObject& goal) {
    return existing(Errand::of(leader.purpose, goal));
}

/// Friends of the party, who guard the place where it fights a monster, look on.
static Marches guardsAgainst(const Realm& realm, const MarchRecord& leader, const MapObject& goal) {
    return errandOf(leader, goal).isHostile ? marchesAt(realm, goal.id) : Marches();
}

battle::Battle battleAt(const Realm& realm, const Marches& party, const MapObject& goal, battle::Battle battle) {
    const MarchRecord& leader = *party.front();
    const Errand::Rules& errand = errandOf(leader, goal);
    if (errand.monster) battle.monster = errand.monster(realm, party, goal);
    battle.withoutLosses = errand.isBloodless;
    for (const MarchRecord* march : party) battle.attackers.push_back(forceOf(realm, *march, comesAsRally(leader)));
    for (const MarchRecord* guard : guardsAgainst(realm, leader, goal)) battle.defenders.push_back(forceOf(realm, *guard));
    return battle;
}

battle::Result fightAt(Realm& realm, const Party& party, const MapObject& goal, Occasion occasion, battle::Battle battle) {
    const Marches guards = guardsAgainst(realm, *party.front(), goal);
    const size_t firstGuard = battle.defenders.size();
    occasion.isRally = comesAsRally(*party.front());
    battle = battleAt(realm, {party.begin(), party.end()}, goal, std::move(battle));
    const battle::Result result = fight(realm, occasion, battle);

    for (size_t i = 0; i < party.size(); ++i)
        takeOutcome(realm, *party[i], result.attackers[i], goal, reportOfAttack(battle.monster, result));
    for (size_t i = 0; i < guards.size(); ++i) {
        MarchRecord& guard = changeMarch(realm, guards[i]->id);
        takeOutcome(realm, guard, result.defenders[firstGuard + i], goal,
                    {.ending = result.attackersWon ? MarchEnding::Fell : MarchEnding::Held, .other = party.front()->lord});
        if (result.attackersWon || guard.troops.empty()) sendHome(realm, guard);
    }
    return result;
}

void addGoods(std::vector<ItemStack>& goods, const std::vector<ItemStack>& more, int64_t times) {
    for (const auto& [id, count] : more) {
        if (count * times <= 0) continue;
        auto* same = findIn(goods, id, &ItemStack::id);
        if (!same) goods.push_back({id, count * times});
        else same->count += count * times;
    }
}
