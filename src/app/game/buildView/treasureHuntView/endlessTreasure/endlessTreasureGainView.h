#pragma once
#include "app/game/commonView/touchBaseView.h"

/// A wish has brought up a treasure.
class endlessTreasureGainView : public touchBaseView {
public:
    endlessTreasureGainView();
    void open(const engine::Value& record) override;
    void initData(int64_t tID);

private:
    void fitToScreen() override;
    void btnGOClick();
    void btnOKClick();
};
