#pragma once
#include "state/items/treasures/collectSalaryRead.h"
#include "ui/touchBaseView.h"

/// What the treasure of a map may hold.
class treasureMapPreAward : public touchBaseView {
public:
    treasureMapPreAward();
    void initData(const collectSalaryRead::TreasureMap& mapInfo);
    void open(const engine::Value& record) override;
};
