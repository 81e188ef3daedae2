#pragma once
#include "app/records/ids.h"

// What gold buys, the same on every screen and at the realm. Whole gold, rounded up.

int64_t goldForTime(int64_t seconds);  // 0 for what is finished free
int64_t goldForResource(ItemId id, int64_t amount);
int64_t goldForItem(ItemId id, int64_t count);  // 0 for what gold does not replace
