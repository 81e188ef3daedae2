#pragma once
#include "engine/widget/widgets.h"
#include "screens/worldMap/marchLists/marchListWindow.h"
#include "screens/worldMap/marchLists/watchTowerData.h"
#include "ui/basePanel.h"

/// All marches that come to the player: attacks, scouts, rallies, help, and invitations to escort a cart.
class watchTowerView : public basePanel {
public:
    watchTowerView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void initData();
    void refreshView();
    void refreshData();
    void checkIgnoreAll();
    void ignoreAll();
    void placeOrnaments();
    void helpEscort(Uid uid);

    engine::ScrollView& scroll_ = child<engine::ScrollView>("Top_Size_ScrollView_tower");
    engine::Node& filterHeader_ = child("Node_filer");
    engine::Button& ignoreAll_ = child<engine::Button>("Button_ignoreAll");
    watchTowerData data_{scroll_.size().h};
    MarchListWindow window_;
};
