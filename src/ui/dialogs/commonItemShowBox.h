#pragma once
#include "base/records/ids.h"
#include "ui/dialogs/commonOpenGiftView.h"

/// What a box may hold.
class commonItemShowBox : public commonOpenGiftView {
public:
    void initData(ItemId box);
    void open(const engine::Value& record) override;
};
