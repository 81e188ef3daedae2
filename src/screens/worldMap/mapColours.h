#pragma once
#include "state/worldMap/kingdomMapCtrl.h"

#include "engine/object/types.h"

/// The colour of a name on the map.
engine::Colour colourOfSide(kingdomMapCtrl::Side side);
/// The colour of the line around an alliance's land: what it has chosen, unless it is the player's ally, friend or enemy.
engine::Colour colourOfLand(int64_t aid);

namespace worldMapDefine {
/// The colour of the line around a territory: the own alliance's, or by a gMapAllianceRelationType.
engine::Colour getLeagueManorLineColor(bool own, int relation = gMapAllianceRelationType::NORMAL);
}  // namespace worldMapDefine
