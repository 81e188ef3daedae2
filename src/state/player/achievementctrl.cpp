/*
 * Measures the player against a table of achievements, each row naming what it counts and how much
 * of it is needed. Progress is read afresh from the city and the lord on each call.
 */
#include "state/player/achievementctrl.h"

#include "engine/store/table.h"
#include "state/city/cityCtrl.h"
#include "state/player/lordInfoCtrl.h"

namespace {
struct Row {
    int64_t id = 0, total = 0;
    std::string counts, platform;
    COLUMNS(id, counts, total, platform)
};
const engine::Table<Row> table("achievements");

int64_t countOf(std::string_view what) {
    if (what == "castle") return VeskDGetCtrl<cityCtrl>().getCastleLevel();
    const auto& lord = VeskDGetCtrl<lordInfoCtrl>();
    // Whatever is neither "castle" nor "lord" falls to the highest power.
    return what == "lord" ? lord.getBaseInfo().level : lord.getHistMaxFc();
}
}  // namespace

std::vector<achievementctrl::Achievement> achievementctrl::getAchievementData() const {
    std::vector<Achievement> all;
    // Capped at the total: 12 of 10 is given as 10.
    for (const Row& row : table.rows()) all.push_back({row.id, std::min(countOf(row.counts), row.total), row.total});
    return all;
}

std::vector<std::string> achiProductRead::getForwardListID(int64_t id, bool isReached) {
    const Row* row = isReached ? table.find(id) : nullptr;
    return row ? std::vector{row->platform} : std::vector<std::string>{};
}
