#pragma once
#include <string_view>
#include <vector>

#include "app/records/itemStack.h"

namespace engine {
class Cells;
}

/// What a table's cell lists as id:count|id:count.
std::vector<ItemStack> stacksIn(const engine::Cells& cells, std::string_view column);
