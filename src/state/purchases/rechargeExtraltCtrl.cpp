#include "state/purchases/rechargeExtraltCtrl.h"

#include <algorithm>

using engine::Value;

void ExtraOffers::read(const Value& record) {
    for (const Value& offer : record.items()) offers.emplace_back().read(offer);
}
Value ExtraOffers::write() const {
    std::vector<Value> list;
    for (const PaymentBullet& offer : offers)
        list.push_back({{"rid", offer.rid}, {"pid", offer.pid}, {"isActive", offer.isActive}, {"device", offer.device}, {"pIndex", offer.pIndex}, {"gold", offer.gold}});
    return Value::list(std::move(list));
}

static const PaymentBullet* extraOffer(int64_t PaymentBullet::*field, int64_t value) {
    const auto& offers = Realm::running().kingdom<ExtraOffers>().offers;
    const auto found = std::ranges::find(offers, value, field);
    return found == offers.end() ? nullptr : &*found;
}
const PaymentBullet* rechargeExtraltCtrl::getRechargeClientCfgDataByID(int64_t rid) { return extraOffer(&PaymentBullet::rid, rid); }
std::optional<int64_t> rechargeExtraltCtrl::getRidByPid(int64_t productKey) {
    const PaymentBullet* offer = extraOffer(&PaymentBullet::pid, productKey);
    return offer ? std::optional(offer->rid) : std::nullopt;
}

const PaymentBullet* offerOf(int64_t rid) {
    const PaymentBullet* listed = recharge_client_config().find(rid);
    return listed ? listed : rechargeExtraltCtrl::getRechargeClientCfgDataByID(rid);
}
