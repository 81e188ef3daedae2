/*
 * Finds which spending tiers a total has reached and what they grant. Privileges add up over the
 * tiers, while the gift is that of the highest one reached.
 */
#include "state/purchases/exclusiveVipRead.h"

#include "engine/store/table.h"

using exclusiveVipRead::Reached, exclusiveVipRead::Tier;

namespace {
struct Row : Tier {
    COLUMNS(charge_amount, privileges, gift)
};
const engine::Table<Row> tiers("exclusiveVip");  // the lowest first
}  // namespace

// Stops at the first tier above the total, so the rows must ascend. With tiers at 100 and 500, a
// total of 300 gives the first as reached and the second as next.
Reached exclusiveVipRead::getReachRechargeInfo(int64_t total) {
    Reached found;
    for (const Row& tier : tiers.rows()) {
        if (tier.charge_amount > total) return {found.tier, &tier};
        found.tier = &tier;
    }
    return found;
}

std::vector<int64_t> exclusiveVipRead::getPrivilegeList(int64_t score) {
    std::vector<int64_t> granted;
    for (const Row& tier : tiers.rows())
        if (tier.charge_amount <= score) granted.insert(granted.end(), tier.privileges.begin(), tier.privileges.end());
    return granted;
}

std::vector<ItemStack> exclusiveVipRead::getRechargeGiftInfo(int64_t total) {
    const Tier* reached = getReachRechargeInfo(total).tier;
    return reached ? reached->gift : std::vector<ItemStack>{};
}

int64_t exclusiveVipRead::getweeklyHistoryRechargeNeedGold() { return 50; }
