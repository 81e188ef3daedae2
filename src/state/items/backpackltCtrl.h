#pragma once
#include <vector>

#include "app/records/itemStack.h"

/// What the tables say of each item.
namespace backpackltCtrl {
int64_t getItemType(ItemId id);                      // gItemType, 0 for an unknown item
const std::vector<ItemStack>& getResult(ItemId id);  // what using one gives
bool isChooseFull(ItemId id);                        // a use begins with all that are there
int64_t getSpeedUpFamily(ItemId id);                 // gAbbrSpeedUpType, 0 for what speeds nothing up
int64_t getSpeedUpSeconds(ItemId id);                // that one of them saves
}
