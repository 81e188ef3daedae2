#pragma once
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "base/records/itemStack.h"
#include "engine/store/columns.h"

/// The seasonal war's tables, res/tables/atlantiswar_*.csv. Names and descriptions are keys of texts.
namespace atlantisActivityRead {

/// A title that is won in battle.
struct Title {
    int index = 0;  // gAtlantisTitleType
    std::string name, describe, icon;
    COLUMNS(index, name, describe, icon)
};
const std::vector<Title>& getTitleConfig();
const Title* titleOf(int titleType);

/// How a boost is called that a boss gives.
struct BattleBuff {
    int64_t effect = 0;  // gBuffEffect
    std::string name, describe, icon;
    int itemquality = 1;
    COLUMNS(effect, name, describe, icon, itemquality)
};
const BattleBuff* findBattleBuff(int64_t effect);  // null: another one

/// How a building of the battlefield brings points.
struct PointRule {
    bool isTitle = false, isBgVisit = false;
    std::string titleStr, paramStr;  // words, not keys
    std::optional<int64_t> value;
};
std::vector<PointRule> getBuildPointRule();
/// Points for each minute that a building of these classes is held, and once for taking it.
struct BuildPoints {
    int64_t siteClassID = 0, last = 0;  // from that class to this one
    std::string name;
    int64_t taking = 0, eachMinute = 0;
    COLUMNS(siteClassID, last, name, taking, eachMinute)
};
BuildPoints pointsOfBuilding(int64_t siteClassID);

/// A line of a reward list: a heading, the first kingdom's own row, or a reward.
struct RewardRow {
    int type = 0;                                                // gAtlantisRewardType
    bool isTitle = false, isKingdomNO1 = false, isKNO1 = false;  // the last: no line below it
    std::string titleStr, titleIcon;
    std::optional<std::pair<int, int>> rank;  // from, to
    std::vector<ItemStack> award;
    int titleOfReward = 0;  // whose it is, gAtlantisTitleType
    int highlight = 0;      // the place of an award to mark, from 1
    int singleH = 0;        // the row's height
    void read(const engine::Cells& cells);
};
std::vector<RewardRow> getRewardList(int rewardType);
int getScrollHeight(int rewardType);
/// What a place, or a title (a gAtlantisTitleType), earns.
std::vector<ItemStack> awardFor(int rewardType, int placeOrTitle);

/// A page of the guide.
struct Explanation {
    int index = 0, type = 1;  // type: its tab
    std::string title, des, icon;
    COLUMNS(index, type, title, des, icon)
};
const std::vector<Explanation>& getExplanations();

struct Privilege {
    int permission = 0, sort = 0;  // permission: a WarPrivilege
    std::string des;
    std::vector<int64_t> rank;  // the classes that have it
    COLUMNS(permission, sort, des, rank)
};
const std::vector<Privilege>& getPrivileges();

/// What the season's gift holds.
struct SeasonGift {
    int64_t rechargeID = 0, gold = 0;
    double price = 0, originalPrice = 0;  // dollars
    std::vector<ItemStack> rewards;
    COLUMNS(rechargeID, gold, price, originalPrice, rewards)
};
const SeasonGift& getSeasonGift();
}  // namespace atlantisActivityRead
