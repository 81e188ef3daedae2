#pragma once
#include <vector>

#include "base/records/territory.h"
#include "state/ctrl.h"

/// Leads a member into his alliance's land: it gets a palace, his city moves beside it, and he is rewarded.
class allianceGuideCtrl : public Ctrl {
public:
    static constexpr int stepIsOpen = 0, rewardWaits = 1, claimed = 2, none = 3;
    static constexpr int nearness = 15;  // tiles from the palace

    int getGuideStauts() const;
    /// The palace may still be a building site: then the reward waits until it stands.
    bool isPalaceBuilt() const;
    bool isCityBesidePalace() const;
    static const std::vector<ItemStack>& getReward();
    /// By his rank or as the leader.
    bool mayBuildPalace() const;
    /// MESSAGE_ALLIANCEGUIDE_CLAIM_REWARD.
    void reqGuideReward();
    /// His city moves onto the land beside the palace, unless it is near already, and the map shows it there.
    void reqRandomPoint();
};
