#include "app/game/cityBuild/cityBuildFunction.h"
#include "app/game/mainCity/citySites.h"

using engine::Vec2;

/// Down the street before its door to the main street, out of the gate, along the wall, and onto the parade ground.
std::vector<Vec2> cityBuildFunction::GetTroopCCPointsByIndex(int64_t index) {
    const CitySite* site = citySites::find(index);
    if (!site || site->outer()) return {};
    constexpr float mainStreet = 1520;  // on it, half of x plus y is as much
    constexpr Vec2 beforeGate{1753, 643}, corner{1454, 494}, paradeGround{1571, 422};
    const Vec2 street = site->at + site->middle() + Vec2(65, -32.5f);
    const float way = mainStreet - street.x / 2 - street.y;
    return {site->at + site->middle(), street, street + Vec2(way, way / 2), beforeGate, corner, paradeGround};
}
