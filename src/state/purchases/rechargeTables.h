#pragma once
#include "engine/store/columns.h"
#include "engine/store/kept.h"
#include "engine/store/table.h"

/// How an offer for money is sold.
struct PaymentBullet {
    int64_t rid = 0, pid = 0;                        // pid: its key in recharge_products
    int isActive = 0;                                // gBuyType
    int device = 0;                                  // sold everywhere 0, on iOS only 1, on Android only 2
    int64_t pIndex = 0;                              // key of the product by which the App Store promotes it
    int64_t gold = 0;                                // that a pack of gold or a card gives at once
    int days = 0;                                    // that a card holds: a week or a month
    std::vector<std::pair<int64_t, int64_t>> goods;  // that others give
    COLUMNS(rid, pid, isActive, device, pIndex, gold, days, goods)
    KEPT(rid, pid, isActive, device, pIndex, gold, days, goods)
};
/// What the stores sell: offers of one price share a product, whose key is that price in cents.
struct StoreProduct {
    int64_t key = 0;
    std::string productIdentifier, pid;  // pid: the App Store's number of a promoted one
    int64_t token = 0;                   // price in token items
    int notFor = 0;                      // gRechargeChannel that doesn't sell it
    double dollars() const { return double(key) / 100; }
    COLUMNS(key, productIdentifier, token, pid, notFor)
};
const engine::Table<PaymentBullet>& recharge_client_config();
const engine::Table<StoreProduct>& recharge_products();
