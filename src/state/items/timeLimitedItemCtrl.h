#pragma once
#include "base/records/items.h"
#include "state/ctrl.h"

/// Copies of items that last for a while. Which of them stands where is said by the bag itself.
class timeLimitedItemCtrl : public Ctrl {
public:
    // When a copy ends; none without one.
    std::optional<int64_t> getLimitedItem(ItemId id) const { return end(id, &BagItem::isLimitedItem, false); }  // the next to end
    std::optional<int64_t> getInUseLimitedItem(ItemId id) const { return end(id, &BagItem::isInUseLimitedItem, false); }
    std::optional<int64_t> getNewLimitedTime(ItemId id) const { return end(id, &BagItem::isLimitedItem, true); }  // the newest
    std::optional<int64_t> getNewInUseLimitedItem(ItemId id) const { return end(id, &BagItem::isInUseLimitedItem, true); }

    /// What that copy of a Pandora box holds; none once it has gone.
    std::optional<std::vector<ItemStack>> getPandoraBoxData(ItemId id, int64_t time, int64_t index) const;

private:
    std::optional<int64_t> end(ItemId id, std::optional<int64_t> BagItem::*which, bool newest) const;
};
