#pragma once
#include "state/ctrl.h"

/// The exotic pavilion. It is closed.
class exoticPavilionCtrl : public Ctrl {
public:
    bool getIsGetDailyReward() const { return true; }
    int getCurStage() const { return 0; }
    int getCurStep() const { return 0; }
};
