#include "state/worldMap/marches/limits.h"

#include "base/constants/allianceTerritoryDef.h"
#include "base/constants/armyDef.h"
#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/gameConstantVarDef.h"
#include "state/army/armyltCtrl.h"
#include "state/army/troopIds.h"
#include "state/battle/battle.h"
#include "state/city/cityltCtrl.h"
#include "state/city/raisedGains.h"
#include "state/developer/virtualBuff.h"
#include "state/heroes/heroes.h"
#include "state/heroes/heroltCtrl.h"
#include "state/kingdom/allianceEffects.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gBuffEffect;

namespace {
constexpr double secondsPerTile = 42;  // at speed 1; infantry has 7
constexpr int64_t shortestWalk = 3;    // s

int64_t buildingGain(const Realm& realm, Uid lord, int64_t bid, int gain) {
    const cityltCtrl::Level* level = cityltCtrl::level(bid, buildingLevelOf(realm, lord, bid));
    return level ? level->gain(gain) : 0;
}
int64_t raisedOf(const Realm& realm, Uid lord, int64_t bid, int gain) {
    return raisedGain(realm, lord, gain, buildingGain(realm, lord, bid, gain));
}
double shownLevelOf(ItemId troop) { return serviceFunctions::getArmyViewLev(troop).value_or(0) / 10.; }
}  // namespace

int marchQueuesOf(const Realm& realm, Uid lord) {
    const int64_t own = buildingGain(realm, lord, BUILDID::CASTLE, gBuildGain::MARCHES);
    return std::min(MAX_MARCH_TROOP, int(own) + effectOf(realm, lord, cityltCtrl::marchesEffect));
}

int64_t marchCapacityOf(const Realm& realm, Uid lord, const HeroList& heroes, const ArmsInfo& arms) {
    const int64_t base = buildingGain(realm, lord, BUILDID::CASTLE, gBuildGain::MARCH_TROOPS) +
                         buildingGain(realm, lord, BUILDID::DRILL_GROUDS, gBuildGain::MARCH_TROOPS);
    return raisedGain(realm, lord, gBuildGain::MARCH_TROOPS, base) + effectOf(realm, lord, MARCH_TROOP_TOTAL_BOOST) +
           heroltCtrl::capacityOf(withLevels(realm, lord, heroes), arms);
}

int64_t rallyRoomOf(const Realm& realm, Uid leader) {
    return raisedOf(realm, leader, BUILDID::HALL_OF_WAR, gBuildGain::RALLY_TROOPS) + effectOf(realm, leader, RALLY_TROOP_TOTAL_BOOST);
}
int rallySizeOf(const Realm& realm, int64_t aid) {
    constexpr int fewest = 5, placesForOne = 10;
    return std::max(fewest, memberLimitOf(realm, aid) / placesForOne) + allianceEffectOf(realm, aid, gAllianceEffect::RALLY_SIZE);
}
bool isRallyFull(const Realm& realm, const MarchRecord& leader) {
    return std::ssize(membersOfRally(realm, leader.id)) + 1 >= rallySizeOf(realm, allianceIdOf(realm, leader.lord));
}
int64_t embassyRoomOf(const Realm& realm, Uid lord) { return raisedOf(realm, lord, BUILDID::EMBASSY, gBuildGain::REINFORCEMENTS); }
int64_t marketLoadOf(const Realm& realm, Uid lord) { return buildingGain(realm, lord, BUILDID::MARKET, gBuildGain::MARKET_LOAD); }
int64_t marketTaxOf(const Realm& realm, Uid lord) { return buildingGain(realm, lord, BUILDID::MARKET, gBuildGain::MARKET_TAX); }
int64_t protectedStockOf(const Realm& realm, Uid lord) { return raisedOf(realm, lord, BUILDID::DEPOT, gBuildGain::PROTECTED); }

bool isNewLord(const Realm& realm, Uid lord) { return castleLevelOf(realm, lord) < CASTLE_LV6_LIMITED; }
bool isSafe(const Realm& realm, Uid lord, int64_t later) { return shieldEndOf(realm, lord) > later || isNewLord(realm, lord); }

static constexpr int64_t paceEffects[] = {MARCH_SPEED_BOOST, MARCH_MONSTER_SPEED_BOOST, MARCH_SPEED_REDUCE, MASS_ATTACK_SPEED_UP};
const std::span<const int64_t> MarchBonus::ofPace = paceEffects;

MarchBonus::MarchBonus(const Realm& realm, Uid lord, const HeroList& heroes, const ArmsInfo& arms, std::span<const int64_t> wanted)
    : lord(lord), effects(effectsOf(realm, lord, wanted)) {
    for (const auto& [effect, value] : heroltCtrl::skillsOf(withLevels(realm, lord, heroes), arms)) effects[effect] += value;
}

int64_t MarchBonus::secondsFor(const MarchWay& way, const MarchTroops& troops, int goalType, bool leadsRally, int64_t pace) const {
    for (const auto& [id, count] : troops)
        if (armyltCtrl::troop(id) && count > 0) pace = std::clamp<int64_t>(int64_t(armyltCtrl::withSkills(id, ARMY_ATTR::SPEED)), 1, pace);
    const bool hunts = goalType == gMapObjTypeDef::mapObjTypeNpc || goalType == gMapObjTypeDef::mapObjTypeBoss;
    const MarchBonus& bonus = *this;
    const int64_t faster =
        1000 + bonus[MARCH_SPEED_BOOST] + (hunts ? bonus[MARCH_MONSTER_SPEED_BOOST] : 0) + (leadsRally ? bonus[MASS_ATTACK_SPEED_UP] : 0);
    const double seconds = way.effort() * secondsPerTile / double(pace) * double(1000 + bonus[MARCH_SPEED_REDUCE]) / double(faster);
    return std::max<int64_t>(shortestWalk, std::llround(seconds));
}

int64_t MarchBonus::loadOf(const MarchTroops& troops) const { return battle::loadOf(troops, effects); }

int64_t secondsTo(const Realm& realm, Uid lord, const MarchOrder& order, const MapObject& goal) {
    const MapObject city = cityObjectOf(realm, lord);
    const MarchWay way = MarchWay::between(city.mapId, MapPlace::middleOf(city.area()), MapPlace::middleOf(goal.area()));
    return MarchBonus(realm, lord, order.heroes, order.arms, MarchBonus::ofPace)
        .secondsFor(way, order.troops, goal.type, order.purpose == worldMapDefine::worldMapTipButtonType_jijie);
}

bool mayJoinUnder(const RallyTerms& terms, ItemId troop) {
    return !terms.barredClasses.contains(serviceFunctions::getArmyTypeByArmyId(troop).value_or(0)) &&
           shownLevelOf(troop) >= terms.lowestLevel;
}

MarchTroops bestTroopsOf(const Realm& realm, Uid lord, int64_t most, const RallyTerms& terms) {
    std::vector<TroopCount> kinds;
    for (const auto& [id, count] : troopsOf(realm, lord))
        if (!serviceFunctions::isTrapID(id) && mayJoinUnder(terms, id)) kinds.push_back({id, count});
    std::ranges::stable_sort(kinds, std::greater{}, [](const TroopCount& kind) { return shownLevelOf(kind.id); });
    MarchTroops best;
    for (const auto& [id, count] : kinds)
        if (const int64_t taken = std::min(count, most); taken > 0) best[id] = taken, most -= taken;
    return best;
}
