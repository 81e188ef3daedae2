#pragma once
#include "base/records/seasonalWar.h"
#include "ui/touchBaseView.h"

/// How a battle of the seasonal war ended for the player: his own points.
class atlantisPersonResultView : public touchBaseView {
public:
    atlantisPersonResultView();
    void open(const engine::Value& record) override;
    void initData(const PointRank& own);

protected:
    void fitToScreen() override;
};
