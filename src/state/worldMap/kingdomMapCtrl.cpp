#include "state/worldMap/kingdomMapCtrl.h"

#include "base/constants/errDef.h"
#include "base/records/trade.h"
#include "base/records/worldmap.h"
#include "state/alliance/rules/standing.h"
#include "state/alliance/territory/placing.h"
#include "state/items/possessions.h"
#include "state/kingdom/alliances.h"
#include "state/kingdom/cities.h"
#include "state/kingdom/lords.h"
#include "state/wardrobe/dresses.h"
#include "state/worldMap/allianceLand.h"
#include "state/worldMap/cityLook.h"
#include "state/worldMap/cityMoves.h"
#include "state/worldMap/hunting.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapObjects.h"
#include "state/worldMap/marches/errand.h"
#include "state/worldMap/marches/limits.h"
#include "state/worldMap/terrain.h"
#include "state/worldMap/worldMapDefine.h"

using namespace gErrDef;

namespace {
int64_t flagOf(const Realm& realm, int64_t aid) {
    const AllianceRecord* alliance = findAlliance(realm, aid);
    return alliance ? alliance->flag : 0;
}

/// A place that nobody has touched is held by nobody.
Occupant occupantOf(const Realm& realm, const std::optional<MapObject>& place) {
    if (!place || !place->holder) return {.camp = place ? place->camp : 0};
    const PlayerCard card = cardOf(realm, place->holder);
    return {.uid = card.uid,
            .name = card.nickName,
            .abbr = card.allianceAbbr,
            .fromKid = card.kid,
            .iconID = card.iconID,
            .avatar = card.avatar,
            .flag = flagOf(realm, card.aid.value_or(0)),
            .kingdomName = worldMapDefine::getMapName(card.kid),
            .camp = place->camp,
            .maxNum = roomInPlace(realm, *place)};
}
void answerOccupant(Realm& realm, const std::optional<MapObject>& place, int64_t siteClassID) {
    realm.post(MESSAGE_SERVER_KINGDOMWAR_KINGDOMWAR_PLACEINFOBACK{occupantOf(realm, place), siteClassID});
}

/// A lord is on the side that he entered the war for.
int campOf(const Realm& realm, const MapObject& object) {
    return object.camp || !object.holder ? object.camp : realm.read<MapMode>(object.holder).camp;
}
/// His allies whose cities stand there; in a war that he fights in a team, its members.
std::vector<Uid> comradesOnMap(const Realm& realm, Uid lord, int64_t mapId) {
    const TileArea map = MapTerrain(mapId).tiles();
    const MapMode& own = realm.read<MapMode>(lord);
    std::vector<Uid> comrades = own.inTeam ? lordsIn(realm, mapId, map.first, map.last) : membersOf(realm, allianceIdOf(realm, lord));
    std::erase_if(comrades, [&](Uid other) {
        return own.inTeam ? realm.read<MapMode>(other).camp != own.camp : cityPlaceOf(realm, other).mapId != mapId;
    });
    return comrades;
}
}  // namespace

std::vector<MapObject> kingdomMapCtrl::getObjects(int64_t mapId, TileArea area) const { return objectsIn(realm(), mapId, area); }
std::optional<MapObject> kingdomMapCtrl::getObjectAt(int64_t mapId, Tile tile) const { return objectAt(realm(), mapId, tile); }
std::optional<MapObject> kingdomMapCtrl::getObject(int64_t id) const { return findObject(realm(), id); }
MapObject kingdomMapCtrl::getOwnCity() const { return cityObjectOf(realm(), realm().uid()); }

std::optional<MapObject> kingdomMapCtrl::getClosestObject(const ObjectTest& fits) const {
    const CityPlace city = cityPlaceOf(realm(), realm().uid());
    return nearestObject(realm(), city.mapId, city.tile, fits);
}

std::optional<MapObject> kingdomMapCtrl::getAllyToReinforce() const {
    const MapObject own = getOwnCity();
    const auto away = [&](const MapObject& city) { return distanceBetween(own.getTilePoint(), city.getTilePoint()); };
    std::optional<MapObject> nearest;
    for (const Uid ally : comradesOnMap(realm(), own.holder, own.mapId)) {
        const MapObject city = cityObjectOf(realm(), ally);
        if (ally == own.holder || hasArmyHelpQueue2Object(city.id)) continue;
        if (!nearest || away(city) < away(*nearest)) nearest = city;
    }
    return nearest;
}

CityData kingdomMapCtrl::getCityData(Uid lord) const {
    const PlayerCard card = cardOf(realm(), lord);
    return {.playerID = lord,
            .nickName = card.nickName,
            .leagueAbbrName = card.allianceAbbr,
            .leagueID = card.aid.value_or(0),
            .leagueFlag = flagOf(realm(), card.aid.value_or(0)),
            .cityLevel = card.cityLevel,
            .starLv = card.starLv,
            .isSafe = isSafe(realm(), lord),
            .official = card.official,
            .castleSkin = dressOf(realm(), lord, gDressType::CASTLE),
            .nameBox = dressOf(realm(), lord, gDressType::CASTLE_NAMEPLATE),
            .look = read<CityLook>(lord)};
}

int kingdomMapCtrl::getKingdomClass() const { return kingdomClassOf(worldMapDefine::ownMapId()); }

