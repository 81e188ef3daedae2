#include "state/league/pyramidwarShopCtrl.h"

#include "base/constants/activityDef.h"
#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/records/activities.h"
#include "state/items/possessions.h"
#include "state/league/allianceWarltCtrl.h"
#include "state/league/leagueShop.h"

namespace {
/// Offers of which he hears when he can afford them.
struct LeagueShopNotices {
    static constexpr std::string_view name = "leagueShopNotices";
    std::set<int64_t> wanted;
    KEPT(wanted)
};
}  // namespace

pyramidwarShopCtrl::Waiting pyramidwarShopCtrl::getReceiveStatusAndNum(int64_t) const {
    Waiting waiting;
    const auto affordable = [&](int seasonType) {
        int count = 0;
        for (const auto& offer : allianceWarltCtrl::getShopItemInfo(seasonType))
            count += getNoticeByShopId(offer.shopId) && offer.point <= ownCount(leaguePointsOf(seasonType)) &&
                     getExchangedTimes(seasonType, offer.shopId) < offer.limit && !whyUseless(realm(), realm().uid(), {offer.item});
        return count;
    };
    waiting.regular = affordable(gSeasonType::REGULAR_SEASON);
    waiting.peak = affordable(gSeasonType::PINNACLE_SEASON);
    waiting.total = waiting.regular + waiting.peak;
    waiting.isRed = waiting.total > 0;
    return waiting;
}
int64_t pyramidwarShopCtrl::getRemainTime() const { return leagueShopRenewal(realm()) - realm().now(); }
int64_t pyramidwarShopCtrl::getRegularScore() const { return ownCount(gIDDef::PYRAMID_REGULAR_SCORE); }
int64_t pyramidwarShopCtrl::getPeakScore() const { return ownCount(gIDDef::PYRAMID_PEAK_SCORE); }
pyramidwarShopCtrl::Earned pyramidwarShopCtrl::getEarnedThisMonth(int seasonType) const {
    return {leaguePointsEarned(realm(), realm().uid(), seasonType), leaguePointsLimit(realm(), realm().uid(), seasonType)};
}
int pyramidwarShopCtrl::getExchangedTimes(int, int64_t shopId) const { return boughtInLeagueShop(realm(), realm().uid(), shopId); }
bool pyramidwarShopCtrl::getNoticeByShopId(int64_t shopId) const { return player<LeagueShopNotices>().wanted.contains(shopId); }

void pyramidwarShopCtrl::reqShopBuy(int64_t shopId, int count) {
    request("reqShopBuy", {shopId, count}, [=](Realm& realm) {
        const ErrCode err = buyInLeagueShop(realm, realm.uid(), shopId, count);
        if (err) realm.post(MESSAGE_PYRAMID_SHOP_COMMON_REFRESH{});
        else realm.post(MESSAGE_PYRAMID_SHOP_EXCHANGE_REFRESH{});
        realm.post(MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH{gActivityCenterUIEnum::PYRAMID_BATTLE});
        return err;
    });
}
void pyramidwarShopCtrl::reqSetNotice(int64_t shopId, bool on) {
    request("reqSetNotice", {shopId, on}, [=](Realm& realm) -> ErrCode {
        if (!allianceWarltCtrl::findShopOffer(shopId)) return gErrDef::Err_ILLEGAL_PARAMS;
        auto& wanted = realm.player<LeagueShopNotices>().wanted;
        if (on) wanted.insert(shopId);
        else wanted.erase(shopId);
        realm.post(MESSAGE_PYRAMID_SHOP_NOTICE_REFRESH{});
        realm.post(MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH{gActivityCenterUIEnum::PYRAMID_BATTLE});
        return gErrDef::Err_None;
    });
}
