#pragma once
#include "ui/touchBaseView.h"

/// A wish has brought up a treasure.
class endlessTreasureGainView : public touchBaseView {
public:
    static constexpr int goes = 1;  // what its notice of closing gets when he goes to the treasures
    endlessTreasureGainView();
    void open(const engine::Value& record) override;
    void initData(int64_t tID);

private:
    void fitToScreen() override;
    void btnGOClick();
    void btnOKClick();
};
