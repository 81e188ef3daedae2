#include "state/daily/deedGoal.h"

#include "engine/store/table.h"
#include "state/army/troopIds.h"

void DeedGoal::read(const engine::Cells& cells) {
    cells("deed", deed);
    cells("about", about);
    cells("troops", troops);
}

bool DeedGoal::counts(const DoneDeed& done) const {
    if (deed != done.deed.name || (about && about != done.about)) return false;
    if (troops.empty()) return true;
    return troops == (serviceFunctions::isTrapID(done.about) ? "trap" : serviceFunctions::getArmyClassByArmyId(done.about));
}
