#pragma once
#include "state/worldmap/kingdomMapCtrl.h"

#include "engine/object/types.h"

/// Of a name on the map.
engine::Colour colourOfSide(kingdomMapCtrl::Side side);

namespace worldMapDefine {
/// Of the line around a territory: the own alliance's, or by a gMapAllianceRelationType.
engine::Colour getLeagueManorLineColor(bool own, int relation = gMapAllianceRelationType::NORMAL);
}  // namespace worldMapDefine
