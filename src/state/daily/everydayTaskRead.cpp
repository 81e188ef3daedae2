#include "state/daily/everydayTaskRead.h"

#include <algorithm>

#include "base/lists.h"
#include "engine/store/table.h"

namespace everydayTaskRead {
namespace {
const engine::Table<Task> taskTable("dailyTasks");
const engine::Table<Box> boxTable("dailyBoxes");
const engine::Table<Chest> chestTable("dailyChests");
const engine::Table<Offer> offerTable("dailyChestOffers");
}  // namespace

const std::vector<Task>& tasks() { return taskTable.rows(); }
const std::vector<Box>& boxes() { return boxTable.rows(); }
const std::vector<Chest>& chests() { return chestTable.rows(); }

const Task* taskOfType(int64_t type) { return findIn(tasks(), type, &Task::type); }

Look getDailyRewardData(int64_t index) {
    const Task& task = taskTable.at(index);
    const std::string type = std::to_string(task.type);
    return {task.image, "daily_task_name_" + type, "daily_task_des_" + type, task.each};
}

int getDailyRewardHidden(int64_t index) { return taskTable.at(index).hidden; }

std::optional<Jump> getJumpData(int64_t indexOrId) {
    const Task* task = taskTable.find(indexOrId);
    if (!task) task = taskOfType(indexOrId);
    return task ? std::optional(Jump{task->jumpType}) : std::nullopt;
}

std::vector<Offer> offersOf(int chest) {
    std::vector<Offer> offers;
    std::ranges::copy_if(offerTable.rows(), std::back_inserter(offers), [&](const Offer& offer) { return offer.chest == chest; });
    return offers;
}
}  // namespace everydayTaskRead
