#include "screens/worldMap/ground/worldMapTilesRolygon.h"

#include "screens/worldMap/mapProjection.h"

using engine::Vec2;

void drawBorder(engine::Shapes& shapes, Vec2 from, Vec2 to, Vec2 inward, engine::Colour colour) {
    constexpr struct {
        float width, opacity;  // as a share of `inward`
    } bands[] = {{0.7f, 30}, {0.35f, 50}, {0.16f, 240}};
    for (const auto& [width, opacity] : bands) shapes.polygon({from, to, to + inward * width, from + inward * width}, colour, opacity);
}

void worldMapTilesRolygon::setRolygonColor(engine::Colour colour) {
    constexpr float fillOpacity = 36;
    const auto corners = mapProjection::diamond(float(tiles_));
    clear();
    polygon({corners.begin(), corners.end()}, colour, fillOpacity);
    for (size_t i = 0; i < corners.size(); ++i) {
        const Vec2 from = corners[i], to = corners[(i + 1) % corners.size()];
        drawBorder(*this, from, to, -(from + to) / float(2 * tiles_), colour);
    }
}
