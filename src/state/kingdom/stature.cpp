#include "state/kingdom/stature.h"

#include <deque>

#include "base/constants/armyDef.h"
#include "base/constants/buildDef.h"
#include "base/lists.h"
#include "engine/store/table.h"
#include "state/army/armyltCtrl.h"
#include "state/city/cityltCtrl.h"
#include "state/realm/existing.h"
#include "state/research/technologyltCtrl.h"

namespace {
constexpr int firstWarLevel = 31, firstStarLevel = 90;

int lordLevelAt(int castle) { return castle < firstWarLevel ? castle + castle / 3 : 40 + (castle - 30) * 2 / 5; }

bool mayResearch(const Stature& stature, const technologyltCtrl::Level& level) {
    const auto known = [&](int64_t tid) { return stature.research.contains(tid) ? stature.research.at(tid) : 0; };
    return std::ranges::all_of(level.build, [&](auto need) { return stature.levelOf(need.first) >= need.second; }) &&
           std::ranges::all_of(level.starbuild, [&](auto need) { return stature.stars >= need.second; }) &&
           std::ranges::all_of(level.tech, [&](auto need) { return known(need.first) >= need.second; });
}

/// Until nothing is left: one technology opens another.
void researchAll(Stature& stature) {
    const auto learnsMore = [&](const technologyltCtrl::Technology& technology) {
        const int next = valueIn(stature.research, technology.tid) + 1;
        const auto* level = technologyltCtrl::level(technology.tid, next);
        if (!level || !mayResearch(stature, *level) || !technologyltCtrl::tree(technology.category)) return false;
        stature.research[technology.tid] = next;
        return true;
    };
    for (bool learnt = true; std::exchange(learnt, false);)
        for (const auto& technology : technologyltCtrl::technologies())
            while (learnsMore(technology)) learnt = true;
}

int64_t cityPowerOf(const Stature& stature) {
    int64_t power = 0;
    for (const auto& building : cityltCtrl::buildings()) {
        if (const auto* level = cityltCtrl::level(building.bid, stature.levelOf(building.bid))) power += level->power * building.bmaxcount;
        if (const auto* star = cityltCtrl::starLevel(building.bid, std::min(stature.stars, building.maxstarlv)))
            power += star->power * building.bmaxcount;
    }
    for (const auto& [tid, lv] : stature.research) power += existing(technologyltCtrl::level(tid, lv)).power;
    return power;
}

/// A full march from each camp. Soldiers who wear warframes or need stars are left out: they are no camp's plain work.
std::vector<Stature::Soldiers> armyOf(const Stature& stature) {
    const int64_t march = existing(cityltCtrl::level(BUILDID::CASTLE, stature.castle)).gain(gBuildGain::MARCH_TROOPS);
    std::vector<Stature::Soldiers> army;
    for (const int64_t camp : gSoldierCamps) {
        const int level = std::max(stature.levelOf(camp), camp == BUILDID::CHARIOT_PLANT ? 1 : 0);
        std::vector<Stature::Soldiers> kinds;
        for (const auto& troop : armyltCtrl::troops())
            if (troop.barrackID == camp && troop.barrackLevel <= level && !troop.starlv)
                kinds.push_back({troop.armyID, camp, march / 2, armyltCtrl::armyAttr(troop.armyID, ARMY_ATTR::POWER)});
        army.insert(army.end(), kinds.end() - std::min<ptrdiff_t>(2, std::ssize(kinds)), kinds.end());
    }
    return army;
}

/// The next after `stature`, whose research goes on; not furnished yet.
Stature raised(Stature stature, int castle) {
    stature.castle = castle;
    stature.stars = std::max(0, castle - firstStarLevel) * 2;
    stature.lordLevel = lordLevelAt(castle);
    stature.army.clear();
    researchAll(stature);
    return stature;
}

/// With what no higher one builds on.
void furnish(Stature& stature) {
    constexpr int64_t leastStock = 20000;
    stature.army = armyOf(stature);
    stature.cityPower = cityPowerOf(stature);
    const auto& price = existing(cityltCtrl::level(BUILDID::CASTLE, stature.castle)).costRes;
    stature.stock = leastStock + (price.empty() ? 0 : price.front().count / 2);
}
}  // namespace

int Stature::levelOf(int64_t bid) const {
    const auto* building = cityltCtrl::building(bid);
    return building && building->opens <= castle ? std::min(castle, building->maxlv) : 0;
}

const Stature& statureOf(int castleLevel) {
    static std::deque<Stature> statures;  // from level 1 on, as far as was asked for
    static int read = engine::tableGeneration();
    if (const int now = engine::tableGeneration(); std::exchange(read, now) != now) statures.clear();
    const int castle = std::clamp(castleLevel, 1, highestCastle);
    while (std::ssize(statures) < castle)
        statures.push_back(raised(statures.empty() ? Stature() : statures.back(), int(statures.size()) + 1));
    Stature& stature = statures[castle - 1];
    if (stature.army.empty()) furnish(stature);
    return stature;
}
