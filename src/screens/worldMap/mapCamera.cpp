#include "screens/worldMap/mapCamera.h"

#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/input/touch.h"
#include "screens/worldMap/mapProjection.h"
#include "ui/nodes/refit.h"
#include "ui/nodes/util_3d.h"

using engine::Vec2;
using namespace mapProjection;

constexpr float screensWide = 2;  // times the screen: tilted, it still lies under every finger
constexpr float sea = 2400;       // points of content around the tiles, so that any of them can come into the middle

MapCamera::MapCamera() {
    name = "viewScrollView";
    setAxis(Axis::Both);
    setBounce(false);
    setClip(false);
    setAnchor({0.5f, 0.5f});
    followScreen(*this, [this] { fitToScreen(); });
    onMoved([this] { moved(); });
    onEnded([this] {
        endZoomByCode();
        viewChanged_();
    });
}

void MapCamera::setMap(const TileArea& tiles) {
    tiles_ = tiles;
    const float side = float(tiles.last.x + 1);
    const engine::Size whole{side * tileWidth + 2 * sea, side * tileHeight + 2 * sea};
    world_.setPosition({whole.w / 2, whole.h - sea});
    setContentSize(whole);
    setZoomRange(leastZoom, mostZoom);
}

void MapCamera::fitToScreen() {
    const engine::Size screen = engine::screenSize();
    setPosition({screen.w / 2, screen.h / 2});
    setSize({screen.w * screensWide, screen.h * screensWide});  // the middle stays, or where it is gliding to
    followTilt();
}

void MapCamera::onTapped(engine::Fn<Vec2> fn) {
    engine::onTap(content(), [this, fn](engine::Touch& touch) { fn(touch.point); });
}

void MapCamera::moveMiddleTo(Vec2 point, std::optional<float> zoom, float seconds) {
    if (zoom && *zoom < leastZoom) setZoomRange(std::max(*zoom, leastZoomByCode), mostZoom);
    lookAt(point + world_.position(), zoom, seconds);
    isZoomedOutByCode_ = zoom.value_or(this->zoom()) < leastZoom || isZoomedOutByCode_;
}

/// Once he has zoomed in again, the player gets no further out than before.
void MapCamera::endZoomByCode() {
    if (!isZoomedOutByCode_ || zoom() < leastZoom) return;
    isZoomedOutByCode_ = false;
    setZoomRange(leastZoom, mostZoom);
}

void MapCamera::followTilt() {
    setRotation3D({gEnableWorldMap3D ? gWorldMapRotation3D_X : 0, 0, 0});
    viewChanged_();
}

void MapCamera::moved() {
    constexpr float slack = 0.01f;  // tiles: what rounding leaves over at a border
    const Vec2 place = placeOf(middle());
    const Vec2 held = glm::clamp(place, Vec2(tiles_.first.x, tiles_.first.y) + 0.5f, Vec2(tiles_.last.x, tiles_.last.y) + 0.5f);
    if (glm::distance(place, held) > slack) setOffset(offset() + (pointOf(place) - pointOf(held)) * zoom());
    viewChanged_();
}

// The content is too large for its matrix to be exact; the camera's own is.

Vec2 MapCamera::pointUnder(Vec2 onScreen) const {
    const Vec2 own = VeskConvertTouchToNodeSpace2DOr3D(*this, onScreen).value_or(onScreen);
    return (own - offset()) / zoom() - world_.position();
}

Vec2 MapCamera::onScreen(Vec2 point) const { return VeskDProjec2ScreenPos2DOr3D(*this, (point + world_.position()) * zoom() + offset()); }

engine::Rect MapCamera::view() const {
    const auto [width, height] = engine::screenSize();
    Vec2 low = middle(), high = low;
    for (const Vec2 corner : {Vec2(0, 0), Vec2(width, 0), Vec2(0, height), Vec2(width, height)}) {
        const Vec2 point = pointUnder(corner);
        low = glm::min(low, point), high = glm::max(high, point);
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}
