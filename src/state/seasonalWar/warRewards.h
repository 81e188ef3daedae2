#pragma once
#include "state/seasonalWar/standings.h"

/// What the reward lists promise, to each player who has earned points.
void payBattle(Realm& realm, const SeasonalBattleResult& result);
void paySeason(Realm& realm, const SeasonScores& scores);

/// What the player was paid and hasn't been shown yet.
const std::vector<ItemStack>& untoldPrizes(const Realm& realm);
void prizesTold(Realm& realm);
