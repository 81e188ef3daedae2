#pragma once
#include <cstdint>

namespace mainCityFunctions {
int64_t getBuildIndexByBid(int64_t bid, int64_t iid = 0);  // the site of a building, 0 without one
int getCastleLv();
}  // namespace mainCityFunctions
