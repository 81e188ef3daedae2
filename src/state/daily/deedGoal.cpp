#include "state/daily/deedGoal.h"

#include "engine/store/table.h"
#include "state/army/troopIds.h"
#include "state/city/city.h"
#include "state/kingdom/lords.h"
#include "state/research/researchRules.h"

bool DeedGoal::counts(const DoneDeed& done) const {
    if (deed != done.deed.name || (about && about != done.about)) return false;
    if (troops.empty()) return true;
    return troops == (serviceFunctions::isTrapID(done.about) ? "trap" : serviceFunctions::getArmyClassByArmyId(done.about));
}

bool DeedGoal::isLeftFor(const Realm& realm, Uid lord) const {
    if (isSimulated(lord)) return true;
    if (deed == gDeed::RESEARCH.name) return !hasResearchedAll(realm, lord);
    return deed != gDeed::BUILD.name || realm.read<City>(lord).hasLevelsLeft();
}
