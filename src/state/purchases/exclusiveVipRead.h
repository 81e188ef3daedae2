#pragma once
#include <vector>

#include "base/records/itemStack.h"

/// What is given to those who have spent much.
namespace exclusiveVipRead {
struct Tier {
    int64_t charge_amount = 0;        // dollars in all, from which on it holds
    std::vector<int64_t> privileges;  // gExaltedPrivilegeType
    std::vector<ItemStack> gift;
};
/// The highest tier that was reached, and the one after it; null where there is none.
struct Reached {
    const Tier *tier = nullptr, *next = nullptr;
};
Reached getReachRechargeInfo(int64_t total);
std::vector<int64_t> getPrivilegeList(int64_t score);  // of all tiers up to there
std::vector<ItemStack> getRechargeGiftInfo(int64_t total);
int64_t getweeklyHistoryRechargeNeedGold();  // dollars in all, from which on each week counts
}  // namespace exclusiveVipRead
