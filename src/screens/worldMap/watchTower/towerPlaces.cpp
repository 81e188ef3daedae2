#include "screens/worldMap/watchTower/towerPlaces.h"

#include "base/constants/mapDef.h"
#include "base/text/format.h"
#include "state/player/gametop.h"
#include "state/worldMap/mapTables.h"

std::string reOutDoor(const MapEnd& to) {
    const bool isAnothersCity = to.objType == gMapObjTypeDef::mapObjTypePlayer && to.uid != gametop::getPlayerID();
    if (isAnothersCity) return formatPlayerName(to.allianceAbb, to.name);
    return mapObjUtil::getBuildName(int(to.objType), int(to.subMapType), to.objId);
}
