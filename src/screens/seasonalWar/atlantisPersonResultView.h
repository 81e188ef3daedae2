#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/seasonalWar.h"

/// How a battle of the seasonal war ended for the player: his own points.
class atlantisPersonResultView : public touchBaseView {
public:
    atlantisPersonResultView();
    void open(const engine::Value& record) override;
    void initData(const PointRank& own);

protected:
    void fitToScreen() override;
};
