#pragma once
#include "base/records/itemStack.h"
#include "state/realm/realm.h"

// What a lord is given stays worth as much of his own harvest, however great his castle grows.

inline constexpr int smallCastle = 10;  // for which the tables of most rewards are written

/// The same amount, times what a field of his castle's level yields more than one of that level; never less.
int64_t grownHarvest(const Realm& realm, Uid lord, int64_t amount, int castle);
/// The same of all resources in a reward. Packs become fewer large ones.
std::vector<ItemStack> grownReward(const Realm& realm, Uid lord, std::vector<ItemStack> reward, int castle);
