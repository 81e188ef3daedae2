/*
 * Translates between paymentManager and the native stores of both platforms. Going out, the
 * android and ios functions turn products and orders into native calls. Coming in, the handlers
 * registered by listeningToStore parse the store's text and pass it on as prices, as a
 * StorePurchase that was paid or left unfinished, or as a failure. A StorePurchase carries a
 * transaction text because consumeFinished and finishTransaction have to give it back to the
 * store.
 */
#include <fmt/format.h>

#include "base/gameMessageManager.h"
#include "base/records/storePurchases.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "ui/panels/dialogs.h"
#include "ui/phone/links.h"
#include "ui/phone/native.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/phone/userSDKManager.h"
#include "ui/scenes.h"
#include "ui/sound.h"
#include "ui/timers.h"

using engine::Value;

namespace paymentManager {
namespace {
// --- Android: a purchase is a text {originalJson, signature}, which the store wants back

/// Huawei names an order by its own number instead of echoing it.
std::string orderOf(const Value& details) {
    const std::string echoed = details.value("developerPayload", ""), number = details.value("orderId", "");
    // The lookup stands last in the chain, so it runs only for a Huawei purchase without an echoed
    // order. When the number isn't found there, the order stays empty.
    return echoed.empty() && userSDKManager::isHuawei() && popPayFromLocalByOrderID(number) ? number : echoed;
}
std::optional<StorePurchase> readPurchase(const Value& record) {
    const std::string proof = record.value("originalJson", "");
    const auto details = Value::parse(proof);
    // A record whose proof can't be read or names no product is dropped here, so the callers
    // needn't check for it.
    if (!details || details->value("productId", "").empty()) return {};
    const std::string signature = record.value("signature", "");
    // The last field is the text that consumeFinished later hands back. It is rebuilt from the two
    // parts, so other fields of the record are not kept.
    return StorePurchase{details->value("productId", ""), orderOf(*details), proof, signature,
                         Value{{"originalJson", proof}, {"signature", signature}}.json()};
}
void androidPaid(const std::string& text) {
    if (const auto purchase = readPurchase(Value::parse(text).value_or(Value{}))) paid(*purchase);
}
void androidUnfinished(const std::string& text) {
    const auto list = Value::parse(text);
    // An unreadable text is not the same as an empty list: it reports nothing, while an empty list
    // is still passed to unfinishedCame.
    if (!list) return;
    std::vector<StorePurchase> purchases;
    for (const Value& each : list->items())
        if (auto purchase = readPurchase(each)) purchases.push_back(std::move(*purchase));
    unfinishedCame(std::move(purchases));
}
void androidPrices(const std::string& text) {
    const Value answer = Value::parse(text).value_or(Value{});
    for (const auto& [product, details] : answer.fields()) {
        // The details are JSON text within the JSON answer and need a parse of their own. 4990000
        // micros become an amount of 4.99; without a number the amount stays unset and only the
        // store's texts are kept.
        const Value told = Value::parse(details.text() ? *details.text() : "").value_or(Value{});
        const auto micros = told["price_amount_micros"].number();
        setStorePrice(product, {told.value("price", ""), told.value("price_currency_code", ""),
                                micros ? std::optional(*micros / 1e6) : std::nullopt});
    }
    // Sent after the loop, so listeners find all the prices of this answer in place.
    VeskDSendMessage(MESSAGE_STORE_PRICES{});
}
void tellDelay() {
    if (!canPost2Server()) return;
    VeskDShowMsgBox(i18n("common_text_4621"), i18n("common_text_2102"), "",
                    [](int answer, commonPromptBox&) {
                        if (answer != MSGBOX_CALLBACK_YES) return;
                        VeskDPlaySound();
                        userSDKManager::openFeedback("Purchase", true);
                    },
                    {.title = i18n("common_text_4622")});
}
void disconnected() {
    // The loss is recorded before the new attempt is scheduled. When android::init then runs,
    // isInit decides whether it only reloads the products or starts the native module again.
    storeLost();
    VeskDIntervalCallOnce(engine::ownerKey("paymentManager"), "reInitPayment", android::init);
}

// --- iOS: a transaction is a record with its state

void transactionChanged(const std::string& text) {
    const auto record = Value::parse(text);
    if (!record) return;
    const std::string state = record->value("state", ""), product = record->value("productIdentifier", "");
    // A restored transaction is neither a payment nor a failure and is passed over. Any other
    // state besides the two below counts as a failed purchase.
    if (state == "restored") return;
    if (state != "purchased" && state != "comsumeableRestore") return purchaseFailed(product);
    const Value receipt = Value::parse(record->value("receipt", "")).value_or(Value{});
    // The whole text is kept as the transaction, since finishing needs the receipt inside it.
    const StorePurchase purchase{product, record->value("developPayload", ""), receipt.value("proof", ""), receipt.value("signature", ""),
                                 text};
    if (state == "purchased") paid(purchase);
    else unfinishedCame({purchase});
}
void iosPrices(const std::string& text) {
    const Value list = Value::parse(text).value_or(Value{});
    if (list.items().empty()) return;  // a store without products is not ready
    for (const Value& each : list.items()) {
        const std::string currency = each.value("priceLocale", "");
        const double price = each.value("price", 0.0);
        // The currency text is used as a prefix as it comes: "SAR " and 18.7125 give "SAR 18.71".
        // No separate amount is passed on, unlike on Android.
        setStorePrice(each.value("productIdentifier", ""), {currency + fmt::format("{:.2f}", price), currency, {}});
    }
    VeskDSendMessage(MESSAGE_STORE_PRICES{});
    // Here the finishing loop starts once products have arrived; Android's side asks for it with
    // an event of its own.
    start2Loop4FinishTransaction();
}

// Initialising this constant is what registers the handlers, so nobody has to call anything. The
// names are an agreement with the native side and with the simulated store, and a changed letter
// cuts the connection.
const bool listeningToStore = [] {
    // Takes a plain function pointer, so the handlers given to it can't capture anything.
    const auto on = [](const char* name, void (*fn)(const std::string&)) { engine::onPhone(name, fn); };
    on("paymentManager_android_callBackStartToPost", [](const std::string&) { android::loadProducts(); });
    on("paymentManager_android_start2Loop4FinishTransaction", [](const std::string&) { start2Loop4FinishTransaction(); });
    on("paymentManager_android_reqListCallBack", androidPrices);
    on("paymentManager_android_saveToNoFinishPurchased", androidUnfinished);
    on("paymentManager_android_payCallBack", androidPaid);
    on("paymentManager_android_payCallBack_huawei", androidPaid);
    on("paymentManager_android_googlePayFailed", [](const std::string&) { storeFailed(); });
    on("paymentManager_android_purchaseFailed", purchaseFailed);
    on("paymentManager_android_purchaseDelay_huawei", [](const std::string&) { tellDelay(); });
    on("paymentManager_android_onBillingServiceDisconnected", [](const std::string&) { disconnected(); });
    on("PaymentManager_IOS_TransBack2Disposer", transactionChanged);
    on("PaymentManager_Ios_LoadProducts", iosPrices);
    on("PaymentManager_Ios_PromotingBuy", [](const std::string&) { whenInPlay(VeskDJumpToBuyGift); });
    return true;
}();
}  // namespace

// Both platforms go through here; the class is chosen by the platform at run time, while the
// caller gives the method name that belongs to its platform.
static NativeMethod store(std::string_view method, Gives gives = Gives::Nothing) {
    return {method, gives, engine::platform() == engine::Platform::Ios ? "IAPHelper" : "AndroidPayment"};
}

void android::init() {
    // When the module is already running, a further init only asks for the products again.
    if (isInit()) loadProducts();
    else callAndroid(store("initIabHelp"));
}
void android::loadProducts() { callAndroid(store("requestForProducts"), {productIdentifiers()}); }
void android::huawei_purchase(std::string_view productIdentifier, std::string_view orderID) {
    callAndroid(store("toBuy"), {productIdentifier, orderID});
}
void android::consumeFinished(const StorePurchase& purchase) { callAndroid(store("postBackToConsume"), {purchase.transaction}); }
void android::getPurchases() { callAndroid(store("getPurchases")); }

void ios::init() {
    // The native side is told which names to call back, so these must equal the ones registered in
    // listeningToStore.
    callIos(store("initPaymentModules"), {{"funcIAP", "PaymentManager_IOS_TransBack2Disposer"},
                                          {"callBackFunc", "PaymentManager_Ios_LoadProducts"},
                                          {"promotingBuy", "PaymentManager_Ios_PromotingBuy"}});
}
// iOS takes its arguments by name and Android by position, so the keys here matter as the order
// does there.
void ios::loadProducts() { callIos(store("script2Req"), {{"pList", productIdentifiers()}}); }
void ios::purchase(std::string_view productIdentifier, std::string_view orderID) {
    callIos(store("script2Buy"), {{"product2Buy", productIdentifier}, {"customOrderId", orderID}});
}
void ios::finishTransaction(const StorePurchase& purchase) {
    callIos(store("script2FinishTransaction"), {{"transJson", purchase.transaction}, {"productIdentifier", purchase.productIdentifier}});
}
void ios::restore() { callIos(store("startRestore")); }
// No answer and an answer that isn't a truth value both count as no.
bool ios::canMakePurchases() { return callIos(store("canMakePayments", Gives::Truth)).value_or(false).truth().value_or(false); }
std::optional<int64_t> ios::getGiftIdFromAppStore() {
    // Only a text is looked up, so both a missing answer and an unknown product end as nothing.
    const auto product = callIos(store("getProductFromAppStore", Gives::Text));
    return product && product->text() ? pid2Rid(*product->text()) : std::nullopt;
}
}  // namespace paymentManager
