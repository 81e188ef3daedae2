#pragma once
#include <vector>

#include "app/records/itemStack.h"

/// What the tables say of each item.
namespace backpackltCtrl {
int64_t getItemType(ItemId id);                      // gItemType, 0 for an unknown item
int getEffect(ItemId id);                            // gItemEffectDef
const std::vector<ItemStack>& getResult(ItemId id);  // what using one gives; of a speed-up its seconds (TIME), of a buff item the buff's id
bool isChooseFull(ItemId id);                        // a use begins with all that are there
int getSpeedUpFamily(ItemId id);                     // gAbbrSpeedUpType, 0 for what is no speed-up
const std::vector<ItemId>& itemsWithEffect(int effect);
}
