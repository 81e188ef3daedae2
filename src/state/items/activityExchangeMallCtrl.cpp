#include "state/items/activityExchangeMallCtrl.h"

#include <algorithm>
#include <map>
#include <set>

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/records/activities.h"
#include "state/activities/timetable.h"
#include "state/items/activityExchangeMallRead.h"
#include "state/items/possessions.h"

using activityExchangeMallRead::Offer;

namespace {
struct MallExchanges {
    static constexpr std::string_view name = "mallExchanges";
    struct Opening {
        int season = 0;
        std::map<int64_t, int64_t> made, latest;  // by shopItemID: how often, and when the last time
        KEPT(season, made, latest)
    };
    std::map<int64_t, Opening> openings;  // the last one of each activity
    std::set<int64_t> reminders;
    KEPT(openings, reminders)
};

/// Since the offer began: with the activity's season, or with its stage.
int64_t timesMade(const Realm& realm, Uid lord, const Offer& offer) {
    const auto& openings = realm.read<MallExchanges>(lord).openings;
    const auto opening = openings.find(offer.activityID);
    const timetable::Standing now = timetable::standingOf(realm, offer.activityID);
    if (opening == openings.end() || opening->second.season != now.season) return 0;
    const auto& [season, made, latest] = opening->second;
    const auto last = latest.find(offer.shopItemID);
    if (offer.endsWithStage() && last != latest.end() && !now.phases.empty() && last->second < now.phases.back().begins) return 0;
    return made.contains(offer.shopItemID) ? made.at(offer.shopItemID) : 0;
}

/// An upper limit counts what he gained of it anywhere.
int64_t timesUsedUp(const Realm& realm, Uid lord, const Offer& offer) {
    if (!offer.upperLimit) return timesMade(realm, lord, offer);
    const auto& gained = realm.read<BagHistory>(lord).gained;
    return gained.contains(offer.shopitem) ? gained.at(offer.shopitem) : 0;
}
int64_t timesLeft(const Realm& realm, Uid lord, const Offer& offer) {
    return std::max<int64_t>(0, offer.limitnum - timesUsedUp(realm, lord, offer));
}

ErrCode exchangeInMall(Realm& realm, Uid lord, int64_t shopItemID, int64_t times) {
    const Offer* offer = activityExchangeMallRead::getShopItem(shopItemID);
    if (!offer || times < 1 || offer->exchangenum < 1) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!timetable::isOpen(realm, offer->activityID, lord)) return gErrDef::ERR_ACTIVITY_NOT_OPEN;
    if (times > timesLeft(realm, lord, *offer)) return offer->upperLimit ? itemErrors::hasEnough : gErrDef::Err_ITEM_USE_COUNT_IS_LIMIT;
    if (countOf(realm, lord, offer->exchangeitem) / offer->exchangenum < times) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    if (const ErrCode err = whyUseless(realm, lord, {{offer->shopitem, offer->shopitemnum}}, times)) return err;
    const int season = timetable::standingOf(realm, offer->activityID).season;
    const int64_t madeBefore = timesMade(realm, lord, *offer);
    auto& opening = realm.of<MallExchanges>(lord).openings[offer->activityID];
    if (opening.season != season) opening = {.season = season};
    opening.made[shopItemID] = madeBefore + times;
    opening.latest[shopItemID] = realm.now();
    spend(realm, lord, {{offer->exchangeitem, offer->exchangenum}}, times);
    gainShown(realm, lord, {{offer->shopitem, offer->shopitemnum}}, times);
    return gErrDef::Err_None;
}
}  // namespace

int64_t activityExchangeMallCtrl::getPurpleAgateNum() const { return ownCount(gIDDef::PURPLE_AGATE); }
int64_t activityExchangeMallCtrl::getExchangeNum(int64_t, int64_t shopItemID) const {
    const Offer* offer = activityExchangeMallRead::getShopItem(shopItemID);
    return offer ? timesUsedUp(realm(), realm().uid(), *offer) : 0;
}
int activityExchangeMallCtrl::getRemindStatus(int64_t, int64_t shopItemID) const {
    return player<MallExchanges>().reminders.contains(shopItemID);
}

activityExchangeMallCtrl::Waiting activityExchangeMallCtrl::getReceiveStatusAndNum(int64_t activityID) const {
    Waiting waiting;
    for (const Offer& offer : activityExchangeMallRead::getShopItemList(activityID))
        if (getRemindStatus(activityID, offer.shopItemID) && timesLeft(realm(), realm().uid(), offer) > 0 &&
            ownCount(offer.exchangeitem) >= offer.exchangenum && !whyUseless(realm(), realm().uid(), offer.shopitem))
            ++waiting.count;
    waiting.any = waiting.count > 0;
    return waiting;
}

void activityExchangeMallCtrl::reqActivityExchange(int64_t shopItemID, int64_t times) {
    request("reqActivityExchange", {shopItemID, times}, [=](Realm& realm) {
        const ErrCode err = exchangeInMall(realm, realm.uid(), shopItemID, times);
        if (err) realm.post(MESSAGE_SERVER_ACTIVITY_EXCHANGE_MALL_CLOSELOADING{});
        else realm.post(MESSAGE_SERVER_ACTIVITY_EXCHANGE_MALL_REFRESH{});
        return err;
    });
}

void activityExchangeMallCtrl::reqExchangeRemind(int64_t shopItemID, int flag) {
    request("reqExchangeRemind", {shopItemID, flag}, [=](Realm& realm) -> ErrCode {
        if (!activityExchangeMallRead::getShopItem(shopItemID)) return gErrDef::Err_ILLEGAL_PARAMS;
        auto& reminders = realm.player<MallExchanges>().reminders;
        if (flag) reminders.insert(shopItemID);
        else reminders.erase(shopItemID);
        realm.post(MESSAGE_SERVER_ACTIVITY_EXCHANGE_MALL_REFRESH{"remind"});
        return gErrDef::Err_None;
    });
}
