#include "screens/worldMap/mapSelection.h"

#include "engine/action/action.h"
#include "engine/texture/body.h"
#include "engine/texture/texture.h"
#include "screens/worldMap/ground/worldMapTilesRolygon.h"
#include "screens/worldMap/mapCamera.h"
#include "screens/worldMap/mapProjection.h"
#include "screens/worldMap/objects/allianceKinds.h"
#include "screens/worldMap/worldMapView.h"
#include "state/worldMap/kingdomMapCtrl.h"
#include "ui/nodes/refit.h"

MapSelection::MapSelection(worldMapView& map, engine::Node& menuLayer, engine::Fn<> toggled)
    : map_(map), menuLayer_(menuLayer), toggled_(std::move(toggled)) {
    followScreen(menuLayer_, [this] {  // after the camera, which lies below
        if (isOpen()) bringIntoSight();
    });
}

void MapSelection::select(Tile tile) {
    clear();
    const auto object = mapCtrl().getObjectAt(map_.mapId(), tapped_ = tile);
    const MapMenu menu = menuFor(object);
    area_ = areaOf(object, menu);
    objectId_ = object ? object->id : 0;

    const auto mark = engine::create<worldMapTilesRolygon>(size());
    mark->name = "selectedTiles";
    mark->setRolygonColor(engine::Colour::hex(0xfffbe0));
    mark->setPosition(mapProjection::middleOf(area_->first, size()));
    mark->setScale(1.25f);
    mark->run(engine::scaleTo(0.15f, 1).ease(engine::Ease::QuadOut));
    map_.layer(worldMapView::Layer::Marks).add(mark_ = mark);
    toggled_();  // the bars make room
    showMenu(menu);
}

void MapSelection::clear() {
    if (!std::exchange(area_, std::nullopt)) return;
    std::exchange(mark_, nullptr)->remove();
    std::exchange(menu_, nullptr)->node().remove();
    toggled_();
}

void MapSelection::refresh() {
    if (!area_) return;
    const auto object = mapCtrl().getObjectAt(map_.mapId(), tapped_);
    if ((object ? object->id : 0) != objectId_) return clear();
    const MapMenu menu = menuFor(object);
    if (areaOf(object, menu) != area_) select(tapped_);
    else showMenu(menu);
}

TileArea MapSelection::areaOf(const std::optional<MapObject>& object, const MapMenu& menu) const {
    return object ? object->area() : TileArea::square(tapped_, menu.site == tapped_ ? gCitySize : 1);
}

MapMenu MapSelection::menuFor(const std::optional<MapObject>& object) const {
    return object ? MapKind::menuFor(*object) : menuOfBareTile(map_.mapId(), tapped_);
}

void MapSelection::showMenu(const MapMenu& menu) {
    if (menu_ && menu_->shows(menu)) return;
    if (menu_) menu_->node().remove();
    menuLayer_.add(menu_ = engine::create<worldMapTipMenu>(menu, area_->first, [this] { clear(); }));
    followView();
}

void MapSelection::followView() {
    if (menu_) menu_->placeAround(map_.viewScrollView->onScreen(mark_->position()), figureOnScreen());
}

void MapSelection::bringIntoSight() {
    followView();
    MapCamera& camera = *map_.viewScrollView;
    const engine::Vec2 at = camera.onScreen(mark_->position()), free = menu_->roomFor(at, figureOnScreen());
    if (free != at) camera.moveMiddleTo(camera.middle() + camera.pointUnder(at) - camera.pointUnder(free), {}, 0.25f);
}

worldMapTipMenu::Figure MapSelection::figureOnScreen() const {
    const mapObjectView* view = map_.viewOf(objectId_);
    const auto* body = view ? engine::frameBody(view->figure().frame()) : nullptr;
    float head = 0;
    if (body)
        for (const engine::Rect& part : *body) head = std::max(head, part.y + part.h);
    const float zoom = map_.viewScrollView->zoom();
    return {float(size()) * mapProjection::tileHeight * zoom, head * zoom};
}
