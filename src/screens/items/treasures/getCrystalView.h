#pragma once
#include "base/records/ids.h"
#include "ui/touchBaseView.h"

/// Shows a treasure crystal that the player has gained, and leads to it.
class getCrystalView : public touchBaseView {
public:
    getCrystalView();
    void initData(ItemId id);
    void open(const engine::Value& record) override;

private:
    ItemId id_ = 0;
    int64_t limitedTime_ = 0;
};
