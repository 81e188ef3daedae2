#pragma once
#include "ui/baseView.h"

/// A gift that stands in the city during a celebration.
class cityGiftBox : public baseView {
public:
    static constexpr int celebration = 1;
    explicit cityGiftBox(engine::Body body = "cityGiftBox");
    void initData(int tag = celebration) { tag_ = tag; }

private:
    void onBtnGiftClick();
    int tag_ = celebration;
};
