#pragma once
#include "base/records/itemStack.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

/// The resources that a march brings, after the market's tax.
class watchTowerDetailRes : public basePanel {
public:
    explicit watchTowerDetailRes(engine::Body body = "watchTowerDetailRes");
    /// The tax in thousandths. An amount of -1 is hidden.
    void initData(const std::vector<ItemStack>& resourceList, int taxRate);
    float returnHeigh() const { return box_.size().h; }

private:
    engine::Image& box_ = child<engine::Image>("Image_bgMiddle");
};