AllianceLand kingdomMapCtrl::getLand(int64_t mapId, TileArea area) const { return {realm(), mapId, area}; }
bool kingdomMapCtrl::canBuildOn(const MapObject& building, Tile tile) const { return mayBuildOn(realm(), building, tile); }
bool kingdomMapCtrl::canBuild(const MapObject& building) const { return mayBuild(realm(), building); }

int kingdomMapCtrl::getRelationTo(int64_t aid) const {
    const AllianceRecord* own = findAlliance(realm(), getOwnAid());
    if (own && own->aid == aid) return gMapAllianceRelationType::SELF;
    return own && own->relations.contains(aid) ? own->relations.at(aid) : gMapAllianceRelationType::NORMAL;
}

std::optional<int> kingdomMapCtrl::getTerritoryColorId(int64_t aid) const { return read<AllianceStanding>(aid).territoryColor; }

kingdomMapCtrl::Side kingdomMapCtrl::getSideOf(const MapObject& object) const {
    if (object.holder == realm().uid()) return Side::Own;
    if (const int own = player<MapMode>().camp, camp = campOf(realm(), object); own && camp)
        return camp == own ? Side::Allied : Side::Hostile;
    const int64_t aid = object.aid || !object.holder ? object.aid : allianceIdOf(realm(), object.holder);
    if (!aid && !object.holder && !object.camp) return Side::Nobody;
    const int relation = getRelationTo(aid);
    return relation == gMapAllianceRelationType::SELF    ? Side::Allied
           : relation == gMapAllianceRelationType::ENEMY ? Side::Hostile
                                                         : Side::Other;
}

std::string kingdomMapCtrl::getAllianceAbbr(int64_t aid) const {
    const AllianceRecord* alliance = findAlliance(realm(), aid);
    return alliance ? alliance->abbr : std::string();
}
int64_t kingdomMapCtrl::getOwnAid() const { return allianceIdOf(realm(), realm().uid()); }

bool kingdomMapCtrl::reqIsSafe() const { return isShielded(realm(), realm().uid()); }
int kingdomMapCtrl::getMaxCanKillLevel() const { return maxMonsterLevelOf(realm(), realm().uid()); }
int kingdomMapCtrl::getEasyPreyLevel() const { return easyPreyLevelOf(realm(), realm().uid()); }
bool kingdomMapCtrl::canGetBossAttackRewards(int bossType) const {
    return hasBossReward(realm(), realm().uid(), bossType, BossReward::Attack);
}
bool kingdomMapCtrl::canGetBossKillRewards(int bossType) const { return hasBossReward(realm(), realm().uid(), bossType, BossReward::Kill); }

void kingdomMapCtrl::reqGetCastleMapInfo(Uid lord) {
    request("reqGetCastleMapInfo", {lord}, [=](Realm& realm) {
        if (!isLord(realm, lord)) return Err_UID_NOT_LEGAL;
        const MapObject city = cityObjectOf(realm, lord);
        realm.post(MESSAGE_MARKET_GETUSERINFO{
            CastleInfo{.nickName = cardOf(realm, lord).nickName, .x = city.x, .y = city.y, .id = city.id, .level = city.level}});
        return Err_None;
    });
}

void kingdomMapCtrl::reqPlaceOwnerInfo(int64_t mapId, int64_t siteClassID) {
    request("reqPlaceOwnerInfo", {mapId, siteClassID}, [=](Realm& realm) {
        std::optional<MapObject> place;
        for (const MapObject& object : savedObjectsIn(realm, mapId, MapTerrain(mapId).tiles()))
            if (object.classId == siteClassID && object.type != gMapObjTypeDef::mapObjTypeAllianceBuild) place = object;
        answerOccupant(realm, place, siteClassID);
        return Err_None;
    });
}

void kingdomMapCtrl::getPlaceOwnerInfo(int x, int y) {
    const int64_t mapId = worldMapDefine::currentMapKindomID ? worldMapDefine::currentMapKindomID : worldMapDefine::ownMapId();
    request("getPlaceOwnerInfo", {x, y}, [=](Realm& realm) {
        const auto place = objectAt(realm, mapId, {x, y});
        answerOccupant(realm, place, place ? place->classId : 0);
        return Err_None;
    });
}

void kingdomMapCtrl::reqAllianceMember(ClientData clientData) {
    request("reqAllianceMember", {}, [=](Realm& realm) {
        const int64_t mapId = cityPlaceOf(realm, realm.uid()).mapId;
        std::map<Uid, Tile> tiles;
        for (const Uid member : comradesOnMap(realm, realm.uid(), mapId))
            tiles[member] = mapSyncUtilClient::clientTOServerPos(tileOf(realm, member));
        realm.post(MESSAGE_SERVER_WORLD_RESOURCE_MAP_MEMBERS{clientData, std::move(tiles)});
        return Err_None;
    });
}

bool kingdomMapCtrl::mayMoveCity() const { return !warMapOf(realm(), realm().uid()); }
std::optional<Tile> kingdomMapCtrl::getCitySiteNear(Tile tapped) const { return citySiteNear(realm(), realm().uid(), tapped); }

void kingdomMapCtrl::reqMoveCity(Tile tile, bool buys) {
    request("reqMoveCity", {tile.x, tile.y}, [=](Realm& realm) { return moveCityTo(realm, realm.uid(), tile, buys); });
}

void kingdomMapCtrl::reqPlaceAllianceResource(int64_t bid, int64_t iid, Tile tile) {
    request("reqPlaceAllianceResource", {bid, iid, tile.x, tile.y},
            [=](Realm& realm) { return buildResource(realm, realm.uid(), bid, tile); });
}
