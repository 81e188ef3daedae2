#include "state/items/stackCells.h"

#include "engine/store/table.h"

std::vector<ItemStack> stacksIn(const engine::Cells& cells, std::string_view column) {
    std::vector<std::pair<int64_t, int64_t>> pairs;
    cells(column, pairs);
    std::vector<ItemStack> stacks;
    for (const auto& [id, count] : pairs) stacks.push_back({id, count});
    return stacks;
}
