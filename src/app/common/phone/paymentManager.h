#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/object/value.h"

struct PaymentBullet;

/// Purchases for money: prices, the way through the phone's store, and what of it is still unfinished.
namespace paymentManager {

// --- Offers and products

int getStoreChannel();                                  // gRechargeChannel
const PaymentBullet* getPaymentBullets(int64_t rid);    // null: not sold for money
int rid2BuyType(int64_t rid);                           // 0 without one
std::optional<std::string> rid2Pid(int64_t rid);        // the store's name of the product
int64_t rid2TokenPirce(int64_t rid);                    // 0: not for tokens
std::optional<int64_t> pid2Rid(std::string_view productIdentifier);
std::optional<int64_t> getRidByPromotPid(std::string_view id);
std::optional<int64_t> getGiftIdFromAppStore();         // what the App Store sent the player here to buy
std::string getCurrencyByRID(int64_t rid);
/// What the store says of a product; empty until it answered.
struct StorePrice { std::string price, currency; std::optional<double> price_amount; };
void setStorePrice(const std::string& productIdentifier, StorePrice price);
StorePrice storePriceOf(int64_t rid);
std::string productIdentifiers();                       // all, with commas between

// --- Purchases that were begun on this device and are not finished

struct KeptPurchase {
    int64_t rid = 0;
    std::string pid, orderID, account;
    engine::Value pushID;
    int64_t reqTime = 0;
};
std::string createOrderID();
std::vector<KeptPurchase> popAllPayFromLocal();         // of all accounts, oldest first; they stay
void addPay2Local(KeptPurchase purchase);
std::optional<KeptPurchase> popPayFromLocalByOrderID(std::string_view orderID);
/// The newest of the running account.
std::optional<KeptPurchase> popPayFromLocalByPid(std::string_view productIdentifier);
bool delPay2LocalByOrderID(std::string_view orderID);

// --- Buying

struct AdditionData { int luckyType = 0, tmpType = 0; int64_t tmpNum = 0; std::string tmpText; };
/// Every outcome is a tip, or the sign that the realm's answer is awaited.
void ready2Pay(int64_t rid, const AdditionData& more = {});
inline void normalGiftBuyClassify(int64_t rid, const AdditionData& more = {}) { ready2Pay(rid, more); }
bool isInRecharging();
inline bool enableToPay = true;                         // off while only a newer client may buy

void init();                                            // starts the store
void start2PostGameServer4FinishTransaction();          // after each login: the realm takes receipts
void onEnterForeground();

// --- What the store's bridges report

/// Paid, not yet finished.
struct StorePurchase { std::string productIdentifier, orderID, proof, signature, transaction; };
void storeReady();
void storeLost();
void unfinishedCame(std::vector<StorePurchase> purchases);
void paid(const StorePurchase& purchase);
void purchaseFailed(const std::string& productIdentifier);
void storeFailed();
void startAndroidStore();
void startAppStore();

// --- Prices

struct ShownPrice { std::string text; bool fromStore = false; };
ShownPrice judgePrice(int64_t rid, double dollars);
/// Before the discount; `factor` is the full price in current ones.
std::string calculateDiscount(int64_t rid, std::string_view price, double factor, double fullDollars);
std::string exchangeByChannel(double dollars);
std::string returnCurrencyByChannel();
std::string bazzer_exchange2IRR(double dollars);
ShownPrice bazzer_judgePrice(double dollars);
ShownPrice ko_judgePrice(double dollars);
/// "1.234,56" and "1,234.56" alike; nothing without a number in it.
std::optional<double> readAmount(std::string_view price);
bool judgeGiftExclusive(int64_t rid);                   // whether it is sold on this kind of phone
bool mainUiTopIconJudge(int64_t rid);

// --- Reports of the way to a purchase. None carries a store's proof.

struct Entrance { std::string from; bool isPageTurn = false; engine::Value pushID, activityID; };
void QarvoOpenGiftUI(int64_t rid, const Entrance& entrance);
void openRechargeView(std::string_view from);
enum class BuyButton { OnPage, Gift, Gold };            // the last two on the recharge screen
void QarvoReadyBuy(int64_t rid, const Entrance& entrance, BuyButton button = BuyButton::OnPage, bool is_third = false);
void QarvoReadyBuyNew(int64_t rid);
void QarvoCancelBuy(int64_t rid);
void QarvoBuySuccessReturn(int64_t rid, std::string_view orderID, bool is_third = false);
void QarvoPost2ServerSuccess(int64_t rid, std::string_view orderID);
}  // namespace paymentManager

/// Tells the advertisers when a new player passes a threshold.
namespace advertiseCollect {
void TriggerEvent(std::string_view event, int64_t value = 0);
void cleanAllCache();
}
