#pragma once
#include "base/records/items.h"
#include "base/records/wardrobe.h"
#include "state/ctrl.h"

/// The item shop and the dress shop, which sell for gold.
class shopCtrl : public Ctrl {
public:
    struct Goods {
        std::vector<ShopGood> resource, battle, gain, other;
    };
    Goods getShopItemList() const;
    std::optional<ShopGood> getShopItemByItemID(ItemId itemId) const;
    std::optional<BuyLimit> getLimitDataByID(int64_t shopItemID) const;  // none for what is sold without end
    int64_t getNextPrice(const ShopGood& good) const;                    // of one more: some become dearer with each that he buys

    /// Whether a list has goods that the player has not seen: "resource_item_list", "battle_", "buff_" or "other_item_list", or "all".
    bool getShopNewTag(std::string_view list) const;
    void updateShopNewTagTime(std::string_view list);  // he has seen it

    /// MESSAGE_MALL_BUY_SUCCESS and MESSAGE_MALL_SUCCESS, or MESSAGE_MALL_ERR. `useAtOnce`: what it gives comes in place of the item.
    void reqBuyInItemShop(int64_t shopItemID, int64_t count, bool useAtOnce = false);

    // --- Dresses. What changes posts MESSAGE_ITEM_CASTLE_DRESS_CHANGE, and MESSAGE_ITEM_CASTLE_CART_CHANGE for the cart.

    /// All variants of all looks, those that aren't sold now too.
    DressesByKind getDressShopList() const;
    /// `price`: of one, as the player saw it; refused when it has changed. `active`: it is activated, `wear`: and put on, in place of going
    /// into the bag.
    void buyInDressShop(int64_t shopItemID, int64_t count, int64_t price, bool active = false, bool wear = false);
    std::vector<std::vector<CartEntry>> getDressShoppingCartList() const;  // a list for each kind
    void addToShoppingCart(int64_t shopItemID);
    void removeFromShoppingCart(int64_t shopItemID);
    /// Counts by shopItemID, and what they cost together. All are bought or none; the cart's message comes either way.
    void buyInDressShoppingCart(const std::map<int64_t, int64_t>& buyList, int64_t total);
};

/// For what uses an item at once: takes one from his bag, or with `buys` its price in the item shop.
ErrCode takeOne(Realm& realm, Uid lord, ItemId item, bool buys);
