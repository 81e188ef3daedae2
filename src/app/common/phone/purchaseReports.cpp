/*
 * Reports the steps of a purchase as analytics events and tells advertisers when a new account
 * passes a threshold. Reports about a purchase go straight to userSDKManager, some of them with a
 * second, shorter event for Firebase. TriggerEvent() instead looks its event up in a table and
 * compares a count or value with the mark saved at the last report. Those marks are settings, so
 * they outlast a restart until cleanAllCache() sets them to 0.
 */
#include "app/common/phone/paymentManager.h"
#include "app/common/phone/userSDKManager.h"
#include "app/common/settings.h"
#include "app/constdef/SDKDef.h"

using engine::Value;
namespace events = gSDKDef::TDonEvent;

namespace paymentManager {
static Value detailsOf(int64_t rid, const Entrance& entrance) {
    return {{"productid", rid}, {"entrance", entrance.from}, {"pushid", entrance.pushID}, {"activityid", entrance.activityID}};
}

void QarvoOpenGiftUI(int64_t rid, const Entrance& entrance) {
    userSDKManager::logEvent(gSDKDef::openRechargeGiftEvent(entrance.from, entrance.isPageTurn), detailsOf(rid, entrance));
    userSDKManager::report2firebase("enterRechargePop");
}
void openRechargeView(std::string_view from) {
    userSDKManager::logEvent(events::open_rechargeview, {{"entrance", from}});
    userSDKManager::report2firebase("enterRechargeView");
}
void QarvoReadyBuy(int64_t rid, const Entrance& entrance, BuyButton button, bool is_third) {
    Value details = detailsOf(rid, entrance);
    details.set("is_third", int(is_third));
    // The two buttons of the recharge screen have fixed events. Only OnPage derives its event from
    // the entrance and isPageTurn, though the details name the entrance in all three cases.
    const std::string event = button == BuyButton::Gold   ? events::ready_buy_onrechargeviewgold
                              : button == BuyButton::Gift ? events::ready_buy_onrechargeview
                                                          : gSDKDef::readyBuyEvent(entrance.from, entrance.isPageTurn);
    userSDKManager::logEvent(event, details);
    userSDKManager::report2firebase("startPay");
}
void QarvoReadyBuyNew(int64_t rid) { userSDKManager::logEvent(events::ready_buy_new, {{"productid", rid}}); }
void QarvoCancelBuy(int64_t rid) {
    userSDKManager::logEvent(events::cancel_buy, {{"productid", rid}});
    userSDKManager::report2firebase("cancelPay");
    advertiseCollect::TriggerEvent(events::advertise_cancel_pay);
}
void QarvoBuySuccessReturn(int64_t rid, std::string_view orderID, bool is_third) {
    userSDKManager::logEvent(events::received_payment, {{"productid", rid}, {"orderid", orderID}, {"is_third", int(is_third)}});
}
void QarvoPost2ServerSuccess(int64_t rid, std::string_view orderID) {
    userSDKManager::logEvent(events::delivered_payment, {{"productid", rid}, {"orderid", orderID}});
}
}  // namespace paymentManager

namespace advertiseCollect {
namespace {
// Occurrences counts calls and reports at steps, Firsts reports each of the first max calls,
// Growth reports a given value at steps, and Highest reports each new record up to max.
enum class Kind { Occurrences, Firsts, Growth, Highest };
struct Threshold { std::string_view event; Kind kind; int64_t max, step; };
constexpr Threshold thresholds[] = {
    {events::advertise_coin_btn, Kind::Occurrences, 100, 5},     {events::advertise_lucky_gift, Kind::Occurrences, 100, 5},
    {events::advertise_trigger_pay, Kind::Firsts, 10, 0},        {events::advertise_cancel_pay, Kind::Firsts, 10, 0},
    {events::advertise_recharge_btn, Kind::Occurrences, 200, 10}, {events::advertise_switch_gift, Kind::Occurrences, 100, 5},
    {events::advertise_fight_point, Kind::Growth, 1500000, 100000}, {events::advertise_castle_level, Kind::Highest, 25, 0},
};
// The digits that begin an event are the key of its saved numbers, so they must differ between
// events. strtoll needs terminated text behind the view.
int64_t idOf(const Threshold& threshold) { return std::strtoll(threshold.event.data(), nullptr, 10); }

// Occurrences with step 5 and max 100 report at 1, 5, 10 and so on up to 100. Growth with step
// 100000 reports 250000 at once and saves 200000, so the next report comes at 300000.
void grow(const Threshold& threshold, int64_t value) {
    const bool counts = threshold.kind == Kind::Occurrences;
    const int64_t mark = VeskDConfigGet(Config::AdvertiseCollect_TriggerNum, idOf(threshold)).value_or(0);
    const bool isFirst = counts && mark == 0 && value == 1;
    if (mark >= threshold.max || (!isFirst && value < mark + threshold.step)) return;
    userSDKManager::logEventForNewAccount(threshold.event, {{"target", value}});
    // Rounding down keeps growth marks on multiples of the step. From max on the value itself is
    // saved, which ends the reports.
    const int64_t reached = !counts && value < threshold.max ? value / threshold.step * threshold.step : value;
    // The first occurrence is not saved as a mark; a mark of 1 would move the next report from 5
    // to 6.
    if (reached >= 2) VeskDConfigSet(Config::AdvertiseCollect_TriggerNum, idOf(threshold), reached);
}
// After a report of 7, another 7 or a 5 is silent and 8 is reported. A value above max is neither
// reported nor saved.
void surpass(const Threshold& threshold, int64_t value) {
    if (value <= VeskDConfigGet(Config::AdvertiseCollect_TriggerNum, idOf(threshold)).value_or(0) || value > threshold.max) return;
    userSDKManager::logEventForNewAccount(threshold.event, {{"target", value}});
    VeskDConfigSet(Config::AdvertiseCollect_TriggerNum, idOf(threshold), value);
}
}  // namespace

void TriggerEvent(std::string_view event, int64_t value) {
    const auto threshold = std::ranges::find(thresholds, event, &Threshold::event);
    // Events without a threshold are ignored.
    if (threshold == std::end(thresholds)) return;
    const int64_t id = idOf(*threshold);
    if (threshold->kind == Kind::Occurrences) {
        const int64_t count = VeskDConfigGet(Config::AdvertiseCollect_CollectNum, id).value_or(0) + 1;
        // The count is saved on every call, while the mark moves only with a report.
        VeskDConfigSet(Config::AdvertiseCollect_CollectNum, id, count);
        grow(*threshold, count);
    } else if (threshold->kind == Kind::Growth) grow(*threshold, value);
    else surpass(*threshold, threshold->kind == Kind::Highest ? value : VeskDConfigGet(Config::AdvertiseCollect_TriggerNum, id).value_or(0) + 1);
}

void cleanAllCache() {
    for (const Threshold& threshold : thresholds) {
        VeskDConfigSet(Config::AdvertiseCollect_TriggerNum, idOf(threshold), 0);
        // Only Occurrences keep a count besides their mark.
        if (threshold.kind == Kind::Occurrences) VeskDConfigSet(Config::AdvertiseCollect_CollectNum, idOf(threshold), 0);
    }
}
}  // namespace advertiseCollect
