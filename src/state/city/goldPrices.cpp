#include "state/city/goldPrices.h"

#include <cmath>

#include "app/constdef/constValue.h"
#include "app/constdef/gameIDDef.h"
#include "app/constdef/wholeDefineItem.h"

int64_t goldForTime(int64_t seconds) {
    const int64_t paid = seconds - gConstValue::BUILD_FREE_SPEEDUP_TIME;
    return paid <= 0 ? 0 : int64_t(std::ceil(std::pow(double(paid) / 60, 0.93)));  // long work is a little cheaper by the hour
}

int64_t goldForResource(ItemId id, int64_t amount) {
    if (id < gIDDef::FOOD || id > gIDDef::STEEL)
        if (id != gIDDef::CRYSTAL) return 0;
    int64_t perGold = 1000;
    if (id == gIDDef::IRON) perGold = 250;
    else if (id == gIDDef::MITHRIL) perGold = 60;
    else if (id == gIDDef::CRYSTAL) perGold = 15;
    return amount <= 0 ? 0 : (amount + perGold - 1) / perGold;
}

int64_t goldForItem(ItemId id, int64_t count) {
    static constexpr std::pair<ItemId, int64_t> prices[] = {{gBadgeItemID::COMMON_BADGE_ID, 20}, {gBadgeItemID::ADVANCED_BADGE_ID, 60}};
    for (const auto& [item, price] : prices)
        if (item == id) return std::max<int64_t>(0, count) * price;
    return 0;
}
