#pragma once
#include "engine/widget/widgets.h"
#include "state/league/allianceWarltCtrl.h"
#include "ui/baseView.h"

class leaguePrizeTip;

/// What so many points in a battle bring a player: a heading, and a line for each item below it.
class PyramidBattlePriceSingle : public baseView {
public:
    explicit PyramidBattlePriceSingle(engine::Body body = "PyramidBattlePriceSingle") : baseView(std::move(body)) {}
    static float heightOf(const allianceWarltCtrl::RewardTier& tier) { return 86 * float(tier.reward.size()) + 75; }
    /// The tiers of a gPersonalRewardType, the highest first.
    static std::vector<allianceWarltCtrl::RewardTier> tiersOf(int kind, int seasonType);
    void initData(const allianceWarltCtrl::RewardTier& tier, leaguePrizeTip* tip = nullptr);

private:
    engine::Image& ground_ = child<engine::Image>("Image_ground");
    engine::Node &hanging_ = child("Node_hanging"), &item_ = child("Node_item");
};
