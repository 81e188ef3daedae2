#include "state/purchases/rechargeExtraltCtrl.h"

#include <algorithm>

#include "base/lists.h"

static const PaymentBullet* extraOffer(int64_t PaymentBullet::*field, int64_t value) {
    const auto& offers = Realm::seen().kingdom<ExtraOffers>().offers;
    return findIn(offers, value, field);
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
