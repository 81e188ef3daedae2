#pragma once
#include "app/game/bagView/itemGrid.h"
#include "app/game/basePanel.h"
#include "state/army/armorSystemCtrl.h"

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
