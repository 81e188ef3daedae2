#pragma once
#include "app/game/commonView/touchBaseView.h"
#include "app/records/league.h"

/// Whom the player's alliance fights in this round of the earlier league.
class pyramidBattleOppoInfo : public touchBaseView {
public:
    pyramidBattleOppoInfo();
    void onMessageListener() override;

private:
    void initView(const LeagueAlliance& foe);
};
