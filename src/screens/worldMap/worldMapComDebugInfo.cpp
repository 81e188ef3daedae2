#include "screens/worldMap/worldMapComDebugInfo.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include "base/constants/worldMapDef.h"
#include "engine/text/text.h"
#include "screens/worldMap/mapCamera.h"
#include "screens/worldMap/mapProjection.h"
#include "screens/worldMap/worldMapView.h"

worldMapComDebugInfo::worldMapComDebugInfo(worldMapView& map) : baseView("worldMapComDebugInfo"), map_(map) {}

void worldMapComDebugInfo::onMessageListener() {
    VeskDAddMessage<MESSAGE_WORLD_MAP_SIGHT_CHANGED>(this, [this](auto&) { showCoordinates(), showFigures(); });
}

void worldMapComDebugInfo::initDebugView() {
    box_.setVisible(!box_.visible());
    showFigures();
}

void worldMapComDebugInfo::toggleCoordinates() {
    if (coordinates_) return std::exchange(coordinates_, nullptr)->remove();
    coordinates_ = engine::create<engine::Node>();
    coordinates_->name = "debugCoordinates";
    showCoordinates();
}

void worldMapComDebugInfo::showCoordinates() {
    if (!coordinates_) return;
    if (!coordinates_->parent()) map_.layer(worldMapView::Layer::Signs).add(coordinates_);
    coordinates_->removeChildren();
    mapProjection::tilesUnder(map_.sight()).within(map_.tiles()).forEach([&](Tile tile) {
        if (!map_.sight().contains(mapProjection::middleOf(tile))) return;
        auto& label = coordinates_->add(engine::create<engine::Text>());
        label.setStyle({.size = 15, .outline = 1.4f});
        label.setText(fmt::format("{},{}", tile.x, tile.y));
        label.setPosition(mapProjection::middleOf(tile));
    });
}

void worldMapComDebugInfo::showFigures() {
    if (!box_.visible()) return;
    child<engine::Text>("Text_figures")
        .setText(fmt::format("map {}, zoom {:.2f}\nLOD {}\n{} things in sight", map_.mapId(), map_.viewScrollView->zoom(),
                             fmt::join(gMapCfg(kingdomClassOf(map_.mapId())).lod, " "),
                             map_.layer(worldMapView::Layer::Objects).children().size()));
}
