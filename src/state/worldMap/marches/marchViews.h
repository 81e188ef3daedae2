#pragma once
#include "base/records/worldmap.h"
#include "state/worldMap/marches/marches.h"

/// What stands at its goal now; of what has gone since it set out, as it was then.
MapObject goalOf(const Realm& realm, const MarchRecord& march);
/// A march as lists and detail screens read it. Its tiles count from 0.
March marchViewOf(const Realm& realm, const MarchRecord& march);
std::vector<March> marchViewsOf(const Realm& realm, const Marches& marches);
MapEnd mapEndOf(const Realm& realm, const MapObject& object);
/// What its lines are drawn and listed as: a gMapMoveLineServerType.
int queueTypeOf(const MarchRecord& march);
/// Whether that gMapObjTypeDef is of the bosses against which alliances rally. Their sub type is a gBossType.
bool isBeast(int type);
