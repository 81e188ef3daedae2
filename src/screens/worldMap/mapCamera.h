#pragma once
#include "engine/list/scrollView.h"
#include "state/worldMap/tileArea.h"

/// The window on a map. It drags, flings, zooms and tilts, and keeps its middle on the map's tiles. Points are those of mapProjection.h.
class MapCamera : public engine::ScrollView {
public:
    static constexpr float leastZoom = 0.75f, mostZoom = 1.35f, leastZoomByCode = 0.65f;

    MapCamera();
    void setMap(const TileArea& tiles);
    void fitToScreen();
    /// What the map shows stands in here.
    engine::Node& world() const { return world_; }
    /// With each step, and once it is at rest.
    void onViewChanged(engine::Fn<> fn) { viewChanged_ = std::move(fn); }
    void onTapped(engine::Fn<engine::Vec2> fn);  // a point of the screen

    engine::Vec2 middle() const { return centre() - world_.position(); }
    void moveMiddleTo(engine::Vec2 point, std::optional<float> zoom = {}, float seconds = 0);
    void followTilt();  // gEnableWorldMap3D

    engine::Vec2 pointUnder(engine::Vec2 onScreen) const;
    engine::Vec2 onScreen(engine::Vec2 point) const;
    /// Around all that the screen shows.
    engine::Rect view() const;

private:
    void moved();
    void endZoomByCode();

    engine::Node& world_ = content().add(engine::create<engine::Node>());
    TileArea tiles_;
    engine::Fn<> viewChanged_;
    bool isZoomedOutByCode_ = false;
};
