#include "screens/worldMap/mapOverlay.h"

#include "screens/worldMap/worldMapButton.h"

static std::vector<const MapOverlay*>& registered() {
    static std::vector<const MapOverlay*> overlays;
    return overlays;
}

MapOverlay::MapOverlay(std::function<bool()> shows, Make make) : shows(std::move(shows)), make(std::move(make)) {
    registered().push_back(this);
}
MapOverlay::~MapOverlay() { std::erase(registered(), this); }
std::span<const MapOverlay* const> MapOverlay::all() { return registered(); }

MapSideButton::MapSideButton(std::function<bool()> shows, Face face, engine::Fn<> tapped)
    : MapOverlay(std::move(shows), [face, tapped](worldMapView&) -> engine::Ref<baseView> {
          return engine::create<worldMapButton>(MapAction{face.name, face.icon, face.text, tapped});
      }) {}
