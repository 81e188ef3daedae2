#include "app/game/worldMap/worldMapMiniMapBase.h"

#include "app/common/core/calendar.h"
#include "app/common/helpers/navigation.h"
#include "app/common/helpers/sound.h"
#include "app/game/commonUIWidget/commonPopBox.h"
#include "app/game/viewClass.h"
#include "app/game/worldMap/mapProjection.h"
#include "engine/input/touch.h"
#include "state/worldmap/terrain.h"
#include "state/worldmap/worldMapDefine.h"

REGISTER_VIEW(worldMapMiniMapBase)

using engine::Vec2;
using namespace worldMapDefine;

worldMapMiniMapBase::worldMapMiniMapBase()
    : touchBaseView("worldMapMiniMapBase"), mapId_(currentMapKindomID ? currentMapKindomID : ownMapId()) {}

void worldMapMiniMapBase::onCreate() {
    touchBaseView::onCreate();
    initWidget();
    initNode();
    initView();
    initOpType();
}

void worldMapMiniMapBase::initWidget() {
    widget<commonPopBox>("CCS_commonPopBox_bg").setTitleName(getMapName(mapId_));
    engine::onTap(image_map, [this](engine::Touch& touch) { tapped(touch.point); });
    btnOpTip.onClick([this] {
        VeskDPlaySound();
        setOpType(opType == OP_TYPE_TIPS ? OP_TYPE_JUMP : OP_TYPE_TIPS);
    });
}

/// The layers' origin is the map's top corner.
void worldMapMiniMapBase::initNode() { child("Node_layers").setPosition({image_map.size().w / 2, image_map.size().h}); }

void worldMapMiniMapBase::initView() {
    engine::Node& home = child("Image_home");
    home.setVisible(mapId_ == ownMapId());
    setNodePos(home, ownCity(), gCitySize);
    setNodePos(child("Image_view"), VeskDGetDisplayCenterWorldMapPoint());
}

void worldMapMiniMapBase::setOpType(OP_TYPE type, bool showOnButton) {
    opType = type;
    if (showOnButton) child("Image_opLight").setVisible(type == OP_TYPE_TIPS);
}

float worldMapMiniMapBase::shrink() const {
    return image_map.size().w / (float(MapTerrain(mapId_).tiles().last.x + 1) * mapProjection::tileWidth);
}

/// The picture is a diamond that fills its frame, however high that is.
static Vec2 stretchOf(const engine::Node& picture) {
    return {1, picture.size().h / picture.size().w * mapProjection::tileWidth / mapProjection::tileHeight};
}

void worldMapMiniMapBase::setNodePos(engine::Node& node, Tile point, int size) const {
    node.setPosition(mapProjection::middleOf(point, size) * shrink() * stretchOf(image_map));
}

void worldMapMiniMapBase::tapped(Vec2 onScreen) {
    const Tile tile = mapProjection::tileAt(nodeWar.toLocal(onScreen) / shrink() / stretchOf(image_map));
    if (opType == OP_TYPE_NONE || !MapTerrain(mapId_).tiles().contains(tile)) return;
    VeskDPlaySound();
    if (opType == OP_TYPE_TIPS) callTeamTo(tile);
    else if (VeskDGotoWorldMapPoint({.kingdomID = mapId_, .tilePoint = tile})) closePanel();
}

void worldMapMiniMapBase::callTeamTo(Tile tile) {
    if (preClockTime && VeskDGetSocketTime() - *preClockTime < focusPosCdTime) return showFocusPosInCdMsgTip();
    preClockTime = VeskDGetSocketTime();
    reqNotifyFocusPos(tile, mapId_);
}
