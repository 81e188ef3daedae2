#include "state/league/leagueShop.h"

#include "base/constants/activityDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/pyramidWarDef.h"
#include "base/lists.h"
#include "base/records/activities.h"
#include "base/records/league.h"
#include "engine/object/bounded.h"
#include "state/items/possessions.h"
#include "state/kingdom/lords.h"
#include "state/kingdom/periods.h"
#include "state/league/allianceWarltCtrl.h"
#include "state/league/leagueErrors.h"

namespace {
constexpr Period renewal = Period::Month;

struct LeaguePurse {
    static constexpr std::string_view name = "leaguePurse";
    Renewed<std::map<int64_t, int>, renewal> bought;      // by offer
    Renewed<std::map<int64_t, int64_t>, renewal> earned;  // by currency
    KEPT(bought, earned)
};

const Turn newPurchases(renewal, [](Realm& realm) {
    realm.post(MESSAGE_PYRAMID_SHOP_COMMON_REFRESH{});
    realm.post(MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH{gActivityCenterUIEnum::PYRAMID_BATTLE});
});
}  // namespace

ItemId leaguePointsOf(int seasonType) {
    return seasonType == gSeasonType::PINNACLE_SEASON ? gIDDef::PYRAMID_PEAK_SCORE : gIDDef::PYRAMID_REGULAR_SCORE;
}

int64_t leaguePointsLimit(const Realm& realm, Uid lord, int seasonType) {
    return allianceWarltCtrl::getShopScoreLimit(seasonType, castleLevelOf(realm, lord));
}
int64_t leaguePointsEarned(const Realm& realm, Uid lord, int seasonType) {
    return valueIn(realm.read<LeaguePurse>(lord).earned.at(realm.now()), leaguePointsOf(seasonType));
}

int64_t earnLeaguePoints(Realm& realm, Uid lord, int seasonType, int64_t points) {
    const ItemId currency = leaguePointsOf(seasonType);
    const int64_t left = leaguePointsLimit(realm, lord, seasonType) - leaguePointsEarned(realm, lord, seasonType);
    const int64_t got = engine::bounded<int64_t>(points, 0, left);
    if (!got) return 0;
    realm.of<LeaguePurse>(lord).earned.change(realm.now())[currency] += got;
    gain(realm, lord, {{currency, got}});
    realm.postTo(lord, MESSAGE_PYRAMID_SHOP_COMMON_REFRESH{});
    realm.postTo(lord, MESSAGE_SERVER_EVENT_COMMON_RED_POINT_REFRESH{gActivityCenterUIEnum::PYRAMID_BATTLE});
    return got;
}

int boughtInLeagueShop(const Realm& realm, Uid lord, int64_t shopId) {
    return valueIn(realm.read<LeaguePurse>(lord).bought.at(realm.now()), shopId);
}

ErrCode buyInLeagueShop(Realm& realm, Uid lord, int64_t shopId, int count) {
    const auto* offer = allianceWarltCtrl::findShopOffer(shopId);
    if (!offer || count < 1) return gErrDef::Err_ILLEGAL_PARAMS;
    if (count > offer->limit - boughtInLeagueShop(realm, lord, shopId)) return leagueErrors::shopLimit;
    const ItemStack price{leaguePointsOf(offer->seasonType), offer->point * count};
    if (countOf(realm, lord, price.id) < price.count) return leagueErrors::tooFewPoints;
    if (const ErrCode err = whyUseless(realm, lord, {offer->item}, count)) return err;
    spend(realm, lord, {price});
    gainShown(realm, lord, {offer->item}, count);
    realm.of<LeaguePurse>(lord).bought.change(realm.now())[shopId] += count;
    return gErrDef::Err_None;
}

int64_t leagueShopRenewal(const Realm& realm) { return nextTurn(renewal, realm.now()); }
