/*
 * Names what stands at a march's goal from its two types and its id, and makes a text an
 * underlined, coloured link.
 */
#include "app/game/buildView/watchTowerView/towerPlaces.h"

#include "app/common/nodes/ornaments.h"
#include "state/worldmap/mapTables.h"

std::string reOutDoor(const MapEnd& to) { return mapObjUtil::getBuildName(int(to.objType), int(to.subMapType), to.objId); }

void linkToTowerPlace(engine::Text& text, engine::Fn<> tapped) {
    linkToPlace(text, std::move(tapped));
    VeskDDrawTextUnderLine(text, {.color = {45, 187, 196}});
}
