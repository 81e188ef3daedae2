#include "state/items/timeLimitedItemCtrl.h"

#include "state/items/possessions.h"
#include "state/items/treasures/pandoraBox.h"

std::optional<int64_t> timeLimitedItemCtrl::end(ItemId id, std::optional<int64_t> BagItem::*which, bool newest) const {
    std::optional<int64_t> found;
    for (const BagItem& item : player<Bag>().cells())
        if (item.id == id && item.*which && (!found || (*(item.*which) > *found) == newest)) found = item.*which;
    return found;
}

std::optional<std::vector<ItemStack>> timeLimitedItemCtrl::getPandoraBoxData(ItemId id, int64_t time, int64_t index) const {
    return contentsOfPandoraBox(realm(), realm().uid(), id, time, index);
}
