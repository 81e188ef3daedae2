#pragma once
#include <string>
#include <vector>

#include "base/records/rankAward.h"
#include "engine/store/columns.h"
#include "state/daily/deedGoal.h"

/// What the tables say of activeness: its tasks, levels and boxes, and what refreshing costs and ranks bring.
namespace allianceActiveltCtrl {
struct Task : DeedGoal {
    int id = 0;
    int64_t aim = 0;      // so much of the deed
    std::string guideId;  // for the guide that leads there
    int quality = 1;
    int acceptLimit = 0;
    std::vector<ItemStack> reward;  // activeness points among it
    COLUMNS(id, deed, about, troops, aim, guideId, quality, acceptLimit, reward)
    std::string des() const { return "alliance_active_task_" + std::to_string(id); }
    int64_t points() const;
};
const std::vector<Task>& tasks();
const Task& task(int id);

struct Level {
    int index = 0;
    std::vector<int64_t> activeNum;  // the points that it needs
    std::vector<ItemStack> reward;
    void read(const engine::Cells& cells);
};
const std::vector<Level>& getActiveLvInfo();
/// That of the highest level for any beyond it.
int64_t getActiveLvPoint(int level);
/// 1 from the start.
int levelAt(int64_t points);

/// Opened by the points of a day.
struct Box {
    int level = 0;
    int64_t activeNum = 0;
    std::vector<ItemStack> reward;
    COLUMNS(level, activeNum, reward)
};
struct Boxes {
    std::vector<Box> boxes;
    std::vector<int64_t> activeNums;
};
Boxes getActiveBoxesInfo(int level);

/// The price of a day's n-th refresh, in gold.
int64_t getActiveGold(int count);

namespace members {
inline constexpr int day = 1, week = 2, ever = 3;  // their rankings
}
namespace alliances {
inline constexpr int ever = 1, week = 2;
}
const std::vector<RankAward>& getActiveMemberRankAward(int ranking);
/// Rewards of the alliances' weekly ranking: for every member, and what its leader gets besides.
namespace shares {
inline constexpr int leader = 1, member = 2;
}
const std::vector<RankAward>& getRankRewardInfo(int share);
const std::vector<ItemStack>& awardOf(const std::vector<RankAward>& awards, int rank);  // empty: that place brings nothing
}  // namespace allianceActiveltCtrl
