#pragma once
#include "ui/touchBaseView.h"

/// What a season's points are earned with, and how many there are to earn until they begin anew.
class pyramidBattleScorePopView : public touchBaseView {
public:
    pyramidBattleScorePopView();
    void open(const engine::Value& record) override;
    void initData(int seasonType);  // gSeasonType; NONE: nothing happens

private:
    engine::Node& template_ = child("Node_single");
};
