#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/ids.h"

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
