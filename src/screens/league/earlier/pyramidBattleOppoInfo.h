#pragma once
#include "base/records/league.h"
#include "ui/touchBaseView.h"

/// Whom the player's alliance fights in this round of the earlier league.
class pyramidBattleOppoInfo : public touchBaseView {
public:
    pyramidBattleOppoInfo();
    void onMessageListener() override;

private:
    void initView(const LeagueAlliance& foe);
};
