#pragma once
#include "base/constants/gameIDDef.h"
#include "state/items/possessions.h"

/// The elite palace's soldiers cost points, which hunting brings.
namespace elitePalaceAPI {
inline int64_t getElitePoint() { return ownCount(gIDDef::ELITE_POINT); }
}  // namespace elitePalaceAPI
