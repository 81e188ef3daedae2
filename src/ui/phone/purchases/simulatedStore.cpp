/*
 * Plays the store's part for the simulated phone: it answers the calls paymentManager makes to
 * AndroidPayment and IAPHelper, and reports back through callBack under the names that
 * paymentManager listens to. Purchases live as a list of {originalJson, signature} in one file,
 * which is read afresh and rewritten whole at each change. pay adds an entry before the answer
 * goes out, and finish removes it once the client hands its proof back. Whatever is still in the
 * list is told again when the payment module is initialised. Both tables work on this same list
 * and differ in the shape of what they tell.
 */
#include <fmt/format.h>

#include "base/constants/edition.h"
#include "base/constants/installation.h"
#include "base/lists.h"
#include "engine/store/files.h"
#include "engine/time/clock.h"
#include "state/purchases/orders.h"
#include "state/realm/accountService.h"
#include "ui/panels/commonLoading.h"
#include "ui/panels/loading.h"
#include "ui/phone/simulatedPhone.h"
#include "ui/phone/userSDKManager.h"

// The store of the simulated phone. It remembers what was paid until the client says that it is finished.

using engine::Value;
using Call = SimulatedPhone::Call;
using Answer = std::optional<Value>;

namespace {
constexpr const char* memory = "phone/store.json";

struct Currency {
    std::string_view code;
    double perDollar;
};
// A code that isn't in the table falls back to the first entry, USD, whose rate of 1 leaves the
// price as it is. The table is static, so the returned reference stays valid.
const Currency& currency() {
    static constexpr Currency all[] = {{"USD", 1}, {"SAR", 3.75}, {"EUR", 0.92}, {"KRW", 1300}};
    const auto wanted = installationSetting("GAME_PHONE_CURRENCY", IsArClient() ? "SAR" : "USD");
    const auto* found = findIn(all, wanted, &Currency::code);
    return found ? *found : all[0];
}
/// A product's name ends in its price in cents of a dollar.
double priceOf(std::string_view product) {
    // For "pack.499" in SAR this gives 499 / 100 * 3.75 = 18.7125. Without a dot rfind gives npos,
    // and npos + 1 is 0, so the whole name is read as the number; text that isn't a number gives
    // 0.
    return std::strtod(std::string(product.substr(product.rfind('.') + 1)).c_str(), nullptr) / 100 * currency().perDollar;
}

std::vector<Value> owned() {
    // A missing file counts as an empty list and unreadable text as an empty Value, so neither
    // stops the store.
    const Value kept = Value::parse(engine::readFile(memory).value_or("[]")).value_or(Value{});
    return kept.items();
}
void remember(std::vector<Value> purchases) { engine::writeFile(memory, Value::list(std::move(purchases)).json()); }

/// {originalJson, signature}. Huawei's store names a purchase by the order; others number it and echo the order.
Value pay(const std::string& product, const std::string& order) {
    // The proof is turned into text once, and this same text is signed, stored and later compared
    // by finish. Building it a second time could change the text and break both.
    const std::string proof =
        userSDKManager::isHuawei()
            ? Value{{"productId", product}, {"orderId", order}}.json()
            : Value{{"productId", product}, {"orderId", "S-" + accountService::secret()}, {"developerPayload", order}}.json();
    const Value purchase{{"originalJson", proof}, {"signature", storeSignature(proof)}};
    // Written down before the caller sends its answer, so a game closed in between still finds the
    // purchase among the unfinished ones.
    auto all = owned();
    all.push_back(purchase);
    remember(std::move(all));
    return purchase;
}
void finish(std::string_view proof) {
    auto all = owned();
    // Compares the whole proof text. An empty proof, which is what an unreadable argument becomes,
    // matches nothing that pay has stored.
    std::erase_if(all, [&](const Value& each) { return each.value("originalJson", "") == proof; });
    remember(std::move(all));
}

/// As the store's own page does, so that a second tap buys nothing.
void coverGame() {
    // Longer than the 0.5 after which a successful purchase is answered, so the page still covers
    // the game when the answer comes.
    constexpr float visit = 0.7f;
    // Held weakly, because the loading panel may be gone before the timer fires.
    const engine::WeakRef page(&VeskDShowLoading().node());
    engine::scheduler().once(engine::ownerKey("simulatedPhone"), visit, [page] {
        if (page.get()) page.get()->remove();
    });
}

std::vector<std::string> split(const std::string& names) {
    std::vector<std::string> all;
    std::stringstream in(names);
    // An empty text gives no names and a comma at the end adds none, but "a,,b" gives an empty
    // name in the middle.
    for (std::string name; std::getline(in, name, ',');) all.push_back(name);
    return all;
}

/// As the App Store tells it.
std::string transaction(const Value& purchase, std::string_view state) {
    const Value proof = Value::parse(purchase.value("originalJson", "")).value_or(Value{});
    // The receipt is a JSON text inside the JSON record. The handler of script2FinishTransaction
    // unpacks the same two layers to get at the proof.
    const Value receipt{{"proof", purchase["originalJson"]}, {"signature", purchase["signature"]}};
    return Value{{"state", state},
                 {"productIdentifier", proof["productId"]},
                 {"receipt", receipt.json()},
                 {"developPayload", proof["developerPayload"]}}
        .json();
}

void tellUnfinished(SimulatedPhone& phone) {
    phone.callBack("paymentManager_android_saveToNoFinishPurchased", Value::list(owned()).json(), 0.3f);
}
const NativeAnswer android[] = {
    {"AndroidPayment.initIabHelp",
     [](SimulatedPhone& phone, const Call&) -> Answer {
         // The order counts: the client is first told to ask for products, then at 0.2 to start
         // its finishing loop, and at 0.3 it gets the unfinished purchases.
         phone.callBack("paymentManager_android_callBackStartToPost");
         phone.callBack("paymentManager_android_start2Loop4FinishTransaction", {}, 0.2f);
         tellUnfinished(phone);
         return Value();
     }},
    {"AndroidPayment.requestForProducts",
     [](SimulatedPhone& phone, const Call& call) -> Answer {
         // Starts as an empty record, so a request without names is still answered with a record.
         // Each product's details go in as JSON text, which androidPrices parses a second time;
         // 4.99 becomes 4990000 micros.
         Value prices = *Value::parse("{}");
         for (const std::string& name : split(SimulatedPhone::argument(call, 0, "")))
             prices.set(name, Value{{"price", fmt::format("{} {:.2f}", currency().code, priceOf(name))},
                                    {"price_currency_code", currency().code},
                                    {"price_amount_micros", priceOf(name) * 1e6}}
                                  .json());
         phone.callBack("paymentManager_android_reqListCallBack", prices.json());
         return Value();
     }},
    {"AndroidPayment.toBuy",
     [](SimulatedPhone& phone, const Call& call) -> Answer {
         coverGame();
         const std::string product = SimulatedPhone::argument(call, 0, "");
         // A refusal carries the bare product name instead of JSON, and nothing is written to the
         // list.
         if (phone.manner() == SimulatedPhone::Refuse) phone.callBack("paymentManager_android_purchaseFailed", product);
         else
             phone.callBack(userSDKManager::isHuawei() ? "paymentManager_android_payCallBack_huawei" : "paymentManager_android_payCallBack",
                            pay(product, SimulatedPhone::argument(call, 1, "")).json(), 0.5f);
         return Value();
     }},
    {"AndroidPayment.getPurchases",
     [](SimulatedPhone& phone, const Call&) -> Answer {
         tellUnfinished(phone);
         return Value();
     }},
    {"AndroidPayment.postBackToConsume",
     [](SimulatedPhone&, const Call& call) -> Answer {
         finish(Value::parse(SimulatedPhone::argument(call, 0, "")).value_or(Value{}).value("originalJson", ""));
         return Value();
     }},
};

const NativeAnswer ios[] = {
    {"IAPHelper.initPaymentModules",
     [](SimulatedPhone& phone, const Call&) -> Answer {
         // Each unfinished purchase comes as a transaction of its own, not as one list as on
         // Android. The spelling of the state is the one transactionChanged compares with, so the
         // two must change together.
         for (const Value& purchase : owned())
             phone.callBack("PaymentManager_IOS_TransBack2Disposer", transaction(purchase, "comsumeableRestore"));
         return Value();
     }},
    {"IAPHelper.script2Req",
     [](SimulatedPhone& phone, const Call& call) -> Answer {
         std::vector<Value> products;
         // The currency ends in a space because iosPrices puts it straight in front of the number,
         // as in "SAR 18.71".
         for (const std::string& name : split(SimulatedPhone::argument(call, 0, "pList")))
             products.push_back(
                 {{"productIdentifier", name}, {"priceLocale", std::string(currency().code) + " "}, {"price", priceOf(name)}});
         phone.callBack("PaymentManager_Ios_LoadProducts", Value::list(std::move(products)).json(), 0.2f);
         return Value();
     }},
    {"IAPHelper.script2Buy",
     [](SimulatedPhone& phone, const Call& call) -> Answer {
         coverGame();
         const std::string product = SimulatedPhone::argument(call, 0, "product2Buy");
         const std::string changed = phone.manner() == SimulatedPhone::Refuse
                                         ? Value{{"state", "failed"}, {"productIdentifier", product}}.json()
                                         : transaction(pay(product, SimulatedPhone::argument(call, 1, "customOrderId")), "purchased");
         phone.callBack("PaymentManager_IOS_TransBack2Disposer", changed, 0.5f);
         return Value();
     }},
    {"IAPHelper.script2FinishTransaction",
     [](SimulatedPhone&, const Call& call) -> Answer {
         const Value finished = Value::parse(SimulatedPhone::argument(call, 0, "transJson")).value_or(Value{});
         finish(Value::parse(finished.value("receipt", "")).value_or(Value{}).value("proof", ""));
         return Value();
     }},
    {"IAPHelper.canMakePayments", [](SimulatedPhone&, const Call&) -> Answer { return true; }},
};
}  // namespace
