#pragma once
#include "ui/widgets/lists/commonRewardRow.h"

/// A row of activeness has room for four rewards; no task or level of the tables has more.
inline void showRewardCells(commonRewardRow& cells, std::vector<ItemStack> rewards) {
    constexpr size_t most = 4;
    rewards.resize(std::min(rewards.size(), most));
    cells.initData(std::move(rewards), engine::Align::Start);
}
