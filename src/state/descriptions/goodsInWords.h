#pragma once
#include <string>
#include <vector>

#include "base/records/itemStack.h"

/// "1,200 Iron", "10,000 Food ×1" of an item that is called so.
std::string goodInWords(const ItemStack& good);
/// "295,177 Wood, 1,200 Iron", the rarest first, of resources the larger, but of many what comes into no bag.
std::string goodsInWords(std::vector<ItemStack> goods);
/// One more in such a list.
std::string joinedInWords(const std::string& list, const std::string& next);
