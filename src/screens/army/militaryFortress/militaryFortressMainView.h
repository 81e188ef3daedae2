#pragma once
#include "engine/widget/widgets.h"
#include "ui/basePanel.h"

/// The four fortresses, with the ways to the sum of their buffs and to the heroes' factors.
class militaryFortressMainView : public basePanel {
public:
    militaryFortressMainView();
    void onEnterPanel() override;

protected:
    void fitToScreen() override;

private:
    void addFortress(int fortessType);

    engine::Node& centre_ = child("Center_Node");
    engine::Node& template_ = child("Node_Single");
    engine::Button& allBuffs_ = child<engine::Button>("Button_Detail");
    engine::Node& factors_ = child("Top_Node_Military");
};
