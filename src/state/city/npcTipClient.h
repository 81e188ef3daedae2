#pragma once
#include "state/ctrl.h"

/// Townsmen who thank the player for a building's new level.
class npcTipClient : public Ctrl {
public:
    bool isWaiting(int64_t bid, int level) const;  // each level of a kind is thanked for once
    /// MESSAGE_MAINCITYVIEW_REMOVE_NPC_TOP_TIP and what was gained.
    void reqTipReward(int64_t bid, int level);
};
