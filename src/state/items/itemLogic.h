#pragma once
#include "app/records/items.h"

/// What using an item means.
namespace itemLogic {
int64_t getItemUseCount(ItemId id, int64_t owned);  // the most that may be used at once
bool checkItemSpecial(ItemId id, int64_t count);    // true: the item's own flow has taken over
/// False: ask first, since more than so much food or wood lies open to attacks in a low castle.
bool checkResUseLowCastle(ItemId id, int64_t count);
}
