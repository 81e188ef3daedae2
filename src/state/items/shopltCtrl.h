#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/constants/gameIDDef.h"
#include "base/records/items.h"

namespace engine {
class Cells;
}

/// What the item shop sells, by its table. What a player may still buy is shopCtrl's.
namespace shopltCtrl {
struct Good : ShopGood {
    std::string tab;                 // resource, battle, buff, other; quick: only sold where it is needed
    ItemId currency = gIDDef::GOLD;  // that it is paid in
    int64_t most = 0;                // that a player may buy, by `limit`
    int64_t days = 0;                // sold for so many days after the player's arrival, 0 for ever
    bool isNew = false;
    std::string edition;  // the only one that has a use for it; empty for both
    void read(const engine::Cells& cells);
};
const std::vector<Good>& goods();
const Good* good(int64_t shopItemID);

int64_t getPrice(int64_t shopItemID);
int64_t getLadderPrice(int64_t shopItemID, int64_t unit);  // of the unit with that number, from 1 on
int64_t unitPrice(const ShopGood& good, int64_t unit);
int64_t totalPrice(const ShopGood& good, int64_t bought, int64_t count);  // of so many more
std::optional<ShopGood> getShopItemByItemID(ItemId itemId);
std::vector<ShopGood> getQuickShopItemArrayByItemID(ItemId itemId);
bool isNew(int64_t shopItemID);
bool isShopItemValid(int64_t shopItemID);  // still sold
int64_t endOf(const Good& good);           // when it is sold no more, 0 for never
}  // namespace shopltCtrl
