// What a bonus acts on. Whoever lacks that, or has finished it, has no use for the bonus.
#include "base/constants/buffDef.h"
#include "base/constants/buildDef.h"
#include "base/constants/errDef.h"
#include "base/constants/wholeDefine.h"
#include "state/army/army.h"
#include "state/city/buffCtrl.h"
#include "state/city/buffs.h"
#include "state/city/city.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/research/researchRules.h"

namespace {
struct Boosted {
    int effect, speedUp;  // of the items that help it for a while, and at once; 0 for none
    ErrCode without;
    bool (*isThere)(const Realm& realm, Uid lord);
};

template <int64_t bid>
bool stands(const Realm& realm, Uid lord) {
    return buildingLevelOf(realm, lord, bid) > 0;
}

bool hasSomethingToBuild(const Realm& realm, Uid lord) {
    const City& city = realm.read<City>(lord);
    return city.hasLevelsLeft() || city.hasStarsLeft();
}
bool hasSomethingToResearch(const Realm& realm, Uid lord) { return !hasResearchedAll(realm, lord, true); }
bool hasSoldiers(const Realm& realm, Uid lord) { return upkeepOf(realm, lord) > 0; }

constexpr Boosted boosted[] = {
    {gBuffEffect::BUILD_SPEED_BOOST, gAbbrSpeedUpType::BUILD_UPGRADE, buffErrors::allIsBuilt, hasSomethingToBuild},
    {gBuffEffect::RESEARCH_SPEED_BOOST, gAbbrSpeedUpType::TECH, buffErrors::allIsResearched, hasSomethingToResearch},
    {gBuffEffect::FOOD_CONSUME_REDUCE, 0, buffErrors::nobodyEats, hasSoldiers},
    {gBuffEffect::FOOD_OUTPUT_BOOST, 0, buffErrors::fieldIsMissing, stands<BUILDID::FARM>},
    {gBuffEffect::WOOD_OUTPUT_BOOST, 0, buffErrors::fieldIsMissing, stands<BUILDID::SAWMILL>},
    {gBuffEffect::IRON_OUTPUT_BOOST, 0, buffErrors::fieldIsMissing, stands<BUILDID::IRON_MINE>},
    {gBuffEffect::MITHRIL_OUTPUT_BOOST, 0, buffErrors::fieldIsMissing, stands<BUILDID::STEEL>},
    {gBuffEffect::CRYSTAL_OUTPUT_BOOST, 0, buffErrors::fieldIsMissing, stands<BUILDID::CRYSTAL_MINE>},
};

/// Of simulated lords nobody counts what they have finished.
ErrCode whyNothingIsBoosted(const Realm& realm, Uid lord, ItemId id) {
    const int speedUp = backpackltCtrl::getSpeedUpType(id);
    const int64_t effect = buffltCtrl::getEffectOfItem(id);
    if ((!speedUp && !effect) || isSimulated(lord)) return gErrDef::Err_None;
    for (const Boosted& each : boosted)
        if (speedUp ? each.speedUp == speedUp : each.effect == effect) return each.isThere(realm, lord) ? gErrDef::Err_None : each.without;
    return gErrDef::Err_None;
}
const UselessRule nothingToBoost(whyNothingIsBoosted);
const IdleRule nothingToBoostNow(whyNothingIsBoosted);
}  // namespace
