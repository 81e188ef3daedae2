#pragma once
#include <map>

#include "base/records/territory.h"
#include "state/alliance/territory/allianceBuildingltCtrl.h"
#include "state/alliance/territory/buildings.h"

// The alliance's tax warehouse: taxes and the mines on its land fill it, buildings and grants to the members empty it.

using ResourceCounts = std::map<ItemId, int64_t>;

/// By resource; of those that it has no room for, nothing.
std::map<ItemId, double> warehouseStockOf(const Realm& realm, int64_t aid);
void changeStock(Realm& realm, int64_t aid, ItemId resource, double change);
/// After the mines on its land have changed.
void paceMines(Realm& realm, int64_t aid);

int64_t taxRateOf(const Realm& realm, int64_t aid);  // per mille
/// What an alliance takes of what is gathered on its land.
int64_t landTaxOn(const Realm& realm, const MapObject& field, ItemStack gathered);
/// The gatherer pays it. Gives what he keeps.
ItemStack payTax(Realm& realm, Uid gatherer, const MapObject& field, ItemStack gathered);
/// Divides the stock of a resource among the members.
ErrCode grantTaxes(Realm& realm, Uid leader, ItemId resource);

/// What the mines have yielded for one member since he last took it, at most in a day.
ResourceCounts minesProfitOf(const Realm& realm, Uid lord);
ErrCode takeMinesProfit(Realm& realm, Uid lord);

// --- What is written down, the newest first

void noteSpending(Realm& realm, int64_t aid, int64_t time, Uid officer, int64_t bid, const allianceBuildingltCtrl::Cost& cost);
std::vector<CostRecord> spendingsOf(const Realm& realm, int64_t aid);
std::vector<TaxRecord> taxesOf(const Realm& realm, int64_t aid);
int64_t taxesPaidTo(const Realm& realm, int64_t aid);  // how many, ever
