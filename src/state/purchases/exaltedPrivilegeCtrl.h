#pragma once
#include <optional>

#include "state/ctrl.h"

/// Privileges of those who spend much. None is granted.
class exaltedPrivilegeCtrl : public Ctrl {
public:
    std::optional<int64_t> checkPrivilege(int) const { return {}; }  // how much of it the player has
    int64_t getTotalScores() const { return 0; }
    bool hasWelfare() const { return false; }
};
