#pragma once
#include "app/game/basePanel.h"
#include "state/league/allianceWarltCtrl.h"

namespace engine {
class Button;
class VirtualList;
}  // namespace engine

/// What a player's points in a battle of the regular season bring him, when it is won and when it is lost.
class pyramidBattlePriceView : public basePanel {
public:
    pyramidBattlePriceView();

private:
    void choose(int kind);  // gPersonalRewardType

    std::vector<allianceWarltCtrl::RewardTier> tiers_;
    engine::Button &win_, &lose_;
    engine::Node& template_ = child("Panel_copy_normal");
    engine::VirtualList& list_;
};
