#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/object/value.h"

struct PaymentBullet;

/// Purchases for money: prices, the way through the phone's store, and what of it is still unfinished.
namespace paymentManager {

// --- Offers and products

int getStoreChannel();                                                // gRechargeChannel
void switchBullets();                                                 // another store may answer now: its prices are asked anew
const PaymentBullet* getPaymentBullets(int64_t rid);                  // null: not sold for money
int rid2BuyType(int64_t rid);                                         // 0 without one
std::optional<std::string> rid2Pid(int64_t rid);                      // the store's name of the product
int64_t rid2TokenPirce(int64_t rid);                                  // 0: not for tokens
std::optional<int64_t> valToKey(std::string_view productIdentifier);  // its key among the products
std::optional<int64_t> pid2Rid(std::string_view productIdentifier);
std::optional<int64_t> getRidByPromotPid(std::string_view id);
std::string getCurrencyByRID(int64_t rid);
/// What the store says of a product; empty until it answered.
struct StorePrice {
    std::string price, currency;
    std::optional<double> price_amount;
};
void setStorePrice(const std::string& productIdentifier, StorePrice price);
StorePrice storePrice(int64_t productKey);
StorePrice storePriceOf(int64_t rid);
std::string productIdentifiers();  // all that this store sells, with commas between

// --- Purchases that were begun on this device and are not finished

struct KeptPurchase {
    int64_t rid = 0;
    std::string pid, orderID, account;
    engine::Value pushID;
    int64_t reqTime = 0;
};
std::string createOrderID();
std::vector<KeptPurchase> popAllPayFromLocal();  // of all accounts, oldest first; they stay
void addPay2Local(KeptPurchase purchase);
std::optional<KeptPurchase> popPayFromLocalByOrderID(std::string_view orderID);
/// The newest of the running account, here and below.
std::optional<KeptPurchase> popPayFromLocalByPid(std::string_view productIdentifier);
std::optional<KeptPurchase> popPayFromLocalByRid(int64_t rid);
bool delPay2LocalByOrderID(std::string_view orderID);
bool delPay2LocalByPid(std::string_view productIdentifier);
bool delPay2LocalByRid(int64_t rid);
void delAllPay2Local(int64_t begunBefore);  // of the running account

// --- Buying

struct AdditionData {
    int luckyType = 0, tmpType = 0;
    int64_t tmpNum = 0;
    std::string tmpText;
};
bool hasStore();  // a desktop has none: there the realm gives the gifts that a road of the game needs
/// Every outcome is a tip, or the sign that the realm's answer is awaited.
void ready2Pay(int64_t rid, const AdditionData& more = {});
inline void normalGiftBuyClassify(int64_t rid, const AdditionData& more = {}) { ready2Pay(rid, more); }
bool isInRecharging();
inline bool enableToPay = true;  // off while only a newer client may buy

void init();  // starts the store
// Lost purchases are finished as soon as these three are true, and only then can anything be bought.
void start2Loop4FinishTransaction();            // the store is ready
void start2NoFinishDone4FinishTransaction();    // it has named its unfinished purchases
void start2PostGameServer4FinishTransaction();  // the realm takes receipts, after each login
bool isInit();                                  // the store is ready
bool canPost2Server();                          // the realm takes receipts
void onEnterForeground();

// --- What the store's bridges report

/// Paid, not yet finished.
struct StorePurchase {
    std::string productIdentifier, orderID, proof, signature, transaction;
};
void storeLost();
void unfinishedCame(std::vector<StorePurchase> purchases);
void paid(const StorePurchase& purchase);
void purchaseFailed(const std::string& productIdentifier);
void storeFailed();

/// Whatever store the phone's own side talks to. On other platforms these do nothing.
namespace android {
void init();  // a store that runs already only tells its prices anew
void loadProducts();
void huawei_purchase(std::string_view productIdentifier, std::string_view orderID);  // in every store
void consumeFinished(const StorePurchase& purchase);
void getPurchases();  // of Huawei, which names them only when asked
}  // namespace android
/// The App Store.
namespace ios {
void init();
void loadProducts();
void purchase(std::string_view productIdentifier, std::string_view orderID);
void finishTransaction(const StorePurchase& purchase);
void restore();
bool canMakePurchases();
std::optional<int64_t> getGiftIdFromAppStore();  // what it sent the player here to buy
}  // namespace ios

// --- Prices

struct ShownPrice {
    std::string text;
    bool fromStore = false;
};
ShownPrice judgePrice(int64_t rid, double dollars);
ShownPrice getRealPrice(int64_t productKey, double dollars);  // the store's, else in dollars
/// A price for the records: its amount in the store's currency, nothing where none can be read, and how it was found.
struct LoggedPrice {
    std::optional<double> amount;
    bool fromStore = false;
    std::string text;
};
LoggedPrice getRealPriceLog(int64_t rid, double dollars);
/// Before the discount; `factor` is the full price in current ones.
std::string calculateDiscount(int64_t rid, std::string_view price, double factor, double fullDollars);
std::string exchangeByChannel(double dollars);
std::string returnCurrencyByChannel();
std::string bazzer_returnRial();
std::string bazzer_exchange2IRR(double dollars);
ShownPrice bazzer_judgePrice(double dollars);
ShownPrice ko_judgePrice(double dollars);
/// "1.234,56" and "1,234.56" alike; nothing without a number in it.
std::optional<double> readAmount(std::string_view price);
bool judgeGiftExclusive(int64_t rid);  // whether it is sold on this kind of phone
bool mainUiTopIconJudge(int64_t rid);

// --- Reports of the way to a purchase. None carries a store's proof.

struct Entrance {
    std::string from;
    bool isPageTurn = false;
    engine::Value pushID, activityID;
};
void QarvoOpenGiftUI(int64_t rid, const Entrance& entrance);
void openRechargeView(std::string_view from);
enum class BuyButton { OnPage, Gift, Gold };  // the last two on the recharge screen
void QarvoReadyBuy(int64_t rid, const Entrance& entrance, BuyButton button = BuyButton::OnPage, bool is_third = false);
void QarvoReadyBuyNew(int64_t rid);
void QarvoCancelBuy(int64_t rid);
void QarvoBuySuccessReturn(int64_t rid, std::string_view orderID, bool is_third = false);
void QarvoPost2ServerSuccess(int64_t rid, std::string_view orderID);
}  // namespace paymentManager

/// Tells the advertisers when a new player passes a threshold.
namespace advertiseCollect {
void TriggerEvent(std::string_view event, int64_t value = 0);  // gSDKDef::TDonEvent
void cleanAllCache();
}  // namespace advertiseCollect
