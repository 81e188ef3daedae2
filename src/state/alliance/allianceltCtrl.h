#pragma once
#include <optional>
#include <vector>

#include "base/constants/allianceTerritoryDef.h"
#include "base/records/ids.h"

/// What the tables say of the alliance's sciences, of donations, prosperity and the goods of its store.
namespace allianceltCtrl {
// --- Sciences

struct ScienceRow {
    int64_t id = 0;
    int group = 1;
    int64_t effect = 0, step = 0;  // a gBuffEffect, and what each level adds to it
    int maxLevel = 0, maxStar = 0;
    int64_t points = 0;  // for the first star of the first level
    int64_t hours = 0;   // that its first research takes
};
const std::vector<ScienceRow>& sciences();  // by group
const ScienceRow* findScience(int64_t id);  // null: the client doesn't know it
int64_t scienceAttr(int64_t id, gAScienceInfo info);
/// What a donation costs and brings while the science has that level. The alliance's points equal the honour.
int64_t scienceLvInfo(int64_t id, int level, gAScienceLv key);
int64_t getDonateCost(int64_t id, int level, int tier, ItemId resource);
struct ScienceValue {
    int displayType = 1;  // 1: a fraction, shown as a percentage
    double value = 0;
};
ScienceValue getScienceValue(int64_t id, int level);
/// None when that level has no such star.
std::optional<int64_t> getSciStarLvUpNeedPoint(int64_t id, int level, int star);
int64_t researchSeconds(int64_t id, int level);  // from that level to the next
/// The total of all levels at which a group opens.
int64_t levelsToOpen(int group);

// --- Prosperity

struct ProsperityDonation {
    int64_t use = 0, honor = 0, popularity = 0;
};
/// For a gAScienceDonateType.
ProsperityDonation getProsperityDonateInfo(int tier);
int64_t getProsperityDonateCost(int64_t use, ItemId resource);
struct ProsperityLevel {
    int64_t from = 0;
    std::vector<std::pair<int64_t, int64_t>> member, alliance;  // effects that this level adds
};
const std::vector<ProsperityLevel>& prosperityLevels();

// --- The store

struct GoodRow {
    enum class Weeks { All, Odd, Even };
    ItemId item = 0;
    int64_t honor = 0, score = 0;  // prices of one
    int64_t mostADay = 0;          // for each member; 0: any number
    Weeks weeks = Weeks::All;      // in which it is sold
    /// When it leaves the store, if it is in it only for a while; none also when it isn't in it.
    std::optional<int64_t> endOfSale(int64_t now) const;
    bool isSold(int64_t now) const;
};
const std::vector<GoodRow>& goods();
const GoodRow* findGood(ItemId item);
int64_t getPrice(ItemId item, ItemId currency);  // in ALLIANCE_HONOR or ALLIANCE_SCORE
std::optional<int64_t> getMaxBuyCount(ItemId item);
/// What the alliance gets back for one: its price in honour, but never more than stocking it cost.
int64_t scoreForReturning(ItemId item);
}  // namespace allianceltCtrl
