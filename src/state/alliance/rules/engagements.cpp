// The activities that hold an alliance and its members together until they are over.
#include "app/constdef/activityDef.h"
#include "state/activities/romanSouls.h"
#include "state/activities/timetable.h"
#include "state/alliance/rules/allianceErrors.h"
#include "state/alliance/rules/membership.h"
#include "state/league/legions.h"
#include "state/wars/devilValleyCtrl.h"

namespace {
ErrCode refusedWhile(bool isEngaged) { return isEngaged ? allianceErrors::duringActivity : gErrDef::Err_None; }

const LeavingBar whileRomansAttack([](const Realm& realm, Uid) { return refusedWhile(areSoulsAttacking(realm)); },
                                   LeavingBar::dismisses | LeavingBar::changesLeader);

const LeavingBar whileInAValleyTeam([](const Realm& realm, Uid lord) { return refusedWhile(!realm.read<ValleyTeam>(lord).idEx.empty()); },
                                    LeavingBar::quits);

const LeavingBar whileInTheLeague([](const Realm& realm,
                                     Uid lord) { return refusedWhile(hasSignedUpForLeague(realm, allianceIdOf(realm, lord))); },
                                  LeavingBar::dismisses);

const LeavingBar whileTreasureOrCampfireRuns(
    [](const Realm& realm, Uid lord) {
        return refusedWhile(timetable::isOpen(realm, gActivityTimeActivityID::ANCIENT_TREASURE_ACTIVITY, lord) ||
                            timetable::isOpen(realm, gActivityTimeActivityID::ANNIVERSARY_CAMPFIRE_ACTIVITY, lord));
    },
    LeavingBar::dismisses);
}  // namespace
