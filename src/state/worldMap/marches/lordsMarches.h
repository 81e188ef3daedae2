#pragma once
#include "state/worldMap/marches/marches.h"

/// Fills the order with his best troops and heroes, up to that share of what one march takes, and sends it.
ErrCode sendBestTroops(Realm& realm, Uid lord, MarchOrder order, double share = 1, int64_t* started = nullptr);
/// He attacks what stands there if his best troops would win, or else calls a rally if they would with as many again. False: he leaves it.
bool attackToWin(Realm& realm, Uid lord, const MapObject& goal, int purpose);
/// So many simulated allies join the rally, the nearest first, as far as they can be there before it leaves. Gives how many did.
/// In rallies that the player doesn't lead a place stays free for him.
int callAlliesTo(Realm& realm, const MarchRecord& rally, int count, bool alsoLate = false);
/// The nearest of his allies who would win attacks that lord's city. Gives who it is, 0 where nobody would.
Uid sendAllyAgainst(Realm& realm, Uid lord, Uid enemy);
