#pragma once
#include "base/records/territory.h"
#include "state/ctrl.h"

/// The store of the player's alliance. Prices and daily limits: allianceltCtrl.
class allianceStore : public Ctrl {
public:
    void reqAllianceItemStoreData();                // MESSAGE_ALLIACNE_GET_STORE_LIST_SUCCESS
    std::vector<AllianceGood> getItemList() const;  // what lies in it
    std::vector<AllianceGood> getShopList() const;  // what officers may stock

    // Answered by the same message.
    void reqAllianceStoreBuy(ItemId item, int64_t count);     // with honour
    void reqAllianceItemShopBuy(ItemId item, int64_t count);  // into the store, with the alliance's points
    void reqReturnGoods(ItemId item, int64_t count);          // out of it

    void reqStoreRecord(int kind);  // a gAllianceStoreRecordType: MESSAGE_ALLIACNE_SHOP_LOG_BACK
};
