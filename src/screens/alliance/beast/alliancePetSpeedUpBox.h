#pragma once
#include "ui/dialogs/commonSpeedUpBox.h"

/// Ends the wait after many donations to the beast, for gold.
class alliancePetSpeedUpBox : public commonSpeedUpBox {
public:
    alliancePetSpeedUpBox();
    void initData(SpeedUpData data);
};
