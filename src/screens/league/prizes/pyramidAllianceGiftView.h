#pragma once
#include "screens/league/prizes/leaguePrizeItems.h"
#include "state/league/allianceWarltCtrl.h"
#include "ui/basePanel.h"

namespace engine {
class VirtualList;
}

/// The gift packs of the playoffs' three best alliances. For a day their leaders give them to players.
class pyramidAllianceGiftView : public basePanel {
public:
    pyramidAllianceGiftView();
    void onMessageListener() override;

private:
    std::vector<allianceWarltCtrl::RewardTier> tiers_;
    bool isSending_;  // the day wasn't over when the screen opened
    engine::Node& template_ = child("Panel_copy");
    engine::VirtualList& list_;
    leaguePrizeTip tip_;
};

/// The packs of one place.
class PyramidAllianceGiftSingle : public baseView {
public:
    explicit PyramidAllianceGiftSingle(engine::Body body);
    void initData(const allianceWarltCtrl::RewardTier& tier, bool isSending, leaguePrizeTip& tip);
    void markFirst(bool isFirst) { child("Node_first").setVisible(isFirst); }

private:
    int sendMax_ = 0;
};
