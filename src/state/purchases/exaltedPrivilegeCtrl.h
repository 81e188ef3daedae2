#pragma once
#include "state/ctrl.h"

/// Privileges of those who spend much. None is granted.
class exaltedPrivilegeCtrl : public Ctrl {
public:
    bool checkPrivilege(int) const { return false; }
    int64_t getTotalScores() const { return 0; }
    bool hasWelfare() const { return false; }
};
