#pragma once
#include "engine/render/render.h"
#include "state/worldMap/allianceLand.h"

/// The outlines of the alliances' land.
class TerritoryLines : public engine::Shapes {
public:
    TerritoryLines() { name = "territoryLines"; }
    void show(int64_t mapId, const TileArea& area);
};
