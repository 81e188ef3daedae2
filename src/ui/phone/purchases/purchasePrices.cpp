/*
 * Makes the price texts for the player and the amounts for the records. judgePrice settles the
 * source: a fixed local list for FA and, off iOS, for KO, else the store's text, else the dollar
 * price. The dollars passed in are thus both the key into the local lists and the last resort.
 * calculateDiscount and getRealPriceLog also go the other way and read a number back out of a
 * price text.
 */
#include <fmt/format.h>

#include "base/constants/rechargeDef.h"
#include "base/lists.h"
#include "base/text/i18n.h"
#include "engine/phone/phone.h"
#include "state/purchases/rechargeRead.h"
#include "state/purchases/rechargeTables.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/phone/userSDKManager.h"

namespace paymentManager {
namespace {
struct LocalPrice {
    double dollars;
    int64_t amount;
};
constexpr LocalPrice rials[] = {
    {0.99, 35000}, {1.4, 49990}, {4.99, 175000}, {9.99, 350000}, {19.99, 700000}, {24.99, 875000}, {49.99, 1750000}, {99.99, 3500000},
};
constexpr LocalPrice wons[] = {
    {0.99, 1200},  {1.99, 2500},   {2.99, 3700},   {3.99, 5000},   {4.99, 6000},
    {9.99, 12000}, {19.99, 25000}, {24.99, 31000}, {49.99, 60000}, {99.99, 120000},
};

// A price missing from the list is converted at the rate: 2.99 dollars in rials give 2.99 * 35000
// = 104650. The tiny addend keeps a product that floating point left just below a whole number
// from losing one in the cast.
int64_t localPrice(std::span<const LocalPrice> list, double dollars, double perDollar) {
    const auto* found = findIn(list, dollars, &LocalPrice::dollars);
    return found ? found->amount : int64_t(dollars * perDollar + 1e-6);
}
std::string grouped(int64_t amount) {
    std::string text = std::to_string(amount);
    // Works from the right, so a new comma does not shift the places still to come: 1750000 gets
    // one at 4, then at 1, and becomes 1,750,000.
    for (int at = int(text.size()) - 3; at > 0; at -= 3) text.insert(size_t(at), ",");
    return text;
}
std::string unknownPrice() { return i18n("purchase_text_unknownPrice"); }
}  // namespace

std::string bazzer_exchange2IRR(double dollars) {
    static constexpr std::string_view digits[] = {"۰", "۱", "۲", "۳", "۴", "۵", "۶", "۷", "۸", "۹"};
    std::string persian;
    // Needs an amount that is not negative: then grouped gives nothing but digits and commas, and
    // the index stays within the table.
    for (const char c : grouped(localPrice(rials, dollars, 35000))) persian += c == ',' ? std::string_view("،") : digits[c - '0'];
    return persian;
}
std::string bazzer_returnRial() { return " ریال "; }
// Marked as a store price though it comes from the list, so it is not taken for the dollar
// fallback.
ShownPrice bazzer_judgePrice(double dollars) { return {bazzer_exchange2IRR(dollars) + bazzer_returnRial(), true}; }
ShownPrice ko_judgePrice(double dollars) { return {grouped(localPrice(wons, dollars, 1200)) + "KRW", true}; }
std::string exchangeByChannel(double dollars) {
    return userSDKManager::isFA() ? bazzer_exchange2IRR(dollars) : fmt::format("{:.6g}", dollars);
}
std::string returnCurrencyByChannel() { return userSDKManager::isFA() ? bazzer_returnRial() : "$"; }

ShownPrice judgePrice(int64_t rid, double dollars) {
    if (dollars > 0 && userSDKManager::isFA()) return bazzer_judgePrice(dollars);
    if (dollars > 0 && userSDKManager::isKO() && engine::platform() != engine::Platform::Ios) return ko_judgePrice(dollars);
    const PaymentBullet* offer = getPaymentBullets(rid);
    return getRealPrice(offer ? offer->pid : 0, dollars);
}
ShownPrice getRealPrice(int64_t productKey, double dollars) {
    const std::string price = storePrice(productKey).price;
    if (!price.empty()) return {price, true};
    return {dollars > 0 ? fmt::format("US ${:.6g}", dollars) : unknownPrice(), false};
}

std::optional<double> readAmount(std::string_view price) {
    const size_t begin = price.find_first_of("0123456789");
    if (begin == std::string_view::npos) return {};
    price.remove_prefix(begin);
    std::string amount(price.substr(0, price.find_first_not_of("0123456789.,")));
    // A comma third from the end marks the cents: 1.234,56 becomes 1234.56. Any other comma only
    // groups, so 12,000 is read as 12000.
    if (amount.size() >= 3 && amount[amount.size() - 3] == ',') {
        std::erase(amount, '.');
        std::ranges::replace(amount, ',', '.');
    } else std::erase(amount, ',');
    return std::strtod(amount.c_str(), nullptr);
}

std::string calculateDiscount(int64_t rid, std::string_view price, double factor, double fullDollars) {
    if (userSDKManager::isFA()) return bazzer_judgePrice(fullDollars).text;
    if (userSDKManager::isKO()) return ko_judgePrice(fullDollars).text;
    const auto amount = readAmount(price);
    // An infinite or undefined factor ends here instead of showing as inf or nan.
    if (!amount || !std::isfinite(*amount * factor)) return unknownPrice();
    std::string currency = getCurrencyByRID(rid);
    if (price.starts_with(currency + " ")) currency += " ";  // as the price is written
    return currency + fmt::format("{:.2f}", *amount * factor);
}

LoggedPrice getRealPriceLog(int64_t rid, double dollars) {
    const PaymentBullet* offer = getPaymentBullets(rid);
    const StorePrice store = storePriceOf(rid);
    const ShownPrice shown = getRealPrice(offer ? offer->pid : 0, dollars);
    const auto written = [](std::optional<double> amount, const char* otherwise) {
        return amount ? fmt::format("{:.10g}", *amount) : otherwise;
    };
    const bool fromStore = shown.fromStore || store.price_amount;
    // The number that the store gave goes before one read out of the text, which may be the dollar
    // fallback.
    const auto amount = !offer ? std::nullopt : store.price_amount ? store.price_amount : readAmount(shown.text);
    // With key 7, 4.99 dollars and a silent store the line reads 4.99-false-7-US $4.99--unknow;
    // the gap is the store's missing text.
    const std::string details[] = {written(amount, ""),
                                   fromStore ? "true" : "false",
                                   offer ? std::to_string(offer->pid) : "nil",
                                   shown.text,
                                   offer ? store.price : std::string("???"),
                                   offer ? written(store.price_amount, "unknow") : "nil"};
    return {amount, fromStore, fmt::format("{}", fmt::join(details, "-"))};
}

bool judgeGiftExclusive(int64_t rid) {
    const PaymentBullet* offer = getPaymentBullets(rid);
    if (!offer) return false;
    // An offer that names no device is sold on every platform, and a desktop accepts any offer.
    if (!offer->device || engine::platform() == engine::Platform::Desktop) return true;
    return offer->device == (engine::platform() == engine::Platform::Ios ? gRechargePlatform::IOS : gRechargePlatform::ANDROID);
}
bool mainUiTopIconJudge(int64_t rid) {
    const int model = rechargeRead::getPageViewData(rid).value_or(rechargeRead::PageView{}).activeModelType;
    return model == gRechargeActiveModelType::NORMAL || model == gRechargeActiveModelType::LUCKYGIFT;
}
}  // namespace paymentManager
