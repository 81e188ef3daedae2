#pragma once
#include "base/records/tile.h"

/// To a place on the map, where it is selected. Closes all panels if the player may go there.
void showMarchPlace(Tile place, int64_t mapId);
