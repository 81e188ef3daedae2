/*
 * Reports the steps towards a purchase to the analytics, and tells the advertisers when a new
 * account passes a threshold. The reports keep no state: each builds its details and sends them at
 * once. TriggerEvent finds the event's row in the thresholds and hands the value to the row's
 * check, which compares it with a mark in the settings and moves the mark after telling. So a step
 * is told once, until cleanAllCache sets the marks back.
 */
#include "base/constants/SDKDef.h"
#include "base/lists.h"
#include "base/settings.h"
#include "ui/phone/purchases/paymentManager.h"
#include "ui/phone/userSDKManager.h"

using engine::Value;
namespace events = gSDKDef::TDonEvent;

// The mark of each event: how far it has been told. Zero stands for nothing yet.
static constexpr SettingForEach<int64_t> AdvertiseCollect_TriggerNum{"System:AdvertiseCollect:TriggerNum", "~integer"};
// How often a counted event has come, including the times between two steps that were not told.
static constexpr SettingForEach<int64_t> AdvertiseCollect_CollectNum{"System:AdvertiseCollect:CollectNum", "~integer"};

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
    // Only a purchase from a page gets its event from the entrance. The two buttons of the
    // recharge screen have fixed ones, and there the entrance shows only in the details.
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
    // Goes through the thresholds, so the advertisers hear of the first ten cancellations only,
    // while the two reports above go out each time.
    advertiseCollect::TriggerEvent(events::advertise_cancel_pay);
}
/// Receipts and signatures stay out of the analytics: whoever holds one could claim the goods.
void QarvoBuySuccessReturn(int64_t rid, std::string_view orderID, bool is_third) {
    userSDKManager::logEvent(events::received_payment, {{"productid", rid}, {"orderid", orderID}, {"is_third", int(is_third)}});
}
void QarvoPost2ServerSuccess(int64_t rid, std::string_view orderID) {
    userSDKManager::logEvent(events::delivered_payment, {{"productid", rid}, {"orderid", orderID}});
}
}  // namespace paymentManager

namespace advertiseCollect {
namespace {
// What max and step mean depends on the check. CheckTriggerNum and CheckTriggerValue ignore step,
// hence the zeros in their rows.
struct Threshold {
    std::string_view event;
    void (*check)(const Threshold& threshold, int64_t value);
    int64_t max, step;
};
// The settings are kept under the number that the event's text begins with. The parser ignores the
// view's length, so the text must be terminated, and events with the same number would share a
// mark.
int64_t idOf(const Threshold& threshold) { return std::strtoll(threshold.event.data(), nullptr, 10); }
int64_t markOf(const Threshold& threshold) { return VeskDConfigGet(AdvertiseCollect_TriggerNum, idOf(threshold)).value_or(0); }

/// A value that grows, at each step of it. What `counts` is told from its first on.
void CheckTriggerIncrease(const Threshold& threshold, int64_t value, bool counts) {
    const int64_t mark = markOf(threshold);
    const bool isFirst = counts && mark == 0 && value == 1;
    // With max 100 and step 5 a counted event is told at 1, 5, 10 and so on up to 100; then the
    // mark has reached max and nothing more is told.
    if (mark >= threshold.max || (!isFirst && value < mark + threshold.step)) return;
    userSDKManager::logEventForNewAccount(threshold.event, {{"target", value}});
    // A growing value can skip steps, so its mark is rounded down: 250000 with step 100000 is told
    // once and leaves 200000, and the next is due at 300000.
    const int64_t reached = !counts && value < threshold.max ? value / threshold.step * threshold.step : value;
    // The first count leaves no mark. A mark of 1 would move the next step from 5 to 6.
    if (reached >= 2) VeskDConfigSet(AdvertiseCollect_TriggerNum, idOf(threshold), reached);
}
// Gives the check the signature that the rows of the table need.
void CheckTriggerIncrease(const Threshold& threshold, int64_t value) { CheckTriggerIncrease(threshold, value, false); }
/// How often something happened.
void CheckTriggerAutoIncrease(const Threshold& threshold, int64_t) {
    const int64_t count = VeskDConfigGet(AdvertiseCollect_CollectNum, idOf(threshold)).value_or(0) + 1;
    // The new count is handed over directly, as it is saved only afterwards. It grows on even when
    // max is reached.
    CheckTriggerIncrease(threshold, count, true);
    VeskDConfigSet(AdvertiseCollect_CollectNum, idOf(threshold), count);
}
/// Every new height.
void CheckTriggerValue(const Threshold& threshold, int64_t value) {
    // With mark 7 and max 25, level 9 is told and 8 is skipped for good; a value above max is not
    // told at all.
    if (value <= markOf(threshold) || value > threshold.max) return;
    userSDKManager::logEventForNewAccount(threshold.event, {{"target", value}});
    VeskDConfigSet(AdvertiseCollect_TriggerNum, idOf(threshold), value);
}
/// The first few times.
void CheckTriggerNum(const Threshold& threshold, int64_t) { CheckTriggerValue(threshold, markOf(threshold) + 1); }

constexpr Threshold thresholds[] = {
    {events::advertise_coin_btn, CheckTriggerAutoIncrease, 100, 5},
    {events::advertise_lucky_gift, CheckTriggerAutoIncrease, 100, 5},
    {events::advertise_trigger_pay, CheckTriggerNum, 10, 0},
    {events::advertise_cancel_pay, CheckTriggerNum, 10, 0},
    {events::advertise_recharge_btn, CheckTriggerAutoIncrease, 200, 10},
    {events::advertise_switch_gift, CheckTriggerAutoIncrease, 100, 5},
    {events::advertise_fight_point, CheckTriggerIncrease, 1500000, 100000},
    {events::advertise_castle_level, CheckTriggerValue, 25, 0},
};
}  // namespace

void TriggerEvent(std::string_view event, int64_t value) {
    const auto* threshold = findIn(thresholds, event, &Threshold::event);
    // An event without a row is ignored.
    if (threshold) threshold->check(*threshold, value);
}

void cleanAllCache() {
    for (const Threshold& threshold : thresholds) {
        VeskDConfigSet(AdvertiseCollect_TriggerNum, idOf(threshold), 0);
        // Only this check keeps a count. Another counting check would have to be named here too,
        // or its old count would outlive the mark.
        if (threshold.check == CheckTriggerAutoIncrease) VeskDConfigSet(AdvertiseCollect_CollectNum, idOf(threshold), 0);
    }
}
}  // namespace advertiseCollect
