#pragma once
#include "state/ctrl.h"

/// The monument's rewards. None waits.
class legendMCtrl : public Ctrl {
public:
    bool getHasBuildReward() const { return false; }
};
class mileStoneCtrl : public Ctrl {
public:
    bool isHaveGift() const { return false; }
};
