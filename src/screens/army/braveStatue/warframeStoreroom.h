#pragma once
#include "screens/items/itemGrid.h"
#include "state/army/braveStatue/armorSystemCtrl.h"
#include "ui/basePanel.h"

/// The warframes that the player has, as the bag shows items.
class warframeStoreroom : public basePanel {
public:
    warframeStoreroom();
    void onMessageListener() override;

private:
    void initData();
    std::vector<armorSystemCtrl::Held> held_;
    engine::Button& forge_ = child<engine::Button>("Center_Button_forge");  // while there are none
    itemSingleInfo& info_;
    itemGrid grid_;
};
