#pragma once
#include "ui/touchBaseView.h"

/// What the camps of one type give in all fortresses together.
class fortressBuffHaveView : public touchBaseView {
public:
    fortressBuffHaveView();
    void initData(int campType);
    void open(const engine::Value& record) override;
};
