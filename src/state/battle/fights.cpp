#include "state/battle/fights.h"

#include <algorithm>
#include <set>

#include "base/constants/buffDef.h"
#include "base/records/mainCity.h"
#include "state/army/hospitals.h"
#include "state/heroes/heroes.h"
#include "state/heroes/heroltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/realm/postOnce.h"
#include "state/worldMap/marches/marches.h"

namespace {
template <class Function>
std::vector<Function>& registered() {
    static std::vector<Function> all;
    return all;
}

void addBonuses(const Realm& realm, const Occasion& occasion, battle::Battle& battle) {
    for (const auto add : registered<FightBonus::Add>()) add(realm, occasion, battle);
}

void countDeeds(Realm& realm, const std::vector<battle::Outcome>& side, bool won, bool withoutLosses) {
    std::set<Uid> counted;
    for (const battle::Outcome& outcome : side) {
        if (!isLord(realm, outcome.owner)) continue;
        if (!withoutLosses) countDeed(realm, outcome.owner, gDeed::KILL, 0, outcome.killed);
        if (won && counted.insert(outcome.owner).second) countDeed(realm, outcome.owner, gDeed::WIN, 0);
    }
}
}  // namespace

FightListener::FightListener(Hear hear) { registered<Hear>().push_back(hear); }
FightBonus::FightBonus(Add add) { registered<Add>().push_back(add); }

battle::Force musterForce(const Realm& realm, Uid lord, battle::Troops troops, const HeroList& heroes, const ArmsInfo& arms) {
    battle::Force force{.owner = lord,
                        .troops = std::move(troops),
                        .heroes = withLevels(realm, lord, heroes),
                        .arms = arms,
                        .effects = effectsOf(realm, lord),
                        .hospitalRoom = hospitalRoomOf(realm, lord)};
    for (const auto& [effect, value] : heroltCtrl::skillsOf(force.heroes, arms)) force.effects[effect] += value;
    if (hospitalOf(realm, lord)) force.effects.erase(gBuffEffect::MASSACRE);  // in a war all the fallen come back
    return force;
}

battle::Force musterDefence(const Realm& realm, Uid lord) {
    const DefencePreset wall = defendersOf(realm, lord);
    return musterForce(realm, lord, troopsOf(realm, lord), wall.heroList, wall.armsID);
}

int64_t hospitalRoomOf(const Realm& realm, Uid lord) {
    if (hospitalOf(realm, lord)) return std::numeric_limits<int32_t>::max();  // a war's has no limit
    const int64_t taken = isSimulated(lord) ? 0 : battle::countOf(woundedIn(realm, lord, 0)) + battle::countOf(woundedAwayOf(realm, lord));
    return std::max<int64_t>(0, bedsOf(realm, lord).all() - taken);
}

battle::Result foresee(const Realm& realm, Occasion occasion, battle::Battle battle) {
    addBonuses(realm, occasion, battle);
    return battle::decide(battle);
}

battle::Result fight(Realm& realm, Occasion occasion, battle::Battle battle) {
    addBonuses(realm, occasion, battle);
    battle.seed = uint64_t(realm.roll(0, std::numeric_limits<int32_t>::max()));
    battle::Result result = battle::decide(battle);
    countDeeds(realm, result.attackers, result.attackersWon, battle.withoutLosses);
    countDeeds(realm, result.defenders, !result.attackersWon, battle.withoutLosses);
    for (const auto hear : registered<FightListener::Hear>()) hear(realm, {occasion, battle, result});
    return result;
}

bool isRaid(const Realm& realm, const Fought& fought) { return fought.occasion.kind == "city" && isAtHome(realm, fought.occasion.subject); }

void sufferAtHome(Realm& realm, const battle::Outcome& outcome) {
    TroopCounts gone;
    for (const auto* troops : {&outcome.wounded, &outcome.dead})
        for (const auto& [id, count] : *troops) gone[id] -= count;
    if (!gone.empty()) changeTroops(realm, outcome.owner, gone);
    admitWounded(realm, outcome.owner, outcome.wounded);
}

void bringHome(Realm& realm, const battle::Outcome& outcome) {
    if (!outcome.survivors.empty()) changeTroops(realm, outcome.owner, outcome.survivors);
    admitWounded(realm, outcome.owner, outcome.wounded);
    if (!outcome.plunder.empty()) gain(realm, outcome.owner, outcome.plunder);
}

void admitWounded(Realm& realm, Uid lord, const battle::Troops& wounded) {
    if (wounded.empty() || isSimulated(lord)) return;
    addWounded(realm, lord, hospitalOf(realm, lord), wounded);
    postOnceTo<MESSAGE_ARMY_INFO_UPDATE>(realm, lord);
    realm.postTo(lord, MESSAGE_MAINCITYVIEW_UPDATE_HOSPTIAL_VIEW{});
}
