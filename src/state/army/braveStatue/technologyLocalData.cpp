/*
 * Works out which crafts of the statue can be reached and how far the player is with one.
 * Qualities come from a table and are held against the most stars that their building can get,
 * milestones included. The progress of a craft is put together from the player's technology record
 * and the table row of its next level.
 */
#include "state/army/braveStatue/technologyLocalData.h"

#include <algorithm>

#include "base/constants/buildDef.h"
#include "base/constants/wholeDefineEvent.h"
#include "engine/store/table.h"
#include "state/city/cityltCtrl.h"
#include "state/research/technologyCtrl.h"
#include "state/wars/nebulaMileStoneCtrl.h"

namespace {
/// Milestones raise the statue's, up to a limit of its own.
int mostStarsPossible(int64_t bid) {
    const int most = int(cityltCtrl::buildAttr(bid, BUILD_ATTR::MAXSTARLV));
    if (bid != BUILDID::STAR_BRAVE_STATUE) return most;
    const int raised = VeskDGetCtrl<nebulaMileStoneCtrl>().getPlusByUnlockType(gNebulaMileStoneUnlockType::GLORIOUS_STATUE_LEVEL_MAX, most);
    // The raised number is held to the statue's own limit, but never falls below the usual most:
    // with 10 usual, 14 raised and a limit of 12 the answer is 12, and with a limit of 8 it is 10.
    return std::max(most, std::min(raised, int(cityltCtrl::buildAttr(bid, BUILD_ATTR::ADDMAXSTARLV))));
}
}  // namespace

void technologyLocalData::Quality::read(const engine::Cells& cells) {
    std::vector<std::pair<int64_t, int64_t>> limit;
    cells("quality", quality);
    cells("lvLimit", limit);
    cells("technologyID", technologyID);
    // Only the first pair counts. An empty column leaves both numbers at 0.
    if (!limit.empty()) lvLimit = limit.front();
}

const std::vector<technologyLocalData::Quality>& technologyLocalData::processData() {
    static const engine::Table<Quality> table("processQualities");
    return table.rows();
}

std::vector<technologyLocalData::Quality> technologyLocalData::reachableQualities() {
    const auto& all = processData();
    const auto isBeyond = [](const Quality& quality) { return quality.lvLimit.second > mostStarsPossible(quality.lvLimit.first); };
    // The list ends at the first quality out of reach, so the rows must stand in order of rising
    // demands.
    return {all.begin(), std::ranges::find_if(all, isBeyond)};
}

technologyLocalData::Process technologyLocalData::processOf(int64_t technologyID) {
    const auto& research = VeskDGetCtrl<technologyCtrl>();
    const Technology record = research.getTechnoDataByID(technologyID).value_or(Technology{});
    const TechnologyDetails details = research.getTechnologyDetails(technologyID, record.currentLevel);
    // A craft that asks nothing of the statue counts as unlocked.
    const bool lacksStars = std::ranges::any_of(
        details.starbuild, [](const auto& need) { return need.bid == BUILDID::STAR_BRAVE_STATUE && !need.isContentmented; });
    Process process{technologyID, !lacksStars, details.upgradeIngTechnology};
    // The next level stops at the highest: at 4 of 5 row 5 is read, and at 5 of 5 it is row 5
    // again. Without a row, or a demand on the statue in it, lv stays 0.
    if (const auto* next = research.getTechnologyDetailById(technologyID, std::min(record.currentLevel + 1, record.maxLevel)))
        for (const auto& [bid, stars] : next->starbuild)
            if (bid == BUILDID::STAR_BRAVE_STATUE) process.lv = int(stars);
    return process;
}
