#pragma once
#include "app/records/items.h"
#include "state/ctrl.h"

/// A sale that opens again and again for a while.
class limitTimeDiscountShopAPI : public Ctrl {
public:
    struct Activity {
        bool on = false;
        int64_t remaining = 0;
    };  // s until it ends
    Activity getActivityInfo() const;
    std::vector<ShopGood> getShopItemList() const;
    /// MESSAGE_ITEM_DISCOUNT_BUY_BACK.
    void buy(int64_t shopItemID, int64_t count);
};
