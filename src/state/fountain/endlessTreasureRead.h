#pragma once
#include <string>
#include <vector>

#include "base/records/itemStack.h"

/// The treasures that may be dug for.
namespace endlessTreasureRead {
std::string getTreasureName(int64_t tID);
std::string getTreasureIcon(int64_t tID);
int64_t getTreasureTime(int64_t tID);  // s that its dig takes
/// Three choices, of which the player gets one.
std::vector<std::vector<ItemStack>> getTreasureAward(int64_t tID);
std::string getTreasureEffect(int64_t tID);  // the layout that plays around it

struct Chance {
    int64_t tID = 0, weight = 0;
};
std::vector<Chance> chances();
}  // namespace endlessTreasureRead
