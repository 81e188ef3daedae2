#pragma once
#include "state/realm/realm.h"

// What a lord may hunt, and what bosses still give him today.

/// One above the highest that he has killed. A simulated lord hunts what suits his castle.
int maxMonsterLevelOf(const Realm& realm, Uid lord);
/// The highest of these levels that one march of the soldiers in his city surely beats; 1 when they are too few for any.
int easyPreyLevelOf(const Realm& realm, Uid lord);
void noteMonsterKilled(Realm& realm, Uid lord, int level);

enum class BossReward { Attack, Kill };
bool hasBossReward(const Realm& realm, Uid lord, int bossType, BossReward reward);
/// Counts one against the day's limit; false when none was left.
bool takeBossReward(Realm& realm, Uid lord, int bossType, BossReward reward);
