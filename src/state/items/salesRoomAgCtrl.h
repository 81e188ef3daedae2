#pragma once
#include "state/activities/activityAnswers.h"
#include "state/ctrl.h"

/// Auctions. None is held.
class salesRoomAgCtrl : public Ctrl {
public:
    int64_t getNotReceiveGold() const { return 0; }
    bool getHint() const { return false; }  // the trade board has news
    bool checkOpenCond(bool = false) const { return activityAnswers::holds("salesRoomAgCtrl.checkOpenCond"); }
};
