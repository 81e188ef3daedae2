/*
 * Finds offers, products and store prices, and keeps the purchases that were begun. A rid leads to
 * an offer, the offer's pid is the key of a product, and the product's productIdentifier is the
 * key of its store price; valToKey and pid2Rid go the other way. Store prices live in memory only,
 * while the kept purchases live in one setting for all accounts. Each call reads that whole list
 * anew and each change writes it back whole, with the newest purchase at the end.
 */
#include "base/constants/rechargeDef.h"
#include "base/lists.h"
#include "base/settings.h"
#include "state/purchases/rechargeExtraltCtrl.h"
#include "state/purchases/rechargeTables.h"
#include "state/realm/accountService.h"
#include "ui/phone/native.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/phone/userSDKManager.h"

using engine::Value;

namespace paymentManager {
namespace {
constexpr Setting<Value> kept{"System:paymentManager~table"};
std::map<std::string, StorePrice, std::less<>> storePrices;  // by product identifier

const StoreProduct* productOf(int64_t rid) {
    const PaymentBullet* offer = getPaymentBullets(rid);
    return offer ? recharge_products().find(offer->pid) : nullptr;
}
template <class Row, class Field>
const Row* rowWith(const engine::Table<Row>& table, Field field, const auto& value) {
    return findIn(table.rows(), value, field);
}

/// Written at once: the store takes the money next.
void writePay2Local(const std::vector<KeptPurchase>& purchases) {
    // The names must match those in popAllPayFromLocal. Since every change rewrites all entries, a
    // field left out here would be lost from the older ones too.
    std::vector<Value> list;
    for (const KeptPurchase& each : purchases)
        list.push_back({{"rid", each.rid},
                        {"pid", each.pid},
                        {"orderID", each.orderID},
                        {"account", each.account},
                        {"pushID", each.pushID},
                        {"reqTime", each.reqTime}});
    VeskDConfigSet(kept, Value::list(std::move(list)));
    engine::writeSettings();
}

// Relies on addPay2Local appending: in the reversed list the first match is the newest. The result
// is a copy, as the list itself ends with this call.
template <class Key>
std::optional<KeptPurchase> newestOwn(Key KeptPurchase::*field, const auto& value) {
    auto all = popAllPayFromLocal();
    std::ranges::reverse(all);
    const auto* found =
        findIf(all, [&](const KeptPurchase& each) { return each.*field == value && each.account == userSDKManager::userid(); });
    return found ? std::optional(*found) : std::nullopt;
}
// Deletes by the order id of the entry found, so an older purchase of the same product stays for
// the next call.
bool forget(const std::optional<KeptPurchase>& purchase) { return purchase && delPay2LocalByOrderID(purchase->orderID); }
}  // namespace

int getStoreChannel() {
    using namespace gRechargeChannel;
    // The channel is asked before the platform, and whatever matches none of the names counts as
    // Google Play.
    const std::string channel = userSDKManager::getChannel(), platform = userSDKManager::getPlatformChannel();
    if (channel == "fa") return BAZAAR;
    if (channel == "ko_android") return KO_ANDROID;
    if (channel == "ko_onestore") return KO_ONESTORE;
    if (platform == "amazon") return AMAZON;
    return platform == "huawei" ? HUAWEI : GOOGLE_PLAY;
}

void switchBullets() { storePrices.clear(); }
// FA has its own source of offers, so the same rid can lead to another offer there.
const PaymentBullet* getPaymentBullets(int64_t rid) {
    return userSDKManager::isFA() ? rechargeExtraltCtrl::getRechargeClientCfgDataByID(rid) : offerOf(rid);
}
int rid2BuyType(int64_t rid) {
    const PaymentBullet* offer = getPaymentBullets(rid);
    return offer ? offer->isActive : 0;
}
std::optional<std::string> rid2Pid(int64_t rid) {
    const StoreProduct* product = productOf(rid);
    return product ? std::optional(product->productIdentifier) : std::nullopt;
}
int64_t rid2TokenPirce(int64_t rid) {
    const StoreProduct* product = productOf(rid);
    return product ? product->token : 0;
}
std::optional<int64_t> valToKey(std::string_view productIdentifier) {
    const StoreProduct* product = rowWith(recharge_products(), &StoreProduct::productIdentifier, productIdentifier);
    return product ? std::optional(product->key) : std::nullopt;
}
// Under FA, or when no row of the config has this product, rechargeExtraltCtrl answers instead.
// The result is an offer of the product; which one the player really chose is known only from the
// kept purchase.
std::optional<int64_t> pid2Rid(std::string_view productIdentifier) {
    const auto key = valToKey(productIdentifier);
    if (!key) return {};
    const PaymentBullet* offer = userSDKManager::isFA() ? nullptr : rowWith(recharge_client_config(), &PaymentBullet::pid, *key);
    return offer ? std::optional(offer->rid) : rechargeExtraltCtrl::getRidByPid(*key);
}
// Matches other fields than pid2Rid: the product by its pid instead of its productIdentifier, and
// the offer by pIndex instead of pid.
std::optional<int64_t> getRidByPromotPid(std::string_view id) {
    const StoreProduct* product = rowWith(recharge_products(), &StoreProduct::pid, id);
    const PaymentBullet* offer = product ? rowWith(recharge_client_config(), &PaymentBullet::pIndex, product->key) : nullptr;
    return offer ? std::optional(offer->rid) : std::nullopt;
}

void setStorePrice(const std::string& productIdentifier, StorePrice price) { storePrices[productIdentifier] = std::move(price); }
StorePrice storePriceOf(int64_t rid) {
    const PaymentBullet* offer = getPaymentBullets(rid);
    // A rid without an offer asks for key 0, as judgePrice does.
    return storePrice(offer ? offer->pid : 0);
}
StorePrice storePrice(int64_t productKey) {
    const StoreProduct* product = recharge_products().find(productKey);
    return valueIn(storePrices, product ? product->productIdentifier : "");
}
std::string getCurrencyByRID(int64_t rid) {
    const std::string currency = storePriceOf(rid).currency;
    // The same sign as in the dollar text of getRealPrice, so a discount worked out from that text
    // keeps its look.
    return currency.empty() ? "US $" : currency;
}
std::string productIdentifiers() {
    std::string all;
    for (const StoreProduct& product : recharge_products().rows())
        if (product.notFor != getStoreChannel()) all += (all.empty() ? "" : ",") + product.productIdentifier;
    return all;
}

std::string createOrderID() { return accountService::secret(); }

std::vector<KeptPurchase> popAllPayFromLocal() {
    std::vector<KeptPurchase> all;
    // Without a saved setting the list is empty. A field missing from an entry gets a default, so
    // such an entry still loads.
    const Value list = VeskDConfigGet(kept).value_or(Value{});
    for (const Value& each : list.items())
        all.push_back({each.value("rid", int64_t{0}), each.value("pid", ""), each.value("orderID", ""), each.value("account", ""),
                       each["pushID"], each.value("reqTime", int64_t{0})});
    return all;
}
// Does not look for an entry with the same order id; a second one would stand beside the first,
// and a deletion takes only the earlier.
void addPay2Local(KeptPurchase purchase) {
    auto all = popAllPayFromLocal();
    all.push_back(std::move(purchase));
    writePay2Local(all);
}
// Looks through all accounts, unlike the searches by product and by rid.
std::optional<KeptPurchase> popPayFromLocalByOrderID(std::string_view orderID) {
    const auto all = popAllPayFromLocal();
    const auto* found = findIn(all, orderID, &KeptPurchase::orderID);
    return found ? std::optional(*found) : std::nullopt;
}
std::optional<KeptPurchase> popPayFromLocalByPid(std::string_view productIdentifier) {
    // The pid of a kept purchase is the store's text name, not the numeric key that an offer calls
    // pid.
    return newestOwn(&KeptPurchase::pid, productIdentifier);
}
std::optional<KeptPurchase> popPayFromLocalByRid(int64_t rid) { return newestOwn(&KeptPurchase::rid, rid); }
bool delPay2LocalByOrderID(std::string_view orderID) {
    auto all = popAllPayFromLocal();
    const auto found = std::ranges::find(all, orderID, &KeptPurchase::orderID);
    // False means that no such purchase was kept, and then nothing is written.
    if (found == all.end()) return false;
    all.erase(found);
    writePay2Local(all);
    return true;
}
bool delPay2LocalByPid(std::string_view productIdentifier) { return forget(popPayFromLocalByPid(productIdentifier)); }
bool delPay2LocalByRid(int64_t rid) { return forget(popPayFromLocalByRid(rid)); }
// The limit itself is spared: with 1000, a purchase begun at 999 goes and one begun at 1000 stays.
// Other accounts keep theirs, and the settings are written only if something went.
void delAllPay2Local(int64_t begunBefore) {
    auto all = popAllPayFromLocal();
    if (std::erase_if(all,
                      [&](const KeptPurchase& each) { return each.account == userSDKManager::userid() && each.reqTime < begunBefore; }))
        writePay2Local(all);
}
}  // namespace paymentManager
