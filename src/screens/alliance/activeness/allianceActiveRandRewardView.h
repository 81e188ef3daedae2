#pragma once
#include "ui/touchBaseView.h"
#include "ui/widgets/commonRankAwardSingle.h"

/// What the places of the members' rankings bring, in higher rows.
class allianceActiveRankRewardSingle : public commonRankAwardSingle {
public:
    explicit allianceActiveRankRewardSingle(engine::Body body = "allianceActiveRankRewardSingle")
        : commonRankAwardSingle(std::move(body)) {}
};

/// What the week's best alliances get: each member, and the leader.
class allianceActiveRandRewardView : public touchBaseView {
public:
    allianceActiveRandRewardView();

private:
    void clickTab(int tag);
};
