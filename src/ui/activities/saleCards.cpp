// Cards of funds, gifts and shops.
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/activities/activityAnswers.h"
#include "state/activities/timetable.h"
#include "state/purchases/growupFundCtrl.h"
#include "ui/activities/cardMakers.h"
#include "ui/nodes/mirroring.h"
#include "ui/phone/userSDKManager.h"

namespace clientEventMgr {
namespace {
/// A fund keeps its card after it has closed. Its line then has no key, and the time stands alone.
Card fundCard(int64_t eid, bool showsTime) {
    const int state = stateOf(eid);
    if (!showsTime) return cardOf(infoOf(eid), state);
    return countingCard(infoOf(eid), state, timeLeftOf(eid).value_or(0), showTime(judgeIsOnShow(state)));
}

const CardBuilder growthFund(ids::GROWUPFUND, [](int64_t eid) -> Card {
    using activityAnswers::holds;
    const auto& fund = VeskDGetCtrl<growupFundCtrl>();
    if (!holds("activityShowCtrl.isShowGropupFundPage", shown().isShowGropupFundPage())) return {};
    if (!holds("growupFundCtrl.isAlreadyBuy", fund.isAlreadyBuy()) || holds("growupFundCtrl.getAllReceive", fund.getAllReceive()))
        return {};
    return fundCard(eid, holds("activityShowCtrl.isShowGropupFundTime", shown().isShowGropupFundTime()));
});

const CardBuilder newKingFund(ids::NEW_KING_FUND, [](int64_t eid) -> Card {
    if (!activityAnswers::holds("newKingFundCtrl.isShowFundPage")) return {};
    return fundCard(eid, activityAnswers::holds("newKingFundCtrl.isShowFundTime"));
});

const CardBuilder crazyShopping(ids::CRAZY_SHOPPING_ACTIVITY, [](int64_t eid) {
    return activityAnswers::holds("crazyShoppingCtrl.isShowFundPage") ? fundCard(eid, true) : std::nullopt;
});

const CardBuilder valueRebate(ids::VALUE_REBATE_ACTIVITY, [](int64_t eid) {
    return activityAnswers::holds("ladderGiftCtrl.getGrowUpHasEnter") ? fundCard(eid, false) : std::nullopt;
});

const CardBuilder crazyRecharges({ids::CRAZY_TRIO_ACTIVITY, ids::CRAZY_SEPTET_ACTIVITY, ids::NEW_CRAZY_SEPTET_ACTIVITY},
                                 [](int64_t eid) -> Card {
                                     if (!judgeIsOpen(eid)) return {};
                                     if (activityAnswers::number("cumuActiveCtrl.received") ==
                                         activityAnswers::number("rechargeltCtrl.getRechargeTotalConfigNum"))
                                         return {};
                                     CardSource source = infoOf(eid);
                                     if (VeskDFIsRA()) source.bg = "bg_activity_zzkr_a.png";
                                     else if (eid == ids::CRAZY_TRIO_ACTIVITY && userSDKManager::isKO())
                                         source.bg = "bg_activity_zzkr_ko.png";
                                     return cardOf(source, gActivityState::OPEN);
                                 });

const CardBuilder exchangeMall(ids::EXCHANGE_MALL, [](int64_t eid) -> Card {
    const auto isOpenMall = [](int64_t id) { return exchangeMallActivityID(id) && judgeIsOpen(id); };
    if (std::ranges::none_of(timetable::activities(Realm::seen()), isOpenMall)) return {};
    if (!activityAnswers::holds("newExchangeMallRead.isReachOpenLvByID")) return {};
    return cardOf(infoOf(eid), gActivityState::OPEN);
});

const CardBuilder weeklySpecial(ids::WEEKLY_SPECIAL, [](int64_t eid) -> Card {
    if (stateOf(eid) == gActivityState::CLOSE) return {};
    return countingCard(infoOf(eid), stateOf(eid), activityAnswers::of("weeklySpecialCtrl.getSpecialTodayRemainTime"), {});
});

std::string nextGiftLine(const std::string& time) {
    constexpr int64_t eid = ids::GIFT_PACKAGE_ACTIVITY;
    if (stateOf(eid) == gActivityState::PREPARE) return i18n(beginsIn, {{"time", time}});
    const auto nextGift = shown().getGiftBagsInfo(eid);
    if (!nextGift) return i18n(endsIn, {{"time", time}});
    const int64_t left = *nextGift - serverTime();
    return i18n("gift_send_text_03", {{"time", left > 0 ? VeskDConvertSecondToStringNoDay(double(left)) : time}});
}
const CardBuilder giftBags(ids::GIFT_PACKAGE_ACTIVITY, [](int64_t eid) {
    return IsArClient() ? countingCard(infoOf(eid), stateOf(eid), timeLeftOf(eid), showTimeBy(nextGiftLine)) : std::nullopt;
});

std::string nextResetLine(const std::string& time) {
    const auto reset = activityAnswers::of("newFeedbackWeekCtrl.getNextResetTime");
    if (!reset) return i18n(endsIn, {{"time", time}});
    const int64_t left = *reset - serverTime();
    return left > 0 ? i18n(endsIn, {{"time", VeskDConvertSecondToString(double(left))}}) : i18n(beginsIn, {{"time", time}});
}
const CardBuilder newcomersWeek(ids::RECHARGE_NEW_USER, [](int64_t eid) {
    const int state = stateOf(eid);
    return countingCard(infoOf(eid), state, timeLeftOf(eid),
                        state == gActivityState::PREPARE ? showTime(beginsIn) : showTimeBy(nextResetLine));
});

const CardBuilder presents(ids::PRESENT_GIFT_ACTIVITY, [](int64_t eid) -> Card {
    if (!isOpenOrPrepare(stateOf(eid))) return {};
    EventLeftTime line = showTime(judgeIsOnShow(stateOf(eid)));
    line.lastFun = [eid] { VeskDSendMessage(MESSAGE_SERVER_EVENTCENTER_COMMONEVENT_REFRESH{eid}); };
    return countingCard(infoOf(eid), stateOf(eid), timeLeftOf(eid), std::move(line));
});

const CardBuilder princeGift(ids::ORIENT_PRINCE_GIFT, [](int64_t eid) -> Card {
    constexpr int story = 1, tasks = 2;
    const Activity gift = shown().getParamByID(eid);
    if (!isOpenOrPrepare(gift.state)) return {};
    if (gift.state == gActivityState::PREPARE) return countingCard(infoOf(eid), gift.state, timeLeftOf(eid), showTime(beginsIn));
    Card card = countingCard(infoOf(eid), gift.state, timeLeftOf(eid), gift.phase == tasks ? showTime(endsIn) : EventLeftTime{});
    return gift.phase == story || gift.phase == tasks ? card : std::nullopt;
});
}  // namespace
}  // namespace clientEventMgr
