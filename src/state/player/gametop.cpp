#include "state/player/gametop.h"

#include "state/worldMap/worldMapDefine.h"

int64_t gametop::getMapID() { return worldMapDefine::isWatching() ? worldMapDefine::currentMapKindomID : worldMapDefine::ownMapId(); }
