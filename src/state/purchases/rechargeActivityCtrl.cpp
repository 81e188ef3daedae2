#include "state/purchases/rechargeActivityCtrl.h"

#include "app/constdef/errDef.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/rechargeDef.h"
#include "app/records/serverTime.h"
#include "state/items/possessions.h"
#include "state/purchases/rechargeExtraltCtrl.h"

using engine::Value;

namespace {
/// Gold at once, and a month of the card; a second one is added to the first.
void giveCard(Realm& realm, int64_t rid) {
    constexpr int64_t month = 30 * 86400;
    int64_t& end = realm.player<MonthCards>().ends[rid];
    end = std::max(end, realm.now()) + month;
    gain(realm, {{gIDDef::GOLD, offerOf(rid)->gold}});
}
const OfferGoods cards(gBuyType::RECHARGE_ACTIVITY, giveCard);

struct StoreMoney {
    static constexpr std::string_view name = "storeMoney";
    void read(const Value& record) { currency = record.value("currency", ""); }
    Value write() const { return {{"currency", currency}}; }
    std::string currency;
};
}  // namespace

void MonthCards::read(const Value& record) {
    for (const auto& [rid, end] : record.fields()) ends[std::strtoll(rid.c_str(), nullptr, 10)] = end.whole().value_or(0);
}
Value MonthCards::write() const {
    Value record;
    for (const auto& [rid, end] : ends) record.set(std::to_string(rid), end);
    return record;
}

std::map<int64_t, Offer> rechargeActivityCtrl::getMonthActivityList() const {
    std::map<int64_t, Offer> cards;
    for (const PaymentBullet& offer : recharge_client_config().rows())
        if (offer.isActive == gBuyType::RECHARGE_ACTIVITY) cards[offer.rid] = {.rid = offer.rid, .ID = offer.rid, .isbuy = getRechargeLeftTime(offer.rid) > 0};
    return cards;
}
int64_t rechargeActivityCtrl::getRechargeLeftTime(int64_t rid) const {
    const auto& ends = player<MonthCards>().ends;
    const auto card = ends.find(rid);
    return card == ends.end() ? 0 : std::max<int64_t>(0, card->second - serverTime());
}
void rechargeActivityCtrl::sendSelfMonetyType(const std::string& currency) {
    request("sendSelfMonetyType", {}, [=](Realm& realm) {
        realm.player<StoreMoney>().currency = currency;
        return gErrDef::Err_None;
    });
}
