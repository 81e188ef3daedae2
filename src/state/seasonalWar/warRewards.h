#pragma once
#include "state/seasonalWar/standings.h"

/// What the reward lists promise, to each player who has earned points.
void payBattle(Realm& realm, const SeasonalBattleResult& result);
void paySeason(Realm& realm, const SeasonScores& scores);
