#pragma once
#include "state/realm/realm.h"

// The way to the battlefield of the seasonal war and back.

ErrCode checkBattleEntry(const Realm& realm, Uid lord);
ErrCode enterSeasonalBattle(Realm& realm, Uid lord);
/// Whoever leaves can't come back for half an hour.
ErrCode quitSeasonalBattle(Realm& realm, Uid lord);
