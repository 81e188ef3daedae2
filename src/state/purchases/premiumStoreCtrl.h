#pragma once
#include "app/constdef/errDef.h"
#include "app/records/purchases.h"
#include "state/ctrl.h"

/// The premium store. Nothing was spent.
class premiumStoreCtrl : public Ctrl {
public:
    int64_t getDollor() const { return 0; }
    /// MESSAGE_SERVER_RECHARGECENTER_RECHARGEVIP_REFRESH.
    void sendOpenPage() {
        request("sendOpenPage", {}, [](Realm& realm) {
            realm.post(MESSAGE_SERVER_RECHARGECENTER_RECHARGEVIP_REFRESH{});
            return gErrDef::Err_None;
        });
    }
};
