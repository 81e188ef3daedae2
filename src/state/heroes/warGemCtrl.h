#pragma once
#include "state/ctrl.h"

/// War gems. There is no page for them.
class warGemCtrl : public Ctrl {
public:
    bool isHasEmptyPanel() const { return false; }
};
