#pragma once
#include <vector>

#include "base/records/ids.h"
#include "engine/store/columns.h"

/// What activities give for their tokens.
namespace activityExchangeMallRead {
struct Offer {
    int64_t shopItemID = 0, activityID = 0;
    ItemId shopitem = 0, exchangeitem = 0;     // given, taken
    int64_t shopitemnum = 1, exchangenum = 0;  // how much, each time
    int64_t limitnum = 0;                      // so many exchanges
    int limitType = 0;                         // 5: it ends with the activity's stage, and begins anew with the next one
    bool upperLimit = false;                   // the limit counts what the player gained of it anywhere
    bool endsWithStage() const { return limitType == 5; }
    COLUMNS(shopItemID, activityID, shopitem, shopitemnum, exchangeitem, exchangenum, limitnum, limitType, upperLimit)
};
std::vector<Offer> getShopItemList(int64_t activityID);  // in the order in which they are shown
const Offer* getShopItem(int64_t shopItemID);            // null for none
const Offer* getShopItemByItemID(ItemId itemId);
}  // namespace activityExchangeMallRead
