#include "state/city/goldPrices.h"

#include "app/common/prices.h"

int64_t goldForTime(int64_t seconds) { return serviceFunctions::timeConvertToGold(double(seconds)); }
int64_t goldForResource(ItemId id, int64_t amount) { return serviceFunctions::resConvertToGold(id, amount); }
