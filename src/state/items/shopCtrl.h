#pragma once
#include "app/records/items.h"
#include "state/ctrl.h"

/// The item shop, which sells for gold.
class shopCtrl : public Ctrl {
public:
    struct Goods { std::vector<ShopGood> resource, battle, gain, other; };
    const Goods& getShopItemList() const;
    std::optional<ShopGood> getShopItemByItemID(ItemId itemId) const;
    /// MESSAGE_MALL_BUY_SUCCESS and MESSAGE_MALL_SUCCESS, or MESSAGE_MALL_ERR. `useAtOnce`: what it gives comes in place of the item.
    void reqBuyInItemShop(int64_t shopItemID, int64_t count, bool useAtOnce);
};
