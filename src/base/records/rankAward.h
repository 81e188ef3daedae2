#pragma once
#include <vector>

#include "base/records/itemStack.h"

/// What those places of a ranking bring.
struct RankAward {
    int first = 1, last = 1;
    std::vector<ItemStack> reward;
};
