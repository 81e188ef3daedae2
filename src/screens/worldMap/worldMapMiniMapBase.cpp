#include "screens/worldMap/worldMapMiniMapBase.h"

#include <algorithm>

#include "base/calendar.h"
#include "engine/input/touch.h"
#include "screens/worldMap/mapProjection.h"
#include "state/worldMap/terrain.h"
#include "state/worldMap/worldMapDefine.h"
#include "ui/navigation.h"
#include "ui/sound.h"
#include "ui/viewClass.h"
#include "ui/widgets/commonPopBox.h"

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

TileArea worldMapMiniMapBase::shownTiles() const { return MapTerrain(mapId_).tiles(); }

float worldMapMiniMapBase::shrink() const {
    const TileArea shown = shownTiles();
    return image_map.size().w / (float(shown.last.x - shown.first.x + 1) * mapProjection::tileWidth);
}

/// The picture is a diamond that fills its frame, however high that is.
static Vec2 stretchOf(const engine::Node& picture) {
    return {1, picture.size().h / picture.size().w * mapProjection::tileWidth / mapProjection::tileHeight};
}

void worldMapMiniMapBase::setNodePos(engine::Node& node, Tile point, int size) const {
    const auto [first, last] = shownTiles();
    const Tile inside{std::clamp(point.x, first.x, last.x) - first.x, std::clamp(point.y, first.y, last.y) - first.y};
    node.setPosition(mapProjection::middleOf(inside, size) * shrink() * stretchOf(image_map));
}

void worldMapMiniMapBase::tapped(Vec2 onScreen) {
    const TileArea shown = shownTiles();
    const Tile inside = mapProjection::tileAt(nodeWar.toLocal(onScreen) / shrink() / stretchOf(image_map));
    const Tile tile{inside.x + shown.first.x, inside.y + shown.first.y};
    if (opType == OP_TYPE_NONE || !shown.contains(tile)) return;
    VeskDPlaySound();
    if (opType == OP_TYPE_TIPS) callTeamTo(tile);
    else if (VeskDGotoWorldMapPoint({.kingdomID = mapId_, .tilePoint = tile})) closePanel();
}

void worldMapMiniMapBase::callTeamTo(Tile tile) {
    if (preClockTime && VeskDGetSocketTime() - *preClockTime < focusPosCdTime) return showFocusPosInCdMsgTip();
    call_.ask([&] { reqNotifyFocusPos(tile, mapId_); },
              [this](bool accepted) {
                  if (accepted) preClockTime = VeskDGetSocketTime();
              });
}
