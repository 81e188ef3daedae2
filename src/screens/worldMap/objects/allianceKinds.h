#pragma once
#include "screens/worldMap/objects/mapKind.h"

/// What a tile on which nothing stands offers: at the edge of the own alliance's land a flag.
MapMenu menuOfBareTile(int64_t mapId, Tile tile);
/// A finger on bare ground means the nearest place where his city has room, unless there is more to do on the very tile.
Tile tileMeantBy(int64_t mapId, Tile touched);
