#include "state/daily/dailyLoginRead.h"

#include "engine/store/table.h"

namespace dailyLoginRead {
static const engine::Table<Day> dayTable("loginDays");

void Day::read(const engine::Cells& cells) {
    ItemStack& paid = reward.emplace_back();
    cells(NAMED(day, paid.count, extraShow)), cells("item", paid.id);
}

const std::vector<Day>& getLoginAward() { return dayTable.rows(); }
const Day* getLoginAwardByDay(int day) { return dayTable.find(day); }
int getMaxDay() { return int(getLoginAward().size()); }

const Day& getNextShow(int day) {
    for (const Day& each : getLoginAward())
        if (each.day >= day && each.extraShow == 1) return each;
    return getLoginAward().back();
}
}  // namespace dailyLoginRead
