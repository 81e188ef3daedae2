#include "state/descriptions/jumpDesRead.h"

#include "engine/store/table.h"
#include "state/items/backpackltCtrl.h"
#include "state/items/shopltCtrl.h"

static const engine::Table<jumpDesRead::Source> sources("sources");

const jumpDesRead::Source* jumpDesRead::getGuide(int64_t source) { return sources.find(source); }

std::vector<jumpDesRead::Source> jumpDesRead::getSources(ItemId item) {
    std::vector<Source> found;
    if (shopltCtrl::getShopItemByItemID(item)) found.push_back({.des = "source_text_shop", .icon = "icon_gold", .buyItem = item});
    const int64_t type = backpackltCtrl::getItemType(item);
    for (const Source& source : sources.rows())
        if (std::ranges::count(source.types, type)) found.push_back(source);
    return found;
}
