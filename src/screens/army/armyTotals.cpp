#include "screens/army/armyTotals.h"

#include <cmath>

#include "base/text/format.h"
#include "base/text/i18n.h"
#include "state/army/armyCtrl.h"
#include "state/army/armyLogic.h"
#include "state/city/buildLogic.h"
#include "state/worldMap/kingdomMapCtrl.h"

namespace {
const armyCtrl& army() { return VeskDGetCtrl<armyCtrl>(); }
std::string outOf(int64_t some, int64_t all) { return formatnumberthousands(some) + "/" + formatnumberthousands(all); }
}  // namespace

std::string armyTotals::troops() { return formatnumberthousands(army().getTotalArmyCount()); }

/// Small amounts keep a decimal.
std::string armyTotals::upkeep() {
    const double food = std::round(army().getTotalArmyCostFood() * 10) / 10;
    return perHourText(food < 1000 ? numberText(food) : formatnumberthousands(std::llround(food)));
}

/// Who is still carried home has a bed already.
std::string armyTotals::wounded() {
    int64_t wounded = army().getComingWoundedCount();
    for (const auto& [id, count] : army().getWoundedArmy()) wounded += count;
    if (armyLogic::hasBedsForAll()) return "\u200E" + formatnumberthousands(wounded) + "/" + i18n("common_text_max");
    return outOf(wounded, armyLogic::getHostpitalMaxCapacity().total);
}
std::string armyTotals::marches() { return outOf(mapCtrl().isHasQueue(), buildLogic::getExpQueueCount().total); }
std::string armyTotals::traps() { return outOf(army().getTrapTotalCount(), armyLogic::getTotalTrapCapacity().total); }
