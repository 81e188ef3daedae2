#pragma once
#include "app/game/basePanel.h"

/// Everything that stands on the battlefield, with the way there.
class atlantisWarBuildingView : public basePanel {
public:
    atlantisWarBuildingView();

protected:
    void fitToScreen() override;
};
