#pragma once
#include "state/worldMap/marches/errand.h"

// Between the sources of this folder: how a march begins, and goes from stage to stage.

/// Saves it, all paid, and lets it muster or set out. Gives its id.
int64_t launchMarch(Realm& realm, MarchRecord march);
/// Its stage ends at another time.
void moveStageEnd(Realm& realm, MarchRecord& march, int64_t ends);
/// What is left of its way takes so long.
void hastenMarch(Realm& realm, MarchRecord& march, int64_t seconds);
void announceMarch(Realm& realm, const MarchRecord& march, MarchListener::Change change = MarchListener::Change::Changed);
