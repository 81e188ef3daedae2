#pragma once
#include "engine/widget/widgets.h"
#include "state/seasonalWar/atlantisActivityRead.h"
#include "ui/baseView.h"

class commonItemAward;

/// A row of the war's rewards: a place or a title, and what it earns.
class atlantisRewardSingle : public baseView {
public:
    struct Extra {
        engine::Node* view = nullptr;  // where its items tell what they are
        float fontSize = 22, itemScale = 0.7f;
    };
    explicit atlantisRewardSingle(engine::Body body);
    void initData(const atlantisActivityRead::RewardRow& row, const Extra& extra);
    void showLine(bool visible);

private:
    void showAward(const atlantisActivityRead::RewardRow& row, const Extra& extra);
    engine::Node &items_ = child("Node_items"), &rank_ = child("Node_rank"), &title_ = child("Node_title");
};
