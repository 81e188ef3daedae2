#include "state/alliance/activeness/allianceActiveltCtrl.h"

#include <algorithm>
#include <map>

#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "engine/store/table.h"

namespace allianceActiveltCtrl {
namespace {
struct Price {
    int64_t gold = 0;
    COLUMNS(gold)
};
struct AwardCells {
    std::string ranking;
    RankAward award;
    COLUMNS(ranking, award.first, award.last, award.reward)
};

const engine::Table<Task> taskTable("activeTasks");
const engine::Table<Level> levelTable("activeLevels");
const engine::Table<Box> boxTable("activeBoxes");
const engine::Table<Price> priceTable("activeRefreshes");
const engine::Table<AwardCells> awardTable("activeAwards");

const std::vector<RankAward>& awardsNamed(const std::string& ranking) {
    static std::map<std::string, std::vector<RankAward>>& all = *new std::map<std::string, std::vector<RankAward>>;
    static int read = -1;
    if (std::exchange(read, engine::tableGeneration()) != engine::tableGeneration()) {
        all.clear();
        for (const AwardCells& row : awardTable.rows()) all[row.ranking].push_back(row.award);
    }
    return all[ranking];
}
}  // namespace

int64_t Task::points() const {
    const auto* points = findIn(reward, gIDType::ALLIANCE_ACTIVE_POINT, &ItemStack::id);
    return points ? points->count : 0;
}

void Level::read(const engine::Cells& cells) {
    cells(NAMED(index, activeNum, reward));
    if (activeNum.empty() || activeNum.front() <= 0) cells.fault("a level needs points");
}

const std::vector<Task>& tasks() { return taskTable.rows(); }
const Task& task(int id) { return taskTable.at(id); }

const std::vector<Level>& getActiveLvInfo() { return levelTable.rows(); }
int64_t getActiveLvPoint(int level) {
    return levelTable.at(std::clamp<int64_t>(level, 1, std::ssize(levelTable.rows()))).activeNum.front();
}
int levelAt(int64_t points) {
    const auto reached = std::ranges::count_if(levelTable.rows(), [&](const Level& level) { return level.activeNum.front() <= points; });
    return std::max(1, int(reached));
}

Boxes getActiveBoxesInfo(int level) {
    Boxes info;
    for (const Box& box : boxTable.rows()) {
        if (box.level != level) continue;
        info.boxes.push_back(box);
        info.activeNums.push_back(box.activeNum);
    }
    return info;
}

int64_t getActiveGold(int count) {
    const auto& prices = priceTable.rows();
    return prices.empty() ? 0 : prices[size_t(std::clamp<int64_t>(count, 1, std::ssize(prices)) - 1)].gold;
}

const std::vector<RankAward>& getActiveMemberRankAward(int ranking) {
    return awardsNamed(ranking == members::day ? "membersDay" : "membersWeek");
}
const std::vector<RankAward>& getRankRewardInfo(int share) {
    return awardsNamed(share == shares::leader ? "alliancesLeader" : "alliancesMember");
}

const std::vector<ItemStack>& awardOf(const std::vector<RankAward>& awards, int rank) {
    static const std::vector<ItemStack> nothing;
    const auto* award = findIf(awards, [&](const RankAward& each) { return each.first <= rank && rank <= each.last; });
    return award ? award->reward : nothing;
}
}  // namespace allianceActiveltCtrl
