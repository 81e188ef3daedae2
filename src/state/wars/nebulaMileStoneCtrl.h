#pragma once
#include "state/ctrl.h"

/// What the kingdom's milestones in the nebula war raise. Nobody reaches any here: a cheat does.
class nebulaMileStoneCtrl : public Ctrl {
public:
    /// A limit of that gNebulaMileStoneUnlockType, raised.
    int getPlusByUnlockType(int kind, int base) const;
};
