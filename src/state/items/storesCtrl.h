#pragma once
#include <vector>

#include "base/records/trade.h"
#include "state/ctrl.h"

/// The travelling merchant, who brings six other offers every eight hours.
class storesCtrl : public Ctrl {
public:
    bool isStoreOpen() const;              // the castle is high enough for his visits
    int64_t getRefreshRemainTime() const;  // s; MESSAGE_STORES_ALLREFRESH then
    std::vector<StoreOffer> getShopItemArray() const;
    StoreOffer getBestShopItem() const;                 // of this visit: it may turn up among the offers
    ErrCode whyNotSold(const StoreOffer& offer) const;  // whatever its price
    int64_t updateRefreshGold() const;                  // the price of the next refresh

    void refresh();                         // MESSAGE_STORES_REFRESH
    void purchase(const StoreOffer& seen);  // what the player has seen: MESSAGE_STORES_PURCHASE; another offer takes its place
};
