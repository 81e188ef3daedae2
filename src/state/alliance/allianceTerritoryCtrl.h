#pragma once
#include <vector>

#include "base/records/territory.h"
#include "state/ctrl.h"

/// The land of the player's alliance.
class allianceTerritoryCtrl : public Ctrl {
public:
    /// The flags that are being built.
    std::vector<AllianceBuilding> getBuildingFlags() const;
    /// A place in allianceDesRead::landcolor(), from 1. The first choice is free. MESSAGE_ALLIACNE_SETTINGS_SUCCESS.
    void modifyTerritoryColor(int index);
};
