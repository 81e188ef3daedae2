#include "app/game/marchLists/placeLink.h"

#include "app/common/helpers/navigation.h"
#include "app/common/helpers/panelManager.h"

void showMarchPlace(Tile place, int64_t mapId) {
    if (VeskDGotoWorldMapPoint({.kingdomID = mapId, .tilePoint = place, .isSelected = true})) VeskDRemoveAllPanelFromManager();
}
