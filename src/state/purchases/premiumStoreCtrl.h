#pragma once
#include "app/constdef/errDef.h"
#include "app/records/purchases.h"
#include "state/purchases/orders.h"

/// The premium store.
class premiumStoreCtrl : public Ctrl {
public:
    int64_t getDollor() const { return player<Spending>().dollars(); }  // that the player has spent in all
    /// MESSAGE_SERVER_RECHARGECENTER_RECHARGEVIP_REFRESH.
    void sendOpenPage() {
        request("sendOpenPage", {}, [](Realm& realm) {
            realm.post(MESSAGE_SERVER_RECHARGECENTER_RECHARGEVIP_REFRESH{});
            return gErrDef::Err_None;
        });
    }
};
