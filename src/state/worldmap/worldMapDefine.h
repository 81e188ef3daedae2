#pragma once
#include <cstdint>

#include "app/constdef/mapDef.h"

/// Where the player is, and what that forbids. He is at home.
namespace worldMapDefine {
inline int64_t currentMapKindomID = 0;         // the kingdom that the map shows; 0 before it was first shown
inline int kingdomStatus = gKingStatus::none;  // what the player is to his kingdom
inline bool kingdomStatusManager = false;      // he came to the map from the king's own screens
inline bool isInWar() { return false; }
inline bool isInKingdomBattle() { return false; }
inline bool inInCrossWar() { return false; }
inline bool isInPyramid() { return false; }
inline bool isInLegendLord() { return false; }
inline bool isInRadiance() { return false; }
// Not quiet, they tell the player themselves.
inline bool isInWarForbid(bool = false, bool = false) { return false; }
inline bool isInWarForbidSoldier(bool = false) { return false; }
}  // namespace worldMapDefine
