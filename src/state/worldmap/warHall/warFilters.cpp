/*
 * Decides which marches of others the player's war filters hide, and saves those filters.
 */
#include "state/worldmap/warHall/warFilters.h"

#include "app/constdef/errDef.h"

// Meeting one enabled threshold is enough to stay visible: with level 20 and power 5000 set, a
// march of level 20 and power 100 is kept.
bool isFilteredOut(const Realm& realm, const March& march) {
    const MarchFilters& filters = realm.player<MarchFilters>();
    const bool isRally = march.moveLineType == gMapMoveLineType::moveLineTypeMass;
    if (!(isRally ? filters.mass : filters.single) || march.uid == realm.uid()) return false;
    return !(filters.level && march.from.castleLv >= filters.levelNum) && !(filters.power && march.from.totalFc >= filters.powerNum);
}

bool allianceWarSettingCtrl::updateSetting(const MarchFilters& filters) {
    return !Realm::running().perform("updateSetting", [&](Realm& realm) {
        // Refused before anything is written, so the former filters stay.
        if (filters.levelNum < 0 || filters.powerNum < 0) return gErrDef::Err_ILLEGAL_PARAMS;
        realm.player<MarchFilters>() = filters;
        realm.post(MESSAGE_ALLIACNE_WAR_SETTING{});
        return gErrDef::Err_None;
    });
}
