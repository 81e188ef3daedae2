#include "screens/worldMap/marchLists/placeLink.h"

#include "ui/navigation.h"
#include "ui/panels/panelManager.h"

void showMarchPlace(Tile place, int64_t mapId) {
    if (VeskDGotoWorldMapPoint({.kingdomID = mapId, .tilePoint = place, .isSelected = true})) VeskDRemoveAllPanelFromManager();
}
