#include "state/purchases/rechargeExchangeCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/wholeDefineItem.h"
#include "base/records/activities.h"
#include "base/records/purchases.h"
#include "state/commonCheck.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/purchases/orders.h"
#include "state/purchases/rechargeExtraltCtrl.h"
#include "state/purchases/rechargeTables.h"

namespace {
struct TokenPrices {
    static constexpr std::string_view name = "tokenPrices";
    int64_t percent = 100;
    KEPT(percent)
};
const Cheat tokenDiscount("tokenDiscount", "PERCENT", "offers cost so much of their tokens; 100: all",
                          [](Realm& realm, int64_t percent) -> ErrCode {
                              if (percent < 1 || percent > 100) return Cheat::misused;
                              realm.kingdom<TokenPrices>().percent = percent;
                              realm.post(MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH{});
                              return Cheat::done;
                          });

const UselessRule tokensPayNowhere([](const Realm&, Uid, ItemId id) -> ErrCode {
    return id == TOKEN_ITEM && !commonCheck::isOn("OUTAPPPURCHASE") ? gErrDef::ERR_MODULE_SWITCH_CLOSE : gErrDef::Err_None;
});

int64_t priceOf(const Realm& realm, int64_t rid) {
    const PaymentBullet* offer = offerOf(rid);
    const StoreProduct* product = offer ? recharge_products().find(offer->pid) : nullptr;
    return product ? (product->token * realm.read<TokenPrices>(Realm::wholeKingdom).percent + 99) / 100 : 0;
}
}  // namespace

int64_t rechargeExchangeCtrl::getDiscount() const { return kingdom<TokenPrices>().percent; }

void rechargeExchangeCtrl::reqRechargeExchangBuy(int64_t id, const engine::Value& param) {
    request("reqRechargeExchangBuy", {id}, [=](Realm& realm) -> ErrCode {
        const int64_t price = priceOf(realm, id);
        if (price <= 0) return gErrDef::ERR_ITEM_INVALID;
        if (countOf(realm, realm.uid(), TOKEN_ITEM) < price) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
        if (const ErrCode err = giveOffer(realm, id, param)) return err;
        spend(realm, realm.uid(), {{TOKEN_ITEM, price}});
        realm.post(MESSAGE_SERVER_RECHARGECENTER_REFRESH{{true, id}});
        return gErrDef::Err_None;
    });
}
