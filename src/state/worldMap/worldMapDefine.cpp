#include "state/worldMap/worldMapDefine.h"

#include "base/records/scenes.h"
#include "base/records/worldmap.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/kingdom/cities.h"
#include "state/player/gametop.h"
#include "state/worldMap/kingdomCtrl.h"
#include "state/worldMap/mapMode.h"
#include "state/worldMap/mapTables.h"
#include "state/worldMap/terrain.h"

using namespace gPlayerBattleGround;

namespace worldMapDefine {
namespace {
const Realm& realm() { return Realm::running(); }
int ground() { return realm().player<MapMode>().ground; }

bool forbids(bool forbidden, bool quiet) {
    if (forbidden && !quiet) showWarTips();
    return forbidden;
}
}  // namespace

int64_t ownMapId() { return cityPlaceOf(realm(), realm().uid()).mapId; }
bool isInWar() { return inInCrossWar() && !isInKingdomBattle(); }
bool isInKingdomBattle() { return ground() == CONQUEST_WAR_ENEMY_KINGDOM; }
bool inInCrossWar() { return !isAtHome(realm(), realm().uid()); }
bool isInPyramid() { return ground() == PYRAMID; }
bool isInLegendLord() { return ground() == LEGEND_LORD || ground() == LEGEND_LORD_GROUND || ground() == LEGEND_HEGEMON_GROUND; }
bool isInRemains() { return ground() == RUINS; }
bool isInRadiance() { return ground() == RADIANCE; }
bool isInAtlantis() { return ground() == ATLANTIS; }
bool isInNebula() { return ground() == NEBULA; }
bool isInNewTrial() { return ground() == DEVIL_VALLEY; }
bool isInTeamStatus() { return realm().player<MapMode>().inTeam; }
bool isFoughtOut(double seconds) {
    const int64_t ends = endOfFightingOn(realm(), ownMapId());
    return ends && double(realm().now()) + seconds >= double(ends);
}
std::string withFreeHealing(std::string question) {
    const int64_t ends = endOfFightingOn(realm(), ownMapId());
    if (!ends) return question;
    const int64_t left = std::max<int64_t>(0, ends - realm().now());
    return std::move(question) + "\n" + i18n("hospital_text_warSoonOver", {{"time", durationInWords(left)}});
}
bool isWatching() { return isWarKingdomID(currentMapKindomID) && currentMapKindomID != ownMapId(); }
bool checkCurrentKingdomIsMyKingdom() { return !currentMapKindomID || currentMapKindomID == gametop::getKingdomID(); }

bool isInWarForbid(bool quiet, bool) { return forbids(isInWar(), quiet); }
bool isInTeamWarForbid(bool quiet) { return forbids(isInTeamStatus(), quiet); }
/// The two wars that last for days let him train.
bool isInWarForbidSoldier(bool quiet) { return forbids(isInWar() && !isInLegendLord() && !isInRadiance(), quiet); }
bool isInWarForbidSpeed(const March& march, bool quiet) { return forbids(isInWar() && !march.canSpeedUp, quiet); }
void showWarTips() { VeskDSendMessage(MESSAGE_MAINSCEN_MESSAGEINFO{i18n("map_text_notInWar")}); }

int getKingdomMapClassByKingdomId(std::optional<int64_t> kid) {
    return kingdomClassOf(kid.value_or(currentMapKindomID ? currentMapKindomID : ownMapId()));
}
int getMaxCoordinateByKid(int64_t kid) { return MapTerrain(kid).tiles().last.x; }

std::string getMapName(int64_t mapId) {
    if (isWarKingdomID(mapId)) return i18n("map_name_war" + std::to_string(kingdomClassOf(mapId)));
    const auto kingdom = VeskDGetCtrl<kingdomCtrl>().isFoundKingdomID(mapId);
    return kingdom ? kingdom->kname : i18n("map_name_kingdom", {{"id", std::to_string(mapId)}});
}
std::string getKingdomName(bool full) {
    const int64_t kid = gametop::getKingdomID();
    return full ? i18n("map_name_numbered", {{"id", std::to_string(kid)}, {"name", getMapName(kid)}}) : getMapName(kid);
}

std::optional<AllianceBuildInfo> getAllianceBuildInfo(int kind) {
    const MapObjectKind* found = findMapObjectKind(gMapObjTypeDef::mapObjTypeAllianceBuild, kind);
    return found ? std::optional(AllianceBuildInfo{found->size, found->radioation}) : std::nullopt;
}

/// Bosses of the seasonal war have a type of their own.
static const MapObjectKind* kindOfBoss(int bossType) {
    const bool isSeasonal = bossType == gBossType::atlantisWarWlyn || bossType == gBossType::atlantisWarSd;
    return findMapObjectKind(isSeasonal ? gMapObjTypeDef::mapTypeAtlantisWarBoss : gMapObjTypeDef::mapObjTypeBoss, bossType);
}
BossShow getWorldBossShow(int bossType) {
    const MapObjectKind* kind = kindOfBoss(bossType);
    return kind ? BossShow{kind->name, kind->frame, kind->frame} : BossShow{};
}
std::string getWorldBossName(int bossType) {
    if (const MapObjectKind* kind = kindOfBoss(bossType)) return kind->name;
    const std::string key = "map_name_boss" + std::to_string(bossType);
    return hasText(key) ? key : std::string();
}
std::string getPyramidWarCampName(int camp) { return i18n(camp == gAllianceWarCampType::red ? "map_name_campRed" : "map_name_campBlue"); }
std::string getPyramidbuildingName(int subMapType, int64_t objId) {
    return mapObjUtil::getBuildName(gMapObjTypeDef::mapObjTypeBattlefieldSite, subMapType, objId);
}
std::string getPyramidbuildingImage(int subMapType) {
    const MapObjectKind* kind = findMapObjectKind(gMapObjTypeDef::mapObjTypeBattlefieldSite, subMapType);
    return kind ? kind->frame : std::string();
}
}  // namespace worldMapDefine
