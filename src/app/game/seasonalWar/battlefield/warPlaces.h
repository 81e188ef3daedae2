#pragma once
#include <string>

#include "state/seasonalBattle/atlantisWarCtrl.h"
#include "state/seasonalBattle/battleMap.h"

// For the battlefield's screens.

inline atlantisWarCtrl& seasonalWar() { return VeskDGetCtrl<atlantisWarCtrl>(); }
/// How they name a tile.
inline std::string pointText(Tile tile) { return "(" + std::to_string(tile.x) + "," + std::to_string(tile.y) + ")"; }
