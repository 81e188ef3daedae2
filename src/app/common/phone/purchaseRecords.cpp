/*
 * Links offers to the products of the phone's store and keeps the purchases that were begun on
 * this device. An offer id leads through recharge_client_config() to a product key, and that key
 * through recharge_products() to the store's identifier; the reverse lookups scan the rows of both
 * tables. Prices reported by the store stay in memory, while kept purchases live in one saved
 * setting. Each change to them reads the whole list, alters it and writes it back.
 */
#include "app/common/phone/native.h"
#include "app/common/phone/paymentManager.h"
#include "app/common/phone/userSDKManager.h"
#include "app/common/settings.h"
#include "app/constdef/rechargeDef.h"
#include "state/purchases/rechargeTables.h"
#include "state/realm/accountService.h"

using engine::Value;

// False on a "huawei" platform whose channel is "fa" or one of the two ko channels, because
// getStoreChannel() judges the channel first.
bool userSDKManager::isHuawei() { return paymentManager::getStoreChannel() == gRechargeChannel::HUAWEI; }

namespace paymentManager {
namespace {
constexpr Setting<Value> kept{"System:paymentManager~table"};
std::map<std::string, StorePrice, std::less<>> storePrices;  // by product identifier

// Null when either step finds nothing. Under isFA() no offer is found, so rid2Pid() is then empty
// and rid2TokenPirce() is 0.
const StoreProduct* productOf(int64_t rid) {
    const PaymentBullet* offer = getPaymentBullets(rid);
    return offer ? recharge_products().find(offer->pid) : nullptr;
}
// The first match in row order wins, so the order of the table decides between rows with an equal
// field.
template <class Row, class Field>
const Row* rowWith(const engine::Table<Row>& table, Field field, const auto& value) {
    const auto found = std::ranges::find(table.rows(), value, field);
    return found == table.rows().end() ? nullptr : &*found;
}

/// Written at once: the store takes the money next.
void write(const std::vector<KeptPurchase>& purchases) {
    std::vector<Value> list;
    for (const KeptPurchase& each : purchases)
        list.push_back({{"rid", each.rid}, {"pid", each.pid}, {"orderID", each.orderID}, {"account", each.account}, {"pushID", each.pushID}, {"reqTime", each.reqTime}});
    VeskDConfigSet(kept, Value::list(std::move(list)));
    engine::writeSettings();
}
}  // namespace

int getStoreChannel() {
    using namespace gRechargeChannel;
    // The channel outranks the platform: "fa" on "amazon" gives BAZAAR. Whatever matches nothing,
    // an empty platform included, counts as GOOGLE_PLAY.
    const std::string channel = userSDKManager::getChannel(), platform = userSDKManager::getPlatformChannel();
    if (channel == "fa") return BAZAAR;
    if (channel == "ko_android") return KO_ANDROID;
    if (channel == "ko_onestore") return KO_ONESTORE;
    if (platform == "amazon") return AMAZON;
    return platform == "huawei" ? HUAWEI : GOOGLE_PLAY;
}

const PaymentBullet* getPaymentBullets(int64_t rid) { return userSDKManager::isFA() ? nullptr : recharge_client_config().find(rid); }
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
// Walks the tables backwards, from identifier to product key to offer. When several offers share a
// product, the first row is returned, which need not be the offer the player chose.
std::optional<int64_t> pid2Rid(std::string_view productIdentifier) {
    const StoreProduct* product = rowWith(recharge_products(), &StoreProduct::productIdentifier, productIdentifier);
    const PaymentBullet* offer = product ? rowWith(recharge_client_config(), &PaymentBullet::pid, product->key) : nullptr;
    return offer ? std::optional(offer->rid) : std::nullopt;
}
// Not interchangeable with pid2Rid(): the id is compared with the product's pid instead of its
// productIdentifier, and the offer is found by pIndex instead of pid.
std::optional<int64_t> getRidByPromotPid(std::string_view id) {
    const StoreProduct* product = rowWith(recharge_products(), &StoreProduct::pid, id);
    const PaymentBullet* offer = product ? rowWith(recharge_client_config(), &PaymentBullet::pIndex, product->key) : nullptr;
    return offer ? std::optional(offer->rid) : std::nullopt;
}
std::optional<int64_t> getGiftIdFromAppStore() {
    const auto product = callIos({"getProductFromAppStore", Gives::Text, "IAPHelper"});
    return product && product->text() ? pid2Rid(*product->text()) : std::nullopt;
}

void setStorePrice(const std::string& productIdentifier, StorePrice price) { storePrices[productIdentifier] = std::move(price); }
StorePrice storePriceOf(int64_t rid) {
    const StoreProduct* product = productOf(rid);
    const auto known = storePrices.find(product ? product->productIdentifier : "");
    return known == storePrices.end() ? StorePrice{} : known->second;
}
// Falls back to "US $" until the store has reported a currency for the product.
std::string getCurrencyByRID(int64_t rid) {
    const std::string currency = storePriceOf(rid).currency;
    return currency.empty() ? "US $" : currency;
}
std::string productIdentifiers() {
    std::string all;
    for (const StoreProduct& product : recharge_products().rows()) all += (all.empty() ? "" : ",") + product.productIdentifier;
    return all;
}

std::string createOrderID() { return accountService::secret(); }

// Fields absent from a saved record become 0 or empty text. The order is that of addPay2Local(),
// which appends.
std::vector<KeptPurchase> popAllPayFromLocal() {
    std::vector<KeptPurchase> all;
    const Value list = VeskDConfigGet(kept).value_or(Value{});
    for (const Value& each : list.items())
        all.push_back({each.value("rid", int64_t{0}), each.value("pid", ""), each.value("orderID", ""), each.value("account", ""), each["pushID"], each.value("reqTime", int64_t{0})});
    return all;
}
// Order ids are not compared here, so adding the same purchase twice keeps two records, and
// delPay2LocalByOrderID() takes away one per call.
void addPay2Local(KeptPurchase purchase) {
    auto all = popAllPayFromLocal();
    all.push_back(std::move(purchase));
    write(all);
}
std::optional<KeptPurchase> popPayFromLocalByOrderID(std::string_view orderID) {
    const auto all = popAllPayFromLocal();
    const auto found = std::ranges::find(all, orderID, &KeptPurchase::orderID);
    return found == all.end() ? std::nullopt : std::optional(*found);
}
std::optional<KeptPurchase> popPayFromLocalByPid(std::string_view productIdentifier) {
    std::optional<KeptPurchase> newest;
    // Later matches overwrite earlier ones. With records 1, 2 and 3 for one product, where 2
    // belongs to another account, the result is 3. The identifier must have the form in which it
    // was stored as pid.
    for (const KeptPurchase& each : popAllPayFromLocal())
        if (each.pid == productIdentifier && each.account == userSDKManager::userid()) newest = each;
    return newest;
}
bool delPay2LocalByOrderID(std::string_view orderID) {
    auto all = popAllPayFromLocal();
    const auto found = std::ranges::find(all, orderID, &KeptPurchase::orderID);
    // An unknown order leaves the setting untouched, so a second call for the same order returns
    // false without writing.
    if (found == all.end()) return false;
    all.erase(found);
    write(all);
    return true;
}
}  // namespace paymentManager
