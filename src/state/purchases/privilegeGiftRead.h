#pragma once
#include "base/records/purchases.h"

/// Gifts that go with a new level of castle or wall.
namespace privilegeGiftRead {
const Gift* getRechargeGiftByID(int64_t rid);  // null for an unknown one
int64_t giftFor(int64_t bid, int lv);          // 0 where the level has none
int64_t latestGift(int64_t bid, int lv);       // of that level or the last one below that has one
bool isFor(int64_t rid, int64_t bid, int lv);  // that building, once it has that level
}  // namespace privilegeGiftRead
