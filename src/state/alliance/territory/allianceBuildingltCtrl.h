#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/constants/allianceTerritoryDef.h"
#include "engine/store/columns.h"
#include "engine/store/table.h"

/// What the tables say of the alliances' buildings, and which ranks of the player's alliance may build them. A kind is a gAllianceBuilding.
namespace allianceBuildingltCtrl {
using Amounts = std::vector<std::pair<int64_t, int64_t>>;  // id, count

/// A line of allianceBuildings.csv. Its size and reach stand in mapObjects.csv.
struct Kind {
    int64_t id = 0;
    int64_t points = 1;  // of work until it stands
    int64_t durability = 1;
    int64_t crew = 0, guards = 0;  // soldiers that it has room for, while it is built and after
    int64_t score = 0;             // that it adds to the territory's
    int64_t costBonus = 0;         // a flag's price: getBuildingCostConfig
    Amounts costRes, effects;
    COLUMNS(id, points, durability, crew, guards, score, costBonus, costRes, effects)
};
const std::vector<Kind>& kinds();  // in the order in which they are listed
const Kind* findKind(int64_t kind);
bool isMainBuilding(int64_t kind);  // all but flags

/// A line of allianceResources.csv: a resource building that members build together and gather from while it lasts.
struct Resource {
    int64_t id = 0;
    int64_t points = 1, costBonus = 0;
    int marches = 1;     // places for builders
    int64_t crew = 0;    // soldiers; 0: no limit
    int64_t lasts = 0;   // hours
    Amounts conditions;  // gAllianceBuildCondition: what it must reach
    int castle = 0;      // level that a gatherer needs
    COLUMNS(id, points, costBonus, marches, crew, lasts, conditions, castle)
};
const std::vector<Resource>& resources();
const Resource* findResource(int64_t bid);

/// A line of allianceWarehouse.csv: a resource that the alliance's warehouse holds.
struct Mine {
    int64_t id = 0;  // of the mine; of gold, which no mine yields, its own
    int64_t resource = 0;
    int64_t outputNum = 0;         // an hour
    int64_t limit = 0, least = 0;  // of the stock; from where it may be granted
    COLUMNS(id, resource, outputNum, limit, least)
};
inline constexpr int64_t firstMineId = 6001;  // food; then in the order of the resources
const std::vector<Mine>& stocks();
const Mine* getMineCfg(int64_t mineId);

struct Cost {
    Amounts costRes;
    int64_t costBonus = 0;
};
/// What the n-th building of a kind costs; only flags have more than one. Nothing beyond the last.
std::optional<Cost> getBuildingCostConfig(int64_t kind, int64_t n = 1);
int getFlagLimit();  // that have a price

int permissionToBuild(int64_t bid);  // gAPermission; the same demolishes it
bool canRankMemberCreate(int64_t kind, int rank);
int getRankMemberCreate(int64_t kind);  // the lowest that may
bool canRankMemberDestory(int64_t kind, int rank);
}  // namespace allianceBuildingltCtrl
