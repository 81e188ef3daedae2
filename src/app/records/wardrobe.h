#pragma once
#include <cstdint>
#include <vector>

#include "app/records/itemStack.h"

/// Tries a look of the castle on; isEnd: back to the one that is worn.
struct MESSAGE_CASTLE_SKIN_CHANGE { int64_t skinID = 0; bool isEnd = false; };
/// What the player has to wear, or wears, changed.
struct MESSAGE_ITEM_CASTLE_DRESS_CHANGE {};
/// Something was put on.
struct MESSAGE_UI_CASTLE_CHANGE {};
/// A stage of the collection was claimed.
struct MESSAGE_CASTLE_DRESS_STAGE_CHANGE { std::vector<ItemStack> reward; };
/// The shopping cart changed, or a purchase from it was answered.
struct MESSAGE_ITEM_CASTLE_CART_CHANGE {};
/// A list and the wheel inside it take turns in following the finger.
struct MESSAGE_ITEM_CASTLE_SCROLL_CHANGE { bool mainLock = false, mainUnLock = false, floorUnLock = false; };
