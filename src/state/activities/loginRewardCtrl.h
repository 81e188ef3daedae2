#pragma once
#include "state/ctrl.h"

/// Rewards for logging in. None waits.
class loginRewardCtrl : public Ctrl {
public:
    bool getCanReceive() const { return false; }
    bool getIsCanReceiveNebulaReward1() const { return false; }
    bool getIsCanReceiveNebulaReward2() const { return false; }
};
