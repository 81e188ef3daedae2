#pragma once
#include "base/records/troops.h"
#include "ui/touchBaseView.h"

/// Some troops, and how many they are together.
class resurgenceArmyInfoView : public touchBaseView {
public:
    resurgenceArmyInfoView();
    void initData(const std::vector<TroopCount>& troops);
    void open(const engine::Value& record) override;  // the soldiers in the city
};
