#pragma once
#include <optional>
#include <vector>

#include "base/records/city.h"

/// The rules of building. They keep nothing: every answer is for the player's city as it is now, on the screens and at the realm alike.
namespace buildLogic {
struct Check {
    bool ok = false;                         // it could begin now
    std::optional<Requirement> requirement;  // none when there is nothing to show: no such building, or its top is reached
};
Check isCanBuild(int64_t bid);
Check isCanUpgrade(int64_t bid, int64_t iid);
Check isCanUpgradeStar(int64_t bid, int64_t iid);
/// The next level of a building's mastery.
Check isCanMasteryUpgrade(int64_t bid, int lv);
ErrCode checkMasteryCond(int mode, const Requirement& requirement);
int64_t getMasteryUpgradeTime(int64_t seconds);  // after the player's bonuses
/// Err_None when it may be demolished, and how long that takes.
struct DemolishCheck {
    ErrCode err = 0;
    Requirement requirement;
};
DemolishCheck isCanDemolish(int64_t bid, int64_t iid);

/// The last check before a request, with its OPERATE_MODE. The realm asks it again.
ErrCode build(int64_t index, int mode, const Requirement& requirement, int64_t bid);
ErrCode upgrade(int64_t index, int mode, const Requirement& requirement, int64_t bid);
ErrCode upgradeStar(int64_t index, int mode, const Requirement& requirement, int64_t bid);
ErrCode checkUpgradeStarCond(int mode, const Requirement& requirement);

bool checkDemolishQueue(int64_t bid);          // one of that kind is being demolished
bool isShowUpgrade(int64_t bid, int64_t iid);  // the mark over the building
bool isBuildingUnlock(int64_t bid, int64_t iid);
bool buildLvIsFull(int64_t bid, int64_t iid);
bool isBuildingStarUnlock(int64_t bid, int64_t iid);
bool buildStarLvIsFull(int64_t bid, int64_t iid);

/// Levels above 30: ten make a war level.
struct WarLevel {
    bool isWar = false;
    int level = 0;
    double progress = 0;
};  // progress in steps of 0.1
WarLevel isBuildWarLv(int level);
WarLevel isBuildIDWarLv(int64_t bid, int level);  // of a building without war levels never one
int transformBuildLvToWarLv(int level);           // 0 for a plain level
std::string getBuildLvStr(int level);             // any level in words: "Level 12", "War level 6 (90%)"

/// Seconds at or below which work is finished free.
int64_t getFreeSpeedUpTime(std::optional<int> level = {});
int64_t getFreeStrongTime();

/// The construction queue that could take work now, and how long it is there; the first builder always is.
struct IdleBuilder {
    int64_t queueType = 0;
    int64_t remaining = 0;
};
std::optional<IdleBuilder> getIdleBuildQueue();
/// What builders could begin, however much it costs: upgrades, and with level 0 what is missing on free sites.
std::vector<BuildCell> worksWaiting();
/// The type of the construction queue that works on the building.
std::optional<int64_t> getQueueType(int64_t bid, int64_t iid);

struct Buildable {
    int64_t bid = 0;
    bool iscanbuild = false;
};
std::vector<Buildable> getCanBuildList(int buildType);  // BUILD_TYPE of the site; those that can be built come first
/// A site of the city on which nothing stands and where that building may stand.
std::optional<int64_t> freeSite(int64_t bid);

// --- Produce, and what else buildings give

bool getOutBuildIsResBuild(int64_t bid);             // it produces a resource
std::optional<int64_t> getBuildID(ItemId resource);  // what produces it
int64_t getOutputEffect(int64_t bid);                // the gBuffEffect that raises it, 0 for none
struct Total {
    int64_t total = 0;
};
Total getResOututMaxCount(int64_t bid, int lv, int64_t iid);
Output getResOutputHour(int64_t bid, int lv, int64_t iid);
Output getResOutputHour(int64_t bid, int lv, int64_t iid, const Output& shares);  // with the percentages at hand
Output getResOutputHourAddPercent(int64_t bid);                                   // the shares, without a base
int64_t getLongHarvestTime();              // s until the fields are full, 0 when they are or there is none
double getUpgradeStarCostReducePercent();  // share

struct Marches {
    int total = 0, tech_add = 0, vip_add = 0;
};
Marches getExpQueueCount();
struct MarchTroops {
    int64_t total = 0, unchangesize = 0;
};  // with and without what only runs for a while
MarchTroops getExpArmyCount();
inline MarchTroops getArenaExpArmyCount() { return getExpArmyCount(); }
Total getEmbassyReinforcements();
Total getHallofwarCapacity();
struct Share {
    double total = 0;
};
Share getMarketRate();  // that the market keeps
Total getMarketWeight();
int64_t getArmorMaxForgNum();
struct Offset {
    float x = 0, y = 0;
};
Offset getBuildStarJumpOffset(int64_t index);  // of the camera
bool checkKingdomLevel(int lv);
}  // namespace buildLogic
