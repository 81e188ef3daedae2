#include "state/city/raisedGains.h"

#include "base/constants/buffDef.h"
#include "state/city/cityltCtrl.h"
#include "state/kingdom/effects.h"
#include "state/research/technologies.h"

int64_t raisedGain(const Realm& realm, Uid lord, int gain, int64_t given) {
    static const std::map<int, int64_t> boosts{{gBuildGain::CAPACITY, gBuffEffect::WOUNDED_SOLDIER_LIMIT_BOOST},
                                               {gBuildGain::PROTECTED, gBuffEffect::RESOURCE_PROTECT_BOOST},
                                               {gBuildGain::MARCH_TROOPS, gBuffEffect::MARCH_LIMIT_BOOST},
                                               {gBuildGain::REINFORCEMENTS, gBuffEffect::REINFORCEMENTS_MAX_COUNT},
                                               {gBuildGain::RALLY_TROOPS, gBuffEffect::HALLOFWAR_ARMY_UP_PERCENT},
                                               {gBuildGain::TRAPS, researchEffect::TRAP_CAPACITY_BOOST}};
    const auto boost = boosts.find(gain);
    return boost == boosts.end() ? given : given + given * effectOf(realm, lord, boost->second) / 1000;
}
