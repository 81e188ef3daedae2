#pragma once
#include "state/worldmap/kingdomMapCtrl.h"

#include "engine/object/types.h"

/// Of a name on the map.
engine::Colour colourOfSide(kingdomMapCtrl::Side side);
/// Of the line around an alliance's land: what it has chosen, unless it is the player's ally, friend or enemy.
engine::Colour colourOfLand(int64_t aid);

namespace worldMapDefine {
/// Of the line around a territory: the own alliance's, or by a gMapAllianceRelationType.
engine::Colour getLeagueManorLineColor(bool own, int relation = gMapAllianceRelationType::NORMAL);
}  // namespace worldMapDefine
