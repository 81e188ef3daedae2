#include "base/constants/worldMapDef.h"

#include <map>

#include "base/constants/mapDef.h"

const MapCfg& gMapCfg(int kingdomClass) {
    using namespace gKingdomClassType;
    static const std::map<int, MapCfg> maps{
        {normal, {{1, 1, 1201, 1201}, {10, 15, 25, 80, 300, 400}}},
        {pyramid, {{1, 1, 150, 150}, {10}}},
        {legendLord, {{1, 1, 300, 300}, {10}}},
        {ruins, {{1, 1, 70, 70}, {10}}},
        {devilValley, {{1, 1, 20, 20}, {10}}},
        {radiance, {{1, 1, 1201, 1201}, {10}}},
        {atlantis, {{1, 1, 400, 400}, {10, 15, 25, 200}}},
        {nebula, {{1, 1, 300, 300}, {10, 15, 25, 100}}},
    };
    const auto found = maps.find(kingdomClass);
    return found == maps.end() ? maps.at(normal) : found->second;
}

std::span<const KingdomWarPlace> gPlaceSetting() {
    using namespace gMapObjTypeDef;
    static constexpr KingdomWarPlace places[] = {
        {1, 599, 599, "castle", mapObjTypeCastale},
        {11, 595, 595, "battery", mapObjTypeBattery},
        {12, 604, 595, "battery", mapObjTypeBattery},
        {13, 604, 604, "battery", mapObjTypeBattery},
        {14, 595, 604, "battery", mapObjTypeBattery},
        {21, 574, 625, "fortress", mapObjTypeFortress},
        {22, 574, 574, "fortress", mapObjTypeFortress},
        {23, 625, 574, "fortress", mapObjTypeFortress},
        {24, 625, 625, "fortress", mapObjTypeFortress},
    };
    return places;
}

static March movingMarch(int64_t id, int seconds, int queueType, int moveLineType, int matrixType) {
    March march;
    march.id = id;
    march.isMainQueue = true;
    march.status = gMapMoveLineStatusType::moveLineStatusTypeMoving;
    march.statusEndTime = seconds;
    march.queueType = queueType;
    march.moveLineType = moveLineType;
    march.matrixType = matrixType;
    march.moveTimeSpan = {{.distancePrecent = 1, .time = seconds}};
    march.from.objType = march.to.objType = gMapObjTypeDef::mapObjTypePlayer;
    return march;
}

/// Troops on their way home.
static March gGuideQueueDataTmp(int64_t id) {
    return movingMarch(id, gGuideQueueTime, gMapMoveLineServerType::moveLineTypeReturn, gMapMoveLineType::moveLineTypeReturn,
                       gMapMoveLineMatrixType::moveLineMatrixTypeTroop);
}

/// A cart with resources, between two players who are nobody.
static March gWLCQueueDataTmp(int64_t id) {
    March march = movingMarch(id, gWLCQueueTime, gMapMoveLineServerType::moveLineTypeResourceHelp,
                              gMapMoveLineType::moveLineTypeResourceHelp, gMapMoveLineMatrixType::moveLineMatrixTypeTrade);
    for (MapEnd* end : {&march.from, &march.to}) {
        end->uid = march.uid = 44;
        end->aid = march.toAid = 3;
        end->allianceAbb = "000";
        end->castleLv = 28;
        end->totalFc = 3721471;
        end->lv = 36;
    }
    march.to.objId = 43;
    march.from.name = "000", march.from.headid = 1401;
    march.to.name = "001", march.to.headid = 1403;
    return march;
}

std::vector<LocalMarch> gGuideLocalQueueSetting() {
    static constexpr struct { int plusX, plusY; ItemId army; } troops[] = {{-2, -2, 401}, {2, 0, 501}, {0, 2, 601}};
    std::vector<LocalMarch> marches;
    for (auto& [plusX, plusY, army] : troops) {
        March march = gGuideQueueDataTmp(int64_t(marches.size()) + 1);
        march.army = {{.id = army, .num = 10000}};
        marches.push_back({.march = march, .plusX = plusX, .plusY = plusY});
    }
    return marches;
}

std::vector<LocalMarch> gWLCLocalQueueSetting() {
    static constexpr struct { int plusX, plusY; } carts[] = {{-2, -2}, {3, 1}, {1, 3}, {-1, 1}, {1, -1}};
    std::vector<LocalMarch> marches;
    for (auto& [plusX, plusY] : carts) {
        marches.push_back({.march = gWLCQueueDataTmp(int64_t(marches.size()) + 1), .plusX = plusX, .plusY = plusY, .moveLineColor = gMapMoveLineColor::moveLineColorGreen,
                           .isNOClick = true, .isNotSelf = true, .hasJoin = true, .isWLCQueue = true});
    }
    return marches;
}
