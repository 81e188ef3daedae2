#include "state/worldMap/mapUtil.h"

#include "base/records/serverTime.h"
#include "state/worldMap/worldMapDefine.h"

int64_t kingdomMapUtil::getTargetAid(const MapEnd& target, int64_t fromAid, int64_t selfAid) {
    return target.aid || fromAid == selfAid ? target.aid : selfAid;
}

int64_t kingdomMapUtil::getArmyCount(const std::vector<TroopCount>& army) {
    int64_t soldiers = 0;
    for (const TroopCount& kind : army) soldiers += kind.num;
    return soldiers;
}

int64_t queueTimeUtil::getRemainTime(const March& march) { return march.statusEndTime - serverTime(); }

bool mapObjUtil::isAllowArmyEmpty(std::optional<int> objType) { return objType && *objType != gMapObjTypeDef::mapObjTypePlayer; }

std::optional<std::string> worldMapWarDef::getKingdomNameByKid(int64_t mapId) {
    return worldMapDefine::isWarKingdomID(mapId) ? std::optional(worldMapDefine::getMapName(mapId)) : std::nullopt;
}

bool worldMapWarDef::showWarViewActivityTag() { return !worldMapDefine::isInWar() || worldMapDefine::isInAtlantis(); }
