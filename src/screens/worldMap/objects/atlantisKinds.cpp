// The menus of what stands on the seasonal war's battlefield.
#include "screens/worldMap/objects/mapKind.h"
#include "state/seasonalBattle/battleErrands.h"
#include "state/seasonalBattle/battleMap.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/panels/panels.h"

using namespace gMapObjTypeDef;
using namespace worldMapDefine;
using Side = kingdomMapCtrl::Side;

namespace {
MapMenu menuOfBuilding(const MapObject& place) {
    const bool isBattery = place.subType == gWorldTypeServerDef::subMapTypeAtlantisWarBattery;
    const auto openState = [=] {
        VeskDOpenPanel(isBattery ? "atlantisWarBatteryStateView" : "atlantisWarFortStateView",
                       {{"id", place.id}, {"siteClassID", place.classId}});
    };
    MapMenu menu{titleOf(place), holderNote(place), {mapAction("state", openState)}};
    if (atlantisMap::isFort(place.classId))
        menu.actions.push_back(mapAction("points", [id = place.classId] { VeskDOpenPanel("atlantisBuildPointRank", {{"buildID", id}}); }));
    if (!canMarchTo(place)) return menu;
    const Side side = mapCtrl().getSideOf(place);
    if (side == Side::Own || side == Side::Allied) menu.actions.push_back(marchAction("reinforce", place, worldMapTipButtonType_xiefang));
    else {
        menu.actions.push_back(rallyAction(place));
        menu.actions.push_back(marchAction("occupy", place, worldMapTipButtonType_zhanling));
    }
    if (menu.note.empty()) menu.note = menu.actions.back().refusal;
    return menu;
}

MapMenu menuOfBoss(const MapObject& boss) {
    MapMenu menu{titleOf(boss), healthNote(boss, lifeOfSeasonalBoss(boss.subType))};
    if (canMarchTo(boss)) menu.actions = {rallyAction(boss), marchAction("attack", boss, worldMapTipButtonType_gongji)};
    return menu;
}

const MapKind atlantisBuildings(mapTypeAtlantisWarBuilding, menuOfBuilding);
const MapKind atlantisBosses(mapTypeAtlantisWarBoss, menuOfBoss);
}  // namespace
