#pragma once
#include "base/records/league.h"
#include "state/ctrl.h"

/// The rankings of the player's kingdom.
class rankingsCtrl : public Ctrl {
public:
    /// Asks for a lordRankingsDef; so far allianceLegionPower alone. MESSAGE_RANKINGS_SUCCESS.
    void getRankings(int kind);
};
