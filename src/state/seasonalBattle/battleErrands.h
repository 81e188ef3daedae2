#pragma once
#include "state/seasonalBattle/seasonalBattle.h"
#include "state/worldMap/mapObject.h"

struct AtlantisBuild;
namespace battle {
struct Outcome;
}

// What marches bring about on the battlefield.

/// For troops that stand there, or have taken it.
void earnAtPlace(Realm& realm, Uid lord, const MapObject& place, int64_t points);
/// What those who fell to him in a fight there add to his points; elsewhere nothing.
int64_t pointsOfFight(const Realm& realm, Uid lord, const battle::Outcome& outcome);
int64_t lifeOfSeasonalBoss(int bossType);
/// He has hurt the boss that his camp fights, and earns points for it.
void hitBoss(Realm& realm, Uid lord, int bossType, int64_t damage);
/// The same without points, by the camps that hurt it at one time. When it has no life left, the next one takes its place; the kill goes
/// to the one of them that has killed least often for what it did.
void woundBoss(Realm& realm, const AtlantisBuild& build, const std::map<int, int64_t>& damage);
