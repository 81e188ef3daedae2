#pragma once
#include "state/ctrl.h"

/// Artifacts. None can be unlocked.
class godArmsCtrl : public Ctrl {
public:
    bool isCanUnlock() const { return false; }
    bool isCanFreeRefine() const { return false; }
};
