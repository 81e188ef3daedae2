#pragma once
#include <cmath>

#include "base/constants/radianceWarDef.h"
#include "base/prices.h"
#include "state/items/possessions.h"

/// What the player has for the radiance war.
namespace radianceWarUtil {
inline int64_t getRadianceQuarryItemNum() { return ownCount(radianceWarDef::RADIANCE_QUARRY); }
inline bool checkRadianceQuarryEnough(int64_t count) { return count <= getRadianceQuarryItemNum(); }
/// What healing of so many seconds costs at once.
inline int64_t quarryFor(double seconds) {
    return serviceFunctions::timeConvertToRadianceQuarry(seconds, radianceWarDef::SECONDS_OF_A_STONE);
}

/// Whether the radiance war is open to players yet: a developer's switch.
inline bool isReleased = false;
inline bool toogleRelease() { return isReleased = !isReleased; }
}  // namespace radianceWarUtil
