#pragma once
#include <vector>

#include "state/ctrl.h"

/// Gifts for sale after a castle or wall level. None is.
class privilegeGiftCtrl : public Ctrl {
public:
    std::vector<int64_t> getCurCanBuyRechargeID() const { return {}; }
    std::vector<int64_t> getCurStarLvCanBuyRechargeID() const { return {}; }
    std::vector<int64_t> getCurWallGiftRechargeID() const { return {}; }
};
