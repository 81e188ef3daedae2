#pragma once
#include "screens/worldMap/objects/mapKind.h"

/// What a tile on which nothing stands offers: at the edge of the own alliance's land a flag.
MapMenu menuOfBareTile(int64_t mapId, Tile tile);
