#pragma once
#include "ui/basePanel.h"

class endlessTreasureSingle;

/// The player's four treasures: which is dug for, which is next, which can be claimed.
class endlessTreasureView : public basePanel {
public:
    endlessTreasureView();
    void onMessageListener() override;

private:
    void fitToScreen() override;
    void initData();
    std::vector<endlessTreasureSingle*> singleNodes_;
};
