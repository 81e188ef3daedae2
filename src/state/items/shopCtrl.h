#pragma once
#include "app/records/items.h"
#include "state/ctrl.h"

/// The item shop, which sells for gold.
class shopCtrl : public Ctrl {
public:
    struct Goods {
        std::vector<ShopGood> resource, battle, gain, other;
    };
    Goods getShopItemList() const;
    std::optional<ShopGood> getShopItemByItemID(ItemId itemId) const;
    std::optional<BuyLimit> getLimitDataByID(int64_t shopItemID) const;  // none for what is sold without end

    /// Whether a list has goods that the player has not seen: "resource_item_list", "battle_", "buff_" or "other_item_list", or "all".
    bool getShopNewTag(std::string_view list) const;
    void updateShopNewTagTime(std::string_view list);  // he has seen it

    /// MESSAGE_MALL_BUY_SUCCESS and MESSAGE_MALL_SUCCESS, or MESSAGE_MALL_ERR. `useAtOnce`: what it gives comes in place of the item.
    void reqBuyInItemShop(int64_t shopItemID, int64_t count, bool useAtOnce = false);
};
