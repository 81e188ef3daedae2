#pragma once
#include <optional>
#include <vector>

#include "state/purchases/rechargeTables.h"
#include "state/realm/realm.h"

/// Offers that the realm adds to the client's own table. Where that table doesn't count, they are all there is.
struct ExtraOffers {
    static constexpr std::string_view name = "extraOffers";
    std::vector<PaymentBullet> offers;
    KEPT(offers)
};

namespace rechargeExtraltCtrl {
const PaymentBullet* getRechargeClientCfgDataByID(int64_t rid);
std::optional<int64_t> getRidByPid(int64_t productKey);
}  // namespace rechargeExtraltCtrl

/// From the table, else from the realm; null when nothing is sold under that number.
const PaymentBullet* offerOf(int64_t rid);
