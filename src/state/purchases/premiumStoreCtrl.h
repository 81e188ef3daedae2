#pragma once
#include "base/constants/errDef.h"
#include "base/records/purchases.h"
#include "state/purchases/orders.h"

/// The premium store.
class premiumStoreCtrl : public Ctrl {
public:
    double getDollor() const { return double(player<Spending>().cents) / 100; }  // that the player has spent in all
    /// MESSAGE_SERVER_RECHARGECENTER_RECHARGEVIP_REFRESH.
    void sendOpenPage() {
        request("sendOpenPage", {}, [](Realm& realm) {
            realm.post(MESSAGE_SERVER_RECHARGECENTER_RECHARGEVIP_REFRESH{});
            return gErrDef::Err_None;
        });
    }
};
