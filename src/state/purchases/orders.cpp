#include "state/purchases/orders.h"

#include <map>
#include <set>

#include "base/constants/errDef.h"
#include "base/constants/installation.h"
#include "engine/store/files.h"
#include "state/items/possessions.h"
#include "state/purchases/rechargeExtraltCtrl.h"
#include "state/purchases/rechargeTables.h"
#include "state/realm/accountService.h"

using engine::Value;

namespace {
/// Orders and receipts are known by texts. Each has a row of its own, which it shares only with one whose text gives the same number.
int64_t ledgerRowOf(std::string_view text) { return int64_t(Dice(0, text).next()); }

/// What players began to buy.
struct OpenOrders {
    static constexpr std::string_view name = "openOrders";
    struct Order {
        Uid uid = 0;
        int64_t rid = 0;
        KEPT(uid, rid)
    };
    std::map<std::string, Order> byId;
    KEPT(byId)
};

/// Receipts that were made good, by the store's own number.
struct DeliveredReceipts {
    static constexpr std::string_view name = "deliveredReceipts";
    std::set<std::string> numbers;
    KEPT(numbers)
};

const OpenOrders::Order* findOpenOrder(const Realm& realm, const std::string& id) {
    const OpenOrders* orders = realm.find<OpenOrders>(ledgerRowOf(id));
    return orders && orders->byId.contains(id) ? &orders->byId.at(id) : nullptr;
}

void closeOrder(Realm& realm, const std::string& id) {
    auto& orders = realm.of<OpenOrders>(ledgerRowOf(id)).byId;
    orders.erase(id);
    if (orders.empty()) realm.drop<OpenOrders>(ledgerRowOf(id));
}

bool wasDelivered(const Realm& realm, const std::string& number) {
    const DeliveredReceipts* receipts = realm.find<DeliveredReceipts>(ledgerRowOf(number));
    return receipts && receipts->numbers.contains(number);
}
}  // namespace

namespace {
struct Goods {
    OfferGoods::Give give;
    OfferGoods::Choose choose;
};
std::map<int, Goods>& goods() {
    static std::map<int, Goods> byBuyType;
    return byBuyType;
}
}  // namespace
OfferGoods::OfferGoods(int buyType, Give give, Choose choose) { goods()[buyType] = {give, choose}; }

ErrCode giveOffer(Realm& realm, int64_t rid, const Value& wish) {
    const PaymentBullet* offer = offerOf(rid);
    const auto kind = goods().find(offer ? offer->isActive : 0);
    if (kind == goods().end()) return gErrDef::ERR_ITEM_INVALID;
    const auto [give, choose] = kind->second;
    if (const ErrCode err = choose ? choose(realm, rid, wish) : gErrDef::Err_None) return err;
    give(realm, rid);
    return gErrDef::Err_None;
}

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
    if (!offer->goods.empty())
        if (const ErrCode err = whyUseless(realm, realm.uid(), offer->goods.front().first)) return err;
    const std::string id = accountService::secret();
    realm.of<OpenOrders>(ledgerRowOf(id)).byId[id] = {realm.uid(), rid};
    return answerSaved(realm, MESSAGE_PURCHASE_ORDER{rid, id});
}

ErrCode verifyReceipt(Realm& realm, const StoreReceipt& receipt) {
    const auto answer = [&](bool accepted, bool ofAnother = false) {
        return answerSaved(realm, MESSAGE_PURCHASE_VERIFIED{receipt, accepted, ofAnother});
    };
    const Value purchase = Value::parse(receipt.proof).value_or(Value{});
    const std::string number = purchase.value("orderId", ""), echoed = purchase.value("developerPayload", "");
    const std::string orderId = echoed.empty() ? number : echoed;  // some stores take the order's name for their own number
    if (number.empty() || storeSignature(receipt.proof) != receipt.signature) return answer(false);

    if (wasDelivered(realm, number)) return answer(true);  // the answer was lost, or the receipt came twice
    const OpenOrders::Order* order = findOpenOrder(realm, orderId);
    if (!order) return answer(false);
    if (order->uid != realm.uid()) return answer(false, true);

    const PaymentBullet* offer = offerOf(order->rid);
    const StoreProduct* product = offer ? recharge_products().find(offer->pid) : nullptr;
    const auto give = goods().find(offer ? offer->isActive : 0);
    if (!product || product->productIdentifier != purchase.value("productId", "") || give == goods().end()) return answer(false);
    realm.of<DeliveredReceipts>(ledgerRowOf(number)).numbers.insert(number);
    closeOrder(realm, orderId);
    realm.player<Spending>().cents += product->key;
    give->second.give(realm, offer->rid);
    return answer(true);
}
