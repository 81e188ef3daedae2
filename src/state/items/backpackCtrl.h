#pragma once
#include "app/records/items.h"
#include "state/ctrl.h"

/// The player's bag.
class backpackCtrl : public Ctrl {
public:
    int64_t getItemCount(ItemId id) const;
    /// The items held that shorten work of a gAbbrSpeedUpType, those for any work among them.
    std::vector<BagItem> getSpeedUpItemList(int family) const;
    /// MESSAGE_ITEM_COUNT_CHANGE_BAG_BACK, then MESSAGE_ITEM_UES_FROM_BAG_BACK.
    void reqUseItem(ItemId id, int64_t count, const ItemUse& extra = {});
};
