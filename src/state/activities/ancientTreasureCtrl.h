#pragma once
#include "state/ctrl.h"

/// The alliance's search for an ancient treasure. MESSAGE_SERVER_ANCIENT_TREASURE_UPDATE: its stage changed.
class ancientTreasureCtrl : public Ctrl {
public:
    bool isTreasureStageOpen() const;  // its chests can be had
};
