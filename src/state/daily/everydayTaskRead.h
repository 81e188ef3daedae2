#pragma once
#include <optional>
#include <string>
#include <vector>

#include "base/records/itemStack.h"
#include "engine/store/columns.h"
#include "state/daily/deedGoal.h"

/// The tables of the daily tasks, their boxes and their chests. Boxes and chests count from 1.
namespace everydayTaskRead {
inline constexpr ItemId fastPass = 510501;
inline constexpr int64_t fastPassGood = 1000214;  // sells it in the item shop
inline constexpr int64_t starTask = 4100032;      // listed only where buildings have stars

/// A feature joins with a row of dailyTasks.csv that names its deed.
struct Task : DeedGoal {
    int64_t index = 0;
    int type = 0;      // gEverydayTaskType; the task's id too
    int64_t each = 1;  // so much of the deed is one completion
    int limitTime = 1;
    int64_t point = 0;
    int passNum = 0;  // 0: it can't be passed
    int hidden = 0;   // listed from this castle level on
    int rank = 0;
    std::string image, jumpType;
    COLUMNS(index, type, deed, about, troops, each, limitTime, point, passNum, hidden, rank, image, jumpType)
};
const std::vector<Task>& tasks();
const Task* taskOfType(int64_t type);  // null: none

struct Look {
    std::string image, name, des;  // a frame, and two keys of texts
    int64_t each = 1;              // for the description
};
Look getDailyRewardData(int64_t index);
int getDailyRewardHidden(int64_t index);
struct Jump {
    std::string jumpType;  // "none": the detail shows no way there
};
std::optional<Jump> getJumpData(int64_t indexOrId);

struct Box {
    int64_t goal = 0;
    std::vector<ItemStack> reward;
    COLUMNS(goal, reward)
};
const std::vector<Box>& boxes();

struct Chest {
    int64_t goal = 0;
    int64_t cost = 0;  // of the day's first paid refresh; each further one costs so much more
    COLUMNS(goal, cost)
};
const std::vector<Chest>& chests();

struct Offer {
    int chest = 0;
    ItemId item = 0;
    int64_t num = 0, price = 0, offPrice = 0;
    int untilCastle = 0;  // from the next level on his fields yield as much in minutes; 0: of use to all
    COLUMNS(chest, item, num, price, offPrice, untilCastle)
};
std::vector<Offer> offersOf(int chest);
}  // namespace everydayTaskRead
