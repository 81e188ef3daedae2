#pragma once
#include "base/records/itemStack.h"
#include "engine/list/scrollView.h"
#include "ui/touchBaseView.h"

/// What the first five places of a group bring, in the player's class.
class allianceTaskGroupRankView : public touchBaseView {
public:
    allianceTaskGroupRankView();

protected:
    void fitToScreen() override;

private:
    void buildTier(int rank, const std::vector<ItemStack>& rewards);
    void fillReward(engine::Node& slot, const ItemStack& reward);

    struct Tier {
        engine::Ref<engine::Node> panel;
        float height;
    };
    std::vector<Tier> tiers_;
    engine::ScrollView& list_ = child<engine::ScrollView>("Size_ScrollView_Rewards");
    engine::Node &tierTemplate_ = child("Panel_reward"), &slotTemplate_ = child("item_single");
};
