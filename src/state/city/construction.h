#pragma once
#include "base/records/city.h"
#include "state/realm/realm.h"

// The builders' work, on the realm's side.

ErrCode beginBuilding(Realm& realm, int64_t index, int mode, int64_t bid);
ErrCode beginUpgrade(Realm& realm, int64_t index, int mode, int64_t bid);
ErrCode beginStar(Realm& realm, int64_t index, int mode, int64_t bid);
ErrCode beginDemolition(Realm& realm, int64_t index);
/// Each time takes a crane.
ErrCode exchangeBuildings(Realm& realm, int64_t from, int64_t to);
inline constexpr ItemId buildersCrane = 505101;
/// What work costs, whether it is there or not.
std::vector<ItemStack> costsOf(const Requirement& needs);
/// Takes what work costs in an OPERATE_MODE: of what is missing, its price in gold.
void payForWork(Realm& realm, int mode, const Requirement& needs);
/// The second builder stays so much longer. MESSAGE_BUILDER_OPEN.
void rentBuilder(Realm& realm, int64_t seconds);
