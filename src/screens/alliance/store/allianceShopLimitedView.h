#pragma once
#include "ui/touchBaseView.h"

class timerLabel;

/// Explains goods that are sold only for a while, and how long still.
class allianceShopLimitedView : public touchBaseView {
public:
    allianceShopLimitedView();
    void setTime(int64_t endTime);
    void open(const engine::Value& record) override;

private:
    timerLabel& time_;
};
