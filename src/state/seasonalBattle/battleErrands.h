#pragma once
#include "state/seasonalBattle/seasonalBattle.h"
#include "state/worldmap/mapObject.h"

// What marches bring about on the battlefield.

/// For troops that stand there, or have taken it.
void earnAtPlace(Realm& realm, Uid lord, const MapObject& place, int64_t points);
int64_t lifeOfSeasonalBoss(int bossType);
/// He has hurt the boss that his camp fights, and earns points for it.
void hitBoss(Realm& realm, Uid lord, int bossType, int64_t damage);
/// The same without points: it dies when it has no life left, and returns after a while.
void woundBoss(Realm& realm, int camp, int bossType, int64_t damage);
