#pragma once
#include "state/league/legions.h"

// The battles as the player fights them: on a map of their own, for a camp.

int64_t leagueMapOf(int64_t one, int64_t other);  // where those two legions fight
bool isInLeagueBattle(const Realm& realm, Uid lord);
/// Of the battles that his legion had, the share to which he came.
double leagueJoinRate(const Realm& realm, Uid lord);
ErrCode enterLeagueBattle(Realm& realm, Uid lord);
ErrCode leaveLeagueBattle(Realm& realm, Uid lord);
void forgetLeagueResult(Realm& realm, Uid lord);
