#pragma once
#include "state/ctrl.h"

/// The player's alliance. He has none.
class allianceMgr : public Ctrl {
public:
    bool hasJoinAlliance(bool = true) const { return false; }
};
