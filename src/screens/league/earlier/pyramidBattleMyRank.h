#pragma once
#include "screens/league/earlier/seasonRanking.h"

/// The earlier league's alliances of the player's own kingdom.
class pyramidBattleMyRank : public seasonRanking {
public:
    pyramidBattleMyRank();
    void onMessageListener() override;

private:
    void showOwn(const std::optional<LeagueAlliance>& own);
    void jump();
};
