#pragma once
#include "state/seasonalBattle/battleMap.h"
#include "ui/basePanel.h"

/// Everything that stands on the battlefield: what it looks like, whose it is, and the way there.
class atlantisWarBuildingView : public basePanel {
public:
    atlantisWarBuildingView();
    void onMessageListener() override;

protected:
    void fitToScreen() override;

private:
    void addRow(const AtlantisBuild& build);
    void showOwners();

    std::vector<AtlantisBuild> builds_;
    engine::Node &map_ = child("Image_map"), &marks_ = child("Node_marks"), &rows_ = child("Node_rows");  // a row for each build
};
