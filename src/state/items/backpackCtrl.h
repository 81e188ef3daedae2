#pragma once
#include "app/records/items.h"
#include "state/ctrl.h"

/// The player's bag.
class backpackCtrl : public Ctrl {
public:
    int64_t getItemCount(ItemId id) const;
    /// The items that speed up a kind of queue, or one family of them (gAbbrSpeedUpType), with those that speed up anything.
    std::vector<ItemStack> getSpeedUpItemList(int64_t familyOrQueueType) const;
    /// MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK, then MESSAGE_ITEM_UES_FROM_BAG_BACK.
    void reqUseItem(ItemId id, int64_t count, const ItemUse& extra = {});
};
