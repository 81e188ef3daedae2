#pragma once
#include "app/game/basePanel.h"

class commonAutoScrollList;

/// The shop for gold: packs of it, sold by the phone's store.
class rechargeView : public basePanel {
public:
    rechargeView();
    void onMessageListener() override;

private:
    void fitToScreen() override { showPacks(); }
    void showPacks();
    commonAutoScrollList& packs_ = widget<commonAutoScrollList>("Size_VirtualList_packs");
};
