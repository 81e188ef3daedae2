#pragma once
#include <string>

#include "state/seasonalBattle/battleMap.h"

/// A tile as the battlefield's screens name it.
inline std::string pointText(Tile tile) { return "(" + std::to_string(tile.x) + "," + std::to_string(tile.y) + ")"; }
