#pragma once
#include "state/ctrl.h"

/// Offers for money. None runs.
class rechargeActivityCtrl : public Ctrl {
public:
    bool hasMonthActivity() const { return false; }
    bool checkHasbuyNewWeekcard() const { return false; }
};
