#pragma once
#include "state/battle/battle.h"
#include "state/worldmap/marches/marches.h"

// What is known of the soldiers in a city before one has fought them.

/// The soldiers and traps at home, as scouts see them: their lord may hide or double them.
battle::Troops troopsSeenAt(const Realm& realm, Uid lord);
int64_t soldiersSeenAt(const Realm& realm, Uid lord);
/// How many soldiers await such a march at its goal, if they would beat it with all who are in its rally by now; else 0.
int64_t strongerFoes(const Realm& realm, Uid lord, const MarchOrder& order);
