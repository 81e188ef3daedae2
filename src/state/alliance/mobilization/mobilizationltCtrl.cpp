#include "state/alliance/mobilization/mobilizationltCtrl.h"

#include <algorithm>

#include "base/constants/wholeDefine.h"
#include "base/lists.h"
#include "base/text/format.h"
#include "base/text/i18n.h"
#include "engine/store/table.h"
#include "state/descriptions/itemDesRead.h"

namespace {
using namespace mobilizationltCtrl;

const engine::Table<TaskType> taskTable("mobilizationTasks");
const engine::Table<Stage> stageTable("mobilizationStages");
const engine::Table<RankAward> rankTable("mobilizationRanks");

struct MatchLevel {
    std::string icon;
    std::vector<int64_t> resets;  // gold of the first, second ... one; the last price stays
    COLUMNS(icon, resets)
};
const engine::Table<MatchLevel> levelTable("mobilizationLevels");

}  // namespace

namespace mobilizationltCtrl {
void TaskType::read(const engine::Cells& cells) {
    cells(NAMED(id, type, deed, about, troops, level, target, point, reward, guide, icon, lasts));
    if (target < 1) cells.fault("a task needs a target");
}
// --- Tasks

const TaskType* findTask(int64_t tasktypeid) { return taskTable.find(tasktypeid); }

const TaskType& getTaskInfo(int64_t tasktypeid) {
    static const TaskType unknown;
    const TaskType* known = findTask(tasktypeid);
    return known ? *known : unknown;
}

std::vector<int64_t> taskTypes(bool shared) {
    std::vector<int64_t> ids;
    for (const TaskType& task : taskTable.rows())
        if (task.isShared() == shared) ids.push_back(task.id);
    return ids;
}

std::string getTaskName(int64_t tasktypeid) {
    const std::string key = "alliance_mobilize_name_" + std::to_string(getTaskInfo(tasktypeid).type);
    return hasText(key) ? key : "";
}

std::optional<std::string> getTaskDesKey(int64_t tasktypeid) {
    const std::string key = "alliance_mobilize_task_" + std::to_string(getTaskInfo(tasktypeid).type);
    return hasText(key) ? std::optional(key) : std::nullopt;
}

std::string getTaskDes(int64_t tasktypeid) {
    const auto key = getTaskDesKey(tasktypeid);
    const TaskType& task = getTaskInfo(tasktypeid);
    return key ? i18n(*key, {{"num", task.target}, {"lv", task.level}}) : "NA";
}

std::string getTaskIcon(int64_t tasktypeid) { return getTaskInfo(tasktypeid).icon; }

// --- Match levels and their stages

std::string getMobilizationIconByLv(int matchlev) { return levelTable.at(matchlev).icon; }
std::string getMobilizationNameByLv(int matchlev) { return "alliance_mobilize_level_" + std::to_string(matchlev); }

int64_t getResetGold(int matchlev, int times) {
    const auto& prices = levelTable.at(matchlev).resets;
    return prices.empty() ? 0 : prices[size_t(std::clamp(times, 1, int(prices.size())) - 1)];
}

bool isNeedShowGood(ItemId id) { return itemDesRead::getQuality(id) >= gQualityDef::PURPLE; }

const std::vector<Stage>& getStageAward() { return stageTable.rows(); }

std::vector<Stage> getStagesAwardByLv(int matchlev) {
    std::vector<Stage> stages;
    std::ranges::copy_if(getStageAward(), std::back_inserter(stages), [=](const Stage& stage) { return stage.matchlev == matchlev; });
    return stages;
}

std::vector<std::vector<StageChoice>> stageChoices(int matchlev) {
    std::vector<std::vector<StageChoice>> stages;
    for (const Stage& stage : getStagesAwardByLv(matchlev)) {
        auto& choices = stages.emplace_back();
        for (const ItemStack& reward : stage.reward) choices.push_back({reward, int(choices.size()) + 1, stage.stage});
    }
    return stages;
}

int getActivitStage(int64_t score, int matchlev) {
    return int(
        std::ranges::count_if(getStageAward(), [=](const Stage& stage) { return stage.matchlev == matchlev && stage.needscore <= score; }));
}

StageInProgress getCurrentStageMax(int64_t score, int matchlev) {
    const auto stages = getStagesAwardByLv(matchlev);
    if (stages.empty()) return {};
    const size_t reached = size_t(getActivitStage(score, matchlev));
    const Stage& running = stages[std::min(reached, stages.size() - 1)];
    return {running.stage, running.needscore, reached == stages.size()};
}

StageProgress getCurrentStagePercent(int64_t score, int matchlev) {
    const auto [stage, ends, isLast] = getCurrentStageMax(score, matchlev);
    int64_t begins = 0;
    for (const Stage& row : getStagesAwardByLv(matchlev))
        if (row.stage == stage - 1) begins = row.needscore;
    const int64_t span = ends - begins, gained = std::clamp<int64_t>(score - begins, 0, span);
    return {span ? 100.0 * double(gained) / double(span) : 0, gained, span};
}

// --- Places in the group

const std::vector<RankAward>& getRankAward() { return rankTable.rows(); }

std::vector<ItemStack> rewardOfPlace(int matchlev, int rank) {
    const auto* found =
        findIf(getRankAward(), [=](const RankAward& row) { return row.match_lev == matchlev && row.first <= rank && rank <= row.last; });
    return found ? found->reward : std::vector<ItemStack>{};
}

std::vector<PlaceAward> getAllianceRankAwardByLv(int matchlev) {
    std::vector<PlaceAward> places;
    for (const RankAward& row : getRankAward())
        for (int rank = row.first; row.match_lev == matchlev && rank <= row.last; ++rank) places.push_back({rank, row.reward});
    return places;
}
}  // namespace mobilizationltCtrl
