#pragma once
#include "base/constants/pyramidWarDef.h"
#include "state/league/allianceWarltCtrl.h"
#include "ui/basePanel.h"
#include "ui/widgets/controls/layoutTabs.h"

namespace engine {
class VirtualList;
}

/// What a player's points in a battle of the regular season bring him, when it is won and when it is lost.
class pyramidBattlePriceView : public basePanel {
public:
    pyramidBattlePriceView();

private:
    void choose(int kind);  // gPersonalRewardType

    std::vector<allianceWarltCtrl::RewardTier> tiers_;
    LayoutTabs tabs_{node(), {{"Button_win", "common_text_3343"}, {"Button_lose", "common_text_3344"}}, [this](int tab) {
                         choose(tab == 0 ? gPersonalRewardType::WIN : gPersonalRewardType::LOSE);
                     }};
    engine::Node& template_ = child("Panel_copy_normal");
    engine::VirtualList& list_;
};
