#include "state/purchases/rechargeActivityCtrl.h"

#include "base/constants/errDef.h"
#include "base/constants/gameIDDef.h"
#include "base/constants/rechargeDef.h"
#include "base/lists.h"
#include "base/records/serverTime.h"
#include "state/developer/cheats.h"
#include "state/items/possessions.h"
#include "state/purchases/rechargeExtraltCtrl.h"
#include "state/realm/existing.h"

namespace {
constexpr int week = 7;

/// Gold at once, and the days of the card; a second one is added to the first.
void giveCard(Realm& realm, const PaymentBullet& card) {
    int64_t& end = realm.player<MonthCards>().ends[card.rid];
    end = std::max(end, realm.now()) + card.days * 86400;
    gain(realm, realm.uid(), {{gIDDef::GOLD, card.gold}});
}
const OfferGoods cardsAndGoods(gBuyType::RECHARGE_ACTIVITY, [](Realm& realm, int64_t rid) {
    const PaymentBullet& offer = existing(offerOf(rid));
    if (offer.days) giveCard(realm, offer);
    for (const auto& [id, count] : offer.goods) gainShown(realm, realm.uid(), {{id, count}});
});

const Cheat advertise("advertise", "RID PAGE [MODEL] [RECOMMEND]",
                      "advertises an offer: 1 among the offers, 2 as weekly, 3 as monthly card, 4 as a card with gold to take; 0 nowhere",
                      [](Realm& realm, int64_t rid, int page, std::optional<int> model, std::optional<int> recommend) -> ErrCode {
                          if (!offerOf(rid) || page < 0 || page > Advert::Taken) return Cheat::misused;
                          auto& all = realm.player<Adverts>().all;
                          std::erase_if(all, [rid](const Advert& advert) { return advert.rid == rid; });
                          if (page) all.push_back({rid, page, model.value_or(0), recommend.value_or(0) != 0});
                          return Cheat::done;
                      });

struct StoreMoney {
    static constexpr std::string_view name = "storeMoney";
    std::string currency;
    KEPT(currency)
};
}  // namespace

std::map<int64_t, Offer> rechargeActivityCtrl::advertised(Advert::Page page) const {
    std::map<int64_t, Offer> offers;
    for (const Advert& advert : player<Adverts>().all)
        if (advert.page == page)
            offers[advert.rid] = {.rid = advert.rid,
                                  .ID = advert.rid,
                                  .isbuy = getRechargeLeftTime(advert.rid) > 0,
                                  .isdayget = advert.isdayget,
                                  .recommend = advert.recommend};
    return offers;
}
bool rechargeActivityCtrl::isAdvertised(int64_t rid) const { return std::ranges::count(player<Adverts>().all, rid, &Advert::rid) > 0; }
std::map<int64_t, Offer> rechargeActivityCtrl::getHotActivityList() const {
    constexpr int hotGifts = 12;
    std::map<int64_t, Offer> offers;
    for (const PaymentBullet& offer : recharge_client_config().rows())
        if (!offer.goods.empty()) offers[offer.rid] = {.rid = offer.rid, .ID = offer.rid, .category = hotGifts, .extraData = "1"};
    return offers;
}
bool rechargeActivityCtrl::checkHasbuyNewWeekcard() const {
    return std::ranges::any_of(player<MonthCards>().ends, [this](const auto& card) {
        const PaymentBullet* offer = offerOf(card.first);
        return offer && offer->days == week && getRechargeLeftTime(card.first) > 0;
    });
}
bool rechargeActivityCtrl::checkCanbuyNewWeekcard() const { return !getWeekActivityList().empty() && !checkHasbuyNewWeekcard(); }
int64_t rechargeActivityCtrl::getRechargeLeftTime(int64_t rid) const {
    const auto& ends = player<MonthCards>().ends;
    return std::max<int64_t>(0, valueIn(ends, rid) - serverTime());
}
void rechargeActivityCtrl::sendSelfMonetyType(const std::string& currency) {
    Realm::running().perform("sendSelfMonetyType", [=](Realm& realm) {
        realm.player<StoreMoney>().currency = currency;
        return gErrDef::Err_None;
    });
}
