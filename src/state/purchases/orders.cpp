#include "state/purchases/orders.h"

#include "app/constdef/errDef.h"
#include "app/constdef/installation.h"
#include "engine/dev/log.h"
#include "engine/store/files.h"
#include "state/purchases/rechargeExtraltCtrl.h"
#include "state/purchases/rechargeTables.h"
#include "state/realm/accountService.h"

using engine::Value;

static std::map<int, OfferGoods::Give>& goods() {
    static std::map<int, OfferGoods::Give> byBuyType;
    return byBuyType;
}
OfferGoods::OfferGoods(int buyType, Give give) { goods()[buyType] = give; }

std::string storeSignature(std::string_view proof) {
    const std::string key(installationSetting("GAME_STORE_KEY", "simulated store"));
    return engine::md5(key + engine::md5(key + std::string(proof)));
}

/// On this answer a store takes money, or forgets that it was paid: what it says is on the disk first. Without it the client asks again.
template <class M>
static ErrCode answerSaved(Realm& realm, M message) {
    realm.forceToDisk();
    realm.post(std::move(message));
    return gErrDef::Err_None;
}

ErrCode placeOrder(Realm& realm, int64_t rid) {
    const PaymentBullet* offer = offerOf(rid);
    if (!offer || !goods().contains(offer->isActive)) return gErrDef::ERR_ITEM_INVALID;
    const std::string id = accountService::secret();
    realm.kingdom<Orders>().open[id] = {realm.uid(), rid};
    return answerSaved(realm, MESSAGE_PURCHASE_ORDER{rid, id});
}

ErrCode verifyReceipt(Realm& realm, const StoreReceipt& receipt) {
    const auto answer = [&](bool accepted, bool ofAnother = false) {
        return answerSaved(realm, MESSAGE_PURCHASE_VERIFIED{receipt, accepted, ofAnother});
    };
    const Value purchase = Value::parse(receipt.proof).value_or(Value{});
    const std::string number = purchase.value("orderId", ""), orderId = purchase.value("developerPayload", "");
    if (number.empty() || storeSignature(receipt.proof) != receipt.signature) return answer(false);

    Orders& orders = realm.kingdom<Orders>();
    if (orders.delivered.contains(number)) return answer(true);  // the answer was lost, or the receipt came twice
    const auto order = orders.open.find(orderId);
    if (order == orders.open.end()) return answer(false);
    if (order->second.uid != realm.uid()) return answer(false, true);

    const PaymentBullet* offer = offerOf(order->second.rid);
    const StoreProduct* product = offer ? recharge_products().find(offer->pid) : nullptr;
    const auto give = goods().find(offer ? offer->isActive : 0);
    if (!product || product->productIdentifier != purchase.value("productId", "") || give == goods().end()) return answer(false);
    orders.delivered.insert(number);
    orders.open.erase(order);
    realm.player<Spending>().cents += product->key;
    give->second(realm, offer->rid);
    return answer(true);
}
