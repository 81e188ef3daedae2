#include "state/items/activityExchangeMallCtrl.h"

#include <algorithm>
#include <map>
#include <set>

#include "app/constdef/errDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/records/activities.h"
#include "state/activities/timetable.h"
#include "state/items/activityExchangeMallRead.h"
#include "state/items/possessions.h"

using activityExchangeMallRead::Offer;

namespace {
struct MallExchanges {
    static constexpr std::string_view name = "mallExchanges";
    struct Opening {
        int season = 0;
        std::map<int64_t, int64_t> made;  // by shopItemID
        KEPT(season, made)
    };
    std::map<int64_t, Opening> openings;  // the last one of each activity
    std::set<int64_t> reminders;
    KEPT(openings, reminders)
};

int64_t timesMade(const Realm& realm, Uid lord, int64_t activityID, int64_t shopItemID) {
    const auto& openings = realm.read<MallExchanges>(lord).openings;
    const auto opening = openings.find(activityID);
    if (opening == openings.end() || opening->second.season != timetable::standingOf(realm, activityID).season) return 0;
    const auto made = opening->second.made.find(shopItemID);
    return made == opening->second.made.end() ? 0 : made->second;
}

/// An upper limit counts what he gained of it anywhere.
int64_t timesLeft(const Realm& realm, Uid lord, const Offer& offer) {
    const auto& gained = realm.read<BagHistory>(lord).gained;
    const int64_t used = !offer.upperLimit                 ? timesMade(realm, lord, offer.activityID, offer.shopItemID)
                         : gained.contains(offer.shopitem) ? gained.at(offer.shopitem)
                                                           : 0;
    return std::max<int64_t>(0, offer.limitnum - used);
}

ErrCode exchangeInMall(Realm& realm, Uid lord, int64_t shopItemID, int64_t times) {
    const Offer* offer = activityExchangeMallRead::getShopItem(shopItemID);
    if (!offer || times < 1 || offer->exchangenum < 1) return gErrDef::Err_ILLEGAL_PARAMS;
    if (!timetable::isOpen(realm, offer->activityID, lord)) return gErrDef::ERR_ACTIVITY_NOT_OPEN;
    if (times > timesLeft(realm, lord, *offer)) return gErrDef::Err_ITEM_USE_COUNT_IS_LIMIT;
    if (countOf(realm, lord, offer->exchangeitem) / offer->exchangenum < times) return gErrDef::Err_ITEM_IS_NOT_ENOUGH;
    const int season = timetable::standingOf(realm, offer->activityID).season;
    auto& opening = realm.of<MallExchanges>(lord).openings[offer->activityID];
    if (opening.season != season) opening = {.season = season};
    opening.made[shopItemID] += times;
    spend(realm, lord, {{offer->exchangeitem, offer->exchangenum}}, times);
    gainShown(realm, lord, {{offer->shopitem, offer->shopitemnum}}, times);
    return gErrDef::Err_None;
}
}  // namespace

int64_t activityExchangeMallCtrl::getPurpleAgateNum() const { return ownCount(gIDDef::PURPLE_AGATE); }
int64_t activityExchangeMallCtrl::getExchangeNum(int64_t activityID, int64_t shopItemID) const {
    return timesMade(realm(), realm().uid(), activityID, shopItemID);
}
int activityExchangeMallCtrl::getRemindStatus(int64_t, int64_t shopItemID) const {
    return player<MallExchanges>().reminders.contains(shopItemID);
}

activityExchangeMallCtrl::Waiting activityExchangeMallCtrl::getReceiveStatusAndNum(int64_t activityID) const {
    Waiting waiting;
    for (const Offer& offer : activityExchangeMallRead::getShopItemList(activityID))
        if (getRemindStatus(activityID, offer.shopItemID) && timesLeft(realm(), realm().uid(), offer) > 0 &&
            ownCount(offer.exchangeitem) >= offer.exchangenum)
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
