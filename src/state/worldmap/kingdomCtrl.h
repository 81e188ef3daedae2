#pragma once
#include <vector>

#include "state/ctrl.h"

/// The kingdoms. There is one.
class kingdomCtrl : public Ctrl {
public:
    std::vector<int64_t> getKingdomList() const { return {1}; }
    bool isFoundKingdomID(int64_t kid) const { return kid == 1; }
    bool getCanMoveOut(int64_t) const { return false; }
};
