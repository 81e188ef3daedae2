#include "state/items/backpackltCtrl.h"

#include "engine/store/table.h"

namespace {
struct Item {
    ItemId id = 0;
    int64_t type = 0;
    std::vector<ItemStack> result;
    bool chooseFull = false;

    void read(const engine::Cells& cells) {
        std::vector<std::pair<int64_t, int64_t>> gives;
        cells("id", id);
        cells("type", type);
        cells("result", gives);
        cells("chooseFull", chooseFull);
        for (const auto& [what, count] : gives) result.push_back({what, count});
    }
};

const Item& itemOf(ItemId id) {
    static const engine::Table<Item> items("items");
    static const Item unknown;
    const Item* item = items.find(id);
    return item ? *item : unknown;
}
}  // namespace

int64_t backpackltCtrl::getItemType(ItemId id) { return itemOf(id).type; }
const std::vector<ItemStack>& backpackltCtrl::getResult(ItemId id) { return itemOf(id).result; }
bool backpackltCtrl::isChooseFull(ItemId id) { return itemOf(id).chooseFull; }
