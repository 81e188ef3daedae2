#pragma once
#include "state/seasonalBattle/seasonalBattle.h"

// What the battle's stages do on its map.

struct AtlantisBuild;

/// Buildings of the table stand there; a second time they do already.
void furnishSeasonalMap(Realm& realm);
/// Bosses of a kind rise, or sink again.
void raiseBosses(Realm& realm, int bossType);
void sinkBosses(Realm& realm, int bossType);
/// That lord has taken a building of that class, which its log tells.
void noteTaking(Realm& realm, int64_t siteClassID, Uid lord);
/// Everything that a minute brings: places pay who holds them, batteries fire, lords come and go, and what fights unseen wounds bosses and
/// takes places that nobody guards.
void countBattleMinute(Realm& realm);
/// The command posts go to the camps that earned most there.
void awardPosts(Realm& realm);
