#pragma once
#include "base/records/ids.h"
#include "ui/touchBaseView.h"

/// What one kind of soldiers is worth, told over the map.
class soldiersInfoTipView : public touchBaseView {
public:
    soldiersInfoTipView();
    void initData(ItemId armyId);
    void open(const engine::Value& record) override;
    void onMessageListener() override;
};
