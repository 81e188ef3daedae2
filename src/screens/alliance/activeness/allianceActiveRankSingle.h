#pragma once
#include "base/records/allianceEvents.h"
#include "ui/baseView.h"

/// An alliance or a member in a ranking of activeness. A tap shows the alliance.
class allianceActiveRankSingle : public baseView {
public:
    explicit allianceActiveRankSingle(engine::Body body = "allianceActiveRankSingle");
    void onMessageListener() override;
    void initData(const ActiveRank& entry);

private:
    void tapped();
    ActiveRank entry_;
};

/// For the rows and the player's own one: the alliance's flag, or the member's head.
void showActiveFlagOrHead(engine::Node& flag, engine::Node& head, const ActiveRank& entry, bool isAlliance);
