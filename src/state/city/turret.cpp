#include "base/constants/buildDef.h"
#include "state/battle/fights.h"
#include "state/city/cityltCtrl.h"
#include "state/kingdom/lords.h"

/// Who storms a city is shot at from its tower as long as the battle lasts.
static const FightBonus turret([](const Realm& realm, Occasion occasion, battle::Battle& battle) {
    constexpr int64_t shots = 100;
    const cityltCtrl::Building* tower = cityltCtrl::building(BUILDID::TURRET);
    if (occasion.kind != "city" || !tower || castleLevelOf(realm, occasion.subject) < tower->opens) return;
    const auto* level = cityltCtrl::level(BUILDID::TURRET, buildingLevelOf(realm, occasion.subject, BUILDID::TURRET));
    if (!level) return;
    battle.tower = battle::Monster{.attack = shots * level->gain(gBuildGain::ATTACK),
                                   .life = shots * (level->gain(gBuildGain::DEFENSE) + level->gain(gBuildGain::LIFE)),
                                   .isBuilding = true};
});
