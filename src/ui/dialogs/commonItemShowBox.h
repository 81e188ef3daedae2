#pragma once
#include "app/game/commonView/commonOpenGiftView.h"
#include "app/records/ids.h"

/// What a box may hold.
class commonItemShowBox : public commonOpenGiftView {
public:
    void initData(ItemId box);
    void open(const engine::Value& record) override;
};
