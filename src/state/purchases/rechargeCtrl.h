#pragma once
#include "state/purchases/orders.h"

/// Gold for money.
class rechargeCtrl : public Ctrl {
public:
    /// Whether the offer may be bought now. MESSAGE_PURCHASE_ORDER.
    void rechargeCheckReq(int64_t rid) {
        request("rechargeCheckReq", {rid}, [=](Realm& realm) { return placeOrder(realm, rid); });
    }
    // MESSAGE_PURCHASE_VERIFIED.
    void rechargeGooglePlayVerify(const StoreReceipt& receipt) { verify("rechargeGooglePlayVerify", receipt); }
    void rechargeIOSVerify(const StoreReceipt& receipt) { verify("rechargeIOSVerify", receipt); }

private:
    void verify(std::string_view name, const StoreReceipt& receipt) {
        request(name, {receipt.rid}, [=](Realm& realm) { return verifyReceipt(realm, receipt); });
    }
};
