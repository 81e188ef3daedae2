#include "screens/mainUI/freeArea.h"

#include "engine/widget/widgets.h"
#include "screens/worldMap/mapOverlay.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/nodes/mirroring.h"
#include "ui/scenes.h"

/// The upper edge of what stands at the column's foot.
static float footOf(ScreenColumn column, bool isOnMap) {
    constexpr float chat = 120, task = 190, place = 230, mapButton = 312, skills = 360;
    switch (column) {
        case ScreenColumn::Icons:
            return isOnMap ? mapButton : chat;
        case ScreenColumn::Work:
            return isOnMap && worldMapDefine::isInAtlantis() ? skills : task;
        default:
            return isOnMap ? place : task;
    }
}

engine::Rect freeArea(ScreenColumn column) {
    constexpr float work = 152, icons = 108, player = 126;
    const auto [width, height] = engine::screenSize();
    const bool isOnMap = VeskDCurrentSceneShowView("worldMapView");
    const TakenRows bars = isOnMap && column == ScreenColumn::Between ? MapOverlay::takenByAll() : TakenRows{};
    const float edges[] = {0, work, width - icons, width}, from = edges[size_t(column)], to = edges[size_t(column) + 1];
    const float foot = footOf(column, isOnMap) + bars.below, head = player + bars.above;
    return {VeskDFIsRA() ? width - to : from, foot, to - from, height - head - foot};
}
