#pragma once
#include "state/purchases/rechargeCtrl.h"

/// Offers for money. None runs.
class rechargeActivityCtrl : public rechargeCtrl {
public:
    bool hasMonthActivity() const { return false; }
    bool checkHasbuyNewWeekcard() const { return false; }
};
