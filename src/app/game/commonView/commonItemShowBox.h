#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/ids.h"

/// What a box may hold.
class commonItemShowBox : public touchBaseView {
public:
    commonItemShowBox() : touchBaseView("commonItemShowBox") {}
    void initData(ItemId box);
    void open(const engine::Value& record) override;
};
