#pragma once
#include "base/records/ids.h"

/// The radiance war.
namespace radianceWarDef {
inline constexpr ItemId RADIANCE_QUARRY = 511101;  // a stone from its quarries, with which its wounded are healed at once
inline constexpr int SECONDS_OF_A_STONE = 60;      // of healing
}  // namespace radianceWarDef
