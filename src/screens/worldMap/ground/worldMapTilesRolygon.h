#pragma once
#include "engine/render/render.h"

/// A patch of n by n tiles around its position, outlined as a territory is.
class worldMapTilesRolygon : public engine::Shapes {
public:
    explicit worldMapTilesRolygon(int tiles = 1) : tiles_(tiles) {}
    void setRolygonColor(engine::Colour colour);
    void changeRolygonColor(engine::Colour colour) { setRolygonColor(colour); }

private:
    int tiles_;
};

/// One stretch of such an outline; `inward` leads from it to the middle of the tile that it borders.
void drawBorder(engine::Shapes& shapes, engine::Vec2 from, engine::Vec2 to, engine::Vec2 inward, engine::Colour colour);
