#pragma once
#include "base/records/items.h"
#include "state/ctrl.h"

/// A sale with other goods each day.
class limitTimeDiscountShopAPI : public Ctrl {
public:
    struct Activity {
        bool on = false;
        int64_t remaining = 0;
    };  // s until the day's goods go
    Activity getActivityInfo() const;
    std::vector<ShopGood> getShopItemList() const;
    /// MESSAGE_ITEM_DISCOUNT_BUY_BACK.
    void buy(int64_t shopItemID, int64_t count);
};
