#include "state/worldmap/mapMode.h"

#include "app/constdef/errDef.h"
#include "state/worldmap/mapObjects.h"

ErrCode enterWarMap(Realm& realm, Uid lord, MapMode mode, int64_t mapId, Tile near) {
    if (!moveCityNear(realm, lord, mapId, near)) return mapErrors::noRoom;
    realm.of<MapMode>(lord) = mode;
    return gErrDef::Err_None;
}

void leaveWarMap(Realm& realm, Uid lord) {
    if (!realm.has<MapMode>(lord)) return;
    realm.drop<MapMode>(lord);
    moveCityHome(realm, lord);
}
