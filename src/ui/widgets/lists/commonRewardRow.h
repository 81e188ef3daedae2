#pragma once
#include "base/records/itemStack.h"
#include "engine/list/virtualList.h"
#include "ui/baseView.h"

/// Rewards side by side, as high as its node. Each shows its amount and tells what it is when tapped; more than fit scroll.
class commonRewardRow : public baseView {
public:
    explicit commonRewardRow(engine::Body body = "commonRewardRow");
    /// Fewer than fit stand in the middle, or with Align::Start where reading starts.
    void initData(std::vector<ItemStack> rewards, engine::Align align = engine::Align::Centre);

private:
    engine::Size cellSize() const;
    engine::Ref<engine::Node> makeCell() const;

    std::vector<ItemStack> rewards_;
    engine::VirtualList& list_ = child<engine::VirtualList>("VirtualList_rewards");
};
