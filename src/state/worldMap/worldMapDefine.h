#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "base/constants/mapDef.h"

struct March;

/// Where the player is (mapMode.h), what that forbids, and what is known of maps by their ids.
namespace worldMapDefine {
inline int64_t currentMapKindomID = 0;         // the kingdom that the map shows; 0 before it was first shown
inline int kingdomStatus = gKingStatus::none;  // what the player is to his kingdom
inline bool isInDJChatView = false;            // he is in the live room
inline bool kingdomStatusManager = false;      // he came to the map from the king's own screens

// --- Where he is

int64_t ownMapId();        // on which his city stands
bool isInWar();            // on any battlefield
bool isInKingdomBattle();  // in an enemy kingdom
bool inInCrossWar();       // either
bool isInPyramid();
bool isInLegendLord();
bool isInRemains();
bool isInRadiance();
bool isInAtlantis();
bool isInNebula();
bool isInNewTrial();
bool isInTeamStatus();
inline bool isInTeamChannel() { return isInTeamStatus() || isInNewTrial(); }  // his team has a chat of its own
/// Nobody will fight there any more, in so many seconds from now: what he does for a fight has to be done by then.
bool isFoughtOut(double seconds = 0);
/// The question before gold is spent on the wounded: in a battle he also reads how soon they are healed for nothing.
std::string withFreeHealing(std::string question);
/// The shown map is a battlefield on which he has no city.
bool isWatching();
bool checkCurrentKingdomIsMyKingdom();

// --- What it forbids. Not quiet, they tell the player themselves.

bool isInWarForbid(bool quiet = false, bool = false);  // an alliance's actions and screens
bool isInTeamWarForbid(bool quiet = false);
bool isInWarForbidSoldier(bool quiet = false);  // training, promoting, dismissing
bool isInWarForbidSpeed(const March& march, bool quiet = false);
void showWarTips();

// --- Kingdoms

inline constexpr int64_t LEGENDLORD_KINGDOM_ID = 9999, KINGSTAR_KINGDOM_ID = 9998;
int getKingdomMapClassByKingdomId(std::optional<int64_t> kid = {});  // by default of the shown one
inline bool isWarKingdomID(int64_t mapId) { return kingdomClassOf(mapId) != gKingdomClassType::normal; }
inline bool isPyramidKingdomID(int64_t kid) { return kingdomClassOf(kid) == gKingdomClassType::pyramid; }
inline bool isKingStarMapId(int64_t mapId) { return mapId == KINGSTAR_KINGDOM_ID; }
int getMaxCoordinateByKid(int64_t kid);
/// The name of a kingdom or a battlefield.
std::string getMapName(int64_t mapId);
/// The name of the player's own; `full`: with its number.
std::string getKingdomName(bool full = false);

// --- Objects

struct AllianceBuildInfo {
    int size, radioation;
};
std::optional<AllianceBuildInfo> getAllianceBuildInfo(int kind);
/// A text's key, and the frames for a row and for a large picture.
struct BossShow {
    std::string name, icon, image;
};
BossShow getWorldBossShow(int bossType);
/// The sheets with the bosses' pictures.
inline std::vector<std::string> getBossImage() { return {"worldMap/worldMapBoss"}; }
std::string getWorldBossName(int bossType);   // a text's key; empty for an unknown boss
std::string getPyramidWarCampName(int camp);  // gAllianceWarCampType
std::string getPyramidbuildingName(int subMapType, int64_t objId = 0);
std::string getPyramidbuildingImage(int subMapType);

/// Why a march goes out.
inline constexpr int worldMapTipButtonType_gongji = 1,  // attacks a lord, a monster, a building or whoever holds a field
    worldMapTipButtonType_jijie = 2,                    // opens a rally
    worldMapTipButtonType_xuanZhan = 3,                 // joins one
    worldMapTipButtonType_shibingYuabzhu = 4,           // reinforces a lord
    worldMapTipButtonType_xiefang = 5,                  // guards a building or reinforces a place
    worldMapTipButtonType_bangzhuyayun = 6,             // helps an escort
    worldMapTipButtonType_jianzao = 7,                  // builds
    worldMapTipButtonType_caiji = 8,                    // gathers
    worldMapTipButtonType_ziyuanYuanzhu = 9,            // brings resources
    worldMapTipButtonType_tansuo = 10,                  // explores ruins
    worldMapTipButtonType_wajue = 11,                   // digs
    worldMapTipButtonType_zhanling = 12,                // occupies a place
    worldMapTipButtonType_zhencha = 13;                 // looks at a city
}  // namespace worldMapDefine
