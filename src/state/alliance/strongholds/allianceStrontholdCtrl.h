#pragma once
#include <map>
#include <vector>

#include "base/records/territory.h"
#include "state/ctrl.h"
#include "state/kingdom/effects.h"

/// The strongholds that the player's alliance holds.
class allianceStrontholdCtrl : public Ctrl {
public:
    /// Strongholds of level 1 first; a level may be empty. Without an alliance there is no level at all.
    std::vector<std::vector<Stronghold>> getHoldListByLv() const;
    /// Where all strongholds of the kingdom stand, by their ids.
    std::map<int64_t, Tile> getPlaces() const;
    /// What they give together, by gBuffEffect.
    Effects getStrongholdBuff() const;
    /// MESSAGE_ALLIANCE_STRONTHOLD_BACK.
    void reqAllianceStrontholdList();
};
