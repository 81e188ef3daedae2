#include "state/league/pyramidwarShopCtrl.h"

#include "app/constdef/gameIDDef.h"
#include "app/constdef/pyramidWarDef.h"
#include "state/items/possessions.h"
#include "state/kingdom/periods.h"
#include "state/league/allianceWarltCtrl.h"
#include "state/league/leagueErrors.h"

namespace {
constexpr Period renewal = Period::Month;

struct LeagueShop {
    static constexpr std::string_view name = "leagueShop";
    Renewed<std::map<int64_t, int>, renewal> bought;
    std::set<int64_t> wanted;  // he hears when he can afford them
    KEPT(bought, wanted)
};

int64_t pointsOfSeason(int seasonType) {
    return seasonType == gSeasonType::PINNACLE_SEASON ? gIDDef::PYRAMID_PEAK_SCORE : gIDDef::PYRAMID_REGULAR_SCORE;
}

int boughtOf(const Realm& realm, Uid lord, int64_t shopId) {
    const auto& bought = realm.read<LeagueShop>(lord).bought.at(realm.now());
    const auto found = bought.find(shopId);
    return found == bought.end() ? 0 : found->second;
}

ErrCode buy(Realm& realm, Uid lord, int64_t shopId, int count) {
    const auto* offer = allianceWarltCtrl::findShopOffer(shopId);
    if (!offer || count < 1) return gErrDef::Err_ILLEGAL_PARAMS;
    if (count > offer->limit - boughtOf(realm, lord, shopId)) return leagueErrors::shopLimit;
    const ItemStack price{pointsOfSeason(offer->seasonType), offer->point * count};
    if (countOf(realm, lord, price.id) < price.count) return leagueErrors::tooFewPoints;
    spend(realm, lord, {price});
    gain(realm, lord, {offer->item}, count);
    realm.of<LeagueShop>(lord).bought.change(realm.now())[shopId] += count;
    return gErrDef::Err_None;
}
}  // namespace

pyramidwarShopCtrl::Waiting pyramidwarShopCtrl::getReceiveStatusAndNum(int64_t) const {
    Waiting waiting;
    const auto affordable = [&](int seasonType) {
        int count = 0;
        for (const auto& offer : allianceWarltCtrl::getShopItemInfo(seasonType))
            count += getNoticeByShopId(offer.shopId) && offer.point <= ownCount(pointsOfSeason(seasonType)) &&
                     getExchangedTimes(seasonType, offer.shopId) < offer.limit;
        return count;
    };
    waiting.regular = affordable(gSeasonType::REGULAR_SEASON);
    waiting.peak = affordable(gSeasonType::PINNACLE_SEASON);
    waiting.total = waiting.regular + waiting.peak;
    waiting.isRed = waiting.total > 0;
    return waiting;
}
int64_t pyramidwarShopCtrl::getRemainTime() const { return nextTurn(renewal, realm().now()) - realm().now(); }
int64_t pyramidwarShopCtrl::getRegularScore() const { return ownCount(gIDDef::PYRAMID_REGULAR_SCORE); }
int64_t pyramidwarShopCtrl::getPeakScore() const { return ownCount(gIDDef::PYRAMID_PEAK_SCORE); }
int pyramidwarShopCtrl::getExchangedTimes(int, int64_t shopId) const { return boughtOf(realm(), realm().uid(), shopId); }
bool pyramidwarShopCtrl::getNoticeByShopId(int64_t shopId) const { return player<LeagueShop>().wanted.contains(shopId); }

void pyramidwarShopCtrl::reqShopBuy(int64_t shopId, int count) {
    request("reqShopBuy", {shopId, count}, [=](Realm& realm) {
        const ErrCode err = buy(realm, realm.uid(), shopId, count);
        if (err) realm.post(MESSAGE_PYRAMID_SHOP_COMMON_REFRESH{});
        else realm.post(MESSAGE_PYRAMID_SHOP_EXCHANGE_REFRESH{});
        return err;
    });
}
void pyramidwarShopCtrl::reqSetNotice(int64_t shopId, bool on) {
    request("reqSetNotice", {shopId, on}, [=](Realm& realm) -> ErrCode {
        if (!allianceWarltCtrl::findShopOffer(shopId)) return gErrDef::Err_ILLEGAL_PARAMS;
        auto& wanted = realm.player<LeagueShop>().wanted;
        if (on) wanted.insert(shopId);
        else wanted.erase(shopId);
        realm.post(MESSAGE_PYRAMID_SHOP_NOTICE_REFRESH{});
        return gErrDef::Err_None;
    });
}
