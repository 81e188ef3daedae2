#pragma once
#include "base/records/itemStack.h"
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

class commonAutoScrollList;

/// What the stages bring, and the alliance's place in its group.
class allianceMobAwardView : public basePanel {
public:
    allianceMobAwardView();

private:
    void showStages();
    void showPlaces();
    commonAutoScrollList& list_;
};

/// A stage or a place, with up to five rewards. The first place also flies a flag.
class allianceMobAwardSingle : public baseView {
public:
    explicit allianceMobAwardSingle(engine::Body body = "allianceMobAwardSingle");
    struct Row {
        int rank = 0;  // of a stage its number
        bool isStage = false;
        std::vector<ItemStack> reward;
    };
    void initData(const Row& row);
    void setOwnView(baseView& view) { screen_ = &view; }

private:
    void showFlag(bool isFirst);
    baseView* screen_ = nullptr;
    engine::Node &title_ = child("Node_rank"), &flag_ = child("Node_flag");
};
