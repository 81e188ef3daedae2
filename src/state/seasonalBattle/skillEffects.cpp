#include "state/seasonalBattle/skillEffects.h"

#include <algorithm>

#include "base/constants/atlantisWarDef.h"
#include "base/constants/errDef.h"
#include "state/army/hospitals.h"
#include "state/kingdom/lords.h"
#include "state/seasonalBattle/battleBoosts.h"
#include "state/seasonalBattle/battleErrors.h"
#include "state/seasonalBattle/seasonalBattle.h"
#include "state/seasonalWar/warSkills.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/marches/marches.h"

namespace {
ErrCode bringThere(Realm& realm, const Marches& marches) {
    if (marches.empty()) return battleErrors::nothingToDo;
    std::vector<int64_t> ids;
    for (const MarchRecord* march : marches) ids.push_back(march->id);
    for (const int64_t id : ids) finishStage(realm, id);
    return gErrDef::Err_None;
}

/// Of those who would still be let in, the one that has the longest way before it.
ErrCode bringLastMarch(Realm& realm, Uid lord) {
    Marches marches = marchesOf(realm, lord);
    std::erase_if(marches, [&](const MarchRecord* march) { return march->stage != MarchRecord::Stage::Out || whyInVain(realm, *march); });
    if (marches.size() > 1) marches = {*std::ranges::max_element(marches, {}, &MarchRecord::ends)};
    return bringThere(realm, marches);
}

ErrCode bringMembers(Realm& realm, Uid lord) {
    return bringThere(realm, marchesThat(realm, [&](const MarchRecord& march) {
                          return march.rally && leaderOf(realm, march).lord == lord && march.stage == MarchRecord::Stage::Out;
                      }));
}

ErrCode raiseSoldiers(Realm& realm, Uid lord, int64_t count) {
    const MarchTroops best = bestTroopsOf(realm, lord, 1);
    if (best.empty()) return battleErrors::nothingToDo;
    changeTroops(realm, lord, {{best.begin()->first, count}});
    return gErrDef::Err_None;
}

ErrCode healAtOnce(Realm& realm, Uid lord, int64_t most) {
    if (seasonalBattle(realm).isFoughtOut()) return battleErrors::healsForNothing;
    if (healStrongest(realm, most)) return gErrDef::Err_None;
    return woundedAwayOf(realm, lord).empty() ? battleErrors::nothingToDo : battleErrors::woundedComing;
}
}  // namespace

ErrCode applyWarSkill(Realm& realm, Uid lord, const AtlantisSkill& skill) {
    using namespace ATLANTIS_WAR_SKILL_TYPE;
    constexpr int64_t perMille = 10;
    switch (skill.type) {
        case MASS_SLAVE_IMMEDIATELY_ARRIVE:
            return bringMembers(realm, lord);
        case QUEUE_IMMEDIATELY_ARRIVE:
            return bringLastMarch(realm, lord);
        case GET_MAX_LV_ARMY:
            return raiseSoldiers(realm, lord, skill.value);
        case IMMEDIATELY_CURE_MAX_LV_ARMY:
            return healAtOnce(realm, lord, skill.value);
        default:  // for his whole team, as long as it fights
            if (seasonalBattle(realm).isFoughtOut()) return battleErrors::over;
            if (const auto effect = boostOfSkillType(skill.type); effect && battleCampOf(realm, lord))
                boostCamp(realm, battleCampOf(realm, lord), *effect, skill.value * perMille, skill.time);
            return gErrDef::Err_None;
    }
}
