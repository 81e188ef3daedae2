#include "state/worldMap/warHall/warFilters.h"

#include "base/constants/errDef.h"
#include "base/records/worldmap.h"
#include "state/kingdom/lords.h"
#include "state/worldMap/marches/marches.h"

bool isFilteredOut(const Realm& realm, const MarchRecord& march) {
    const MarchFilters& filters = realm.player<MarchFilters>();
    const bool isRally = march.rally || leadsRally(march);
    if (!(isRally ? filters.mass : filters.single) || march.lord == realm.uid()) return false;
    return !(filters.level && castleLevelOf(realm, march.lord) >= filters.levelNum) &&
           !(filters.power && powerOf(realm, march.lord) >= filters.powerNum);
}

bool allianceWarSettingCtrl::updateSetting(const MarchFilters& filters) {
    return !Realm::running().perform("updateSetting", [&](Realm& realm) {
        if (filters.levelNum < 0 || filters.powerNum < 0) return gErrDef::Err_ILLEGAL_PARAMS;
        realm.player<MarchFilters>() = filters;
        realm.post(MESSAGE_ALLIACNE_WAR_SETTING{});
        return gErrDef::Err_None;
    });
}
