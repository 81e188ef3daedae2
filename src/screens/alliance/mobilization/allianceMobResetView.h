#pragma once
#include "ui/touchBaseView.h"

/// Asks before the player's own tasks are drawn anew for gold.
class allianceMobResetView : public touchBaseView {
public:
    allianceMobResetView();
    /// `screen` waits for the answer.
    void initData(int64_t gold, baseView* screen);
    void open(const engine::Value& record) override;  // {gold}

private:
    void reset();
    int64_t gold_ = 0;
    engine::WeakRef<baseView> screen_;
};
