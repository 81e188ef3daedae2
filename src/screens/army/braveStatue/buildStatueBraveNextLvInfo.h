#pragma once
#include "ui/touchBaseView.h"

/// What the brave statue's next star brings.
class buildStatueBraveNextLvInfo : public touchBaseView {
public:
    buildStatueBraveNextLvInfo();
    void open(const engine::Value& record) override;
    void initData(int64_t bid);

private:
    void initUpgradeDes(int64_t bid);
    engine::Node& single_ = child("Node_scroll_single");
};
