#include "state/worldMap/mapMode.h"

#include "base/constants/errDef.h"
#include "base/records/activities.h"
#include "state/army/hospitals.h"
#include "state/city/walls.h"
#include "state/league/battlefield.h"
#include "state/seasonalBattle/seasonalBattle.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/marches.h"
#include "state/worldMap/marches/marchReports.h"
#include "state/worldMap/marches/raids.h"

int64_t endOfFightingOn(const Realm& realm, int64_t mapId) {
    switch (kingdomClassOf(mapId)) {
        case gKingdomClassType::atlantis:
            return endOfFighting(seasonalBattle(realm));
        case gKingdomClassType::pyramid:
            return endOfLeagueBattle(realm, mapId);
        default:
            return 0;
    }
}

ErrCode enterWarMap(Realm& realm, Uid lord, MapMode mode, int64_t mapId, Tile near) {
    if (!moveCityNear(realm, lord, mapId, near)) return mapErrors::noRoom;
    leaveWarHospital(realm, lord);  // of the war from which he comes
    countWallFire(realm, lord);
    realm.of<MapMode>(lord) = mode;
    realm.postTo(lord, MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH{});  // other cards show there
    return gErrDef::Err_None;
}

void leaveWarMap(Realm& realm, Uid lord) {
    if (!realm.has<MapMode>(lord)) return;
    if (hospitalOf(realm, lord)) {  // the wounded of whom he hasn't read are whole again
        realm.drop<MarchNews>(lord);
        realm.drop<CityRaids>(lord);
    }
    const Marches marches = marchesOf(realm, lord);
    for (const MarchRecord* each : marches) {
        MarchRecord& march = changeMarch(realm, each->id);
        for (const auto& [soldier, count] : std::exchange(march.wounded, {})) march.troops[soldier] += count;
    }
    fetchHome(realm, marches);
    leaveWarHospital(realm, lord);
    countWallFire(realm, lord);
    realm.drop<MapMode>(lord);
    moveCityHome(realm, lord);
    realm.postTo(lord, MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH{});
}
