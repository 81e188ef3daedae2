#pragma once
#include <vector>

#include "base/records/itemStack.h"

namespace engine {
class Cells;
}

/// The days of the login cycle, counted from 1.
namespace dailyLoginRead {
struct Day {
    int day = 0;
    std::vector<ItemStack> reward;  // never empty; the first is paid, to a small castle as it is
    int extraShow = 0;              // 1: a milestone
    void read(const engine::Cells& cells);
};
const std::vector<Day>& getLoginAward();
const Day* getLoginAwardByDay(int day);  // null outside the cycle
int getMaxDay();
/// The first milestone from that day on; after the last one, the last day.
const Day& getNextShow(int day);
/// The same for a player in his first cycle, whose milestones are those of everybody.
inline const Day& getNextShowNew(int day) { return getNextShow(day); }
}  // namespace dailyLoginRead
