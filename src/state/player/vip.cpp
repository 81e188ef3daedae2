/*
 * Turns VIP points into a level, and a level into what it gives, all from one table. The functions
 * without a lord among their parameters answer for the player himself or for a bare number, while
 * the registered effect source serves whichever lord the realm asks about. A level without a row
 * counts as one that gives nothing.
 */
#include "state/player/vip.h"

#include "base/constants/buffDef.h"
#include "base/constants/gameIDDef.h"
#include "base/lists.h"
#include "engine/store/table.h"
#include "state/items/possessions.h"
#include "state/kingdom/effects.h"
#include "state/kingdom/lords.h"
#include "state/levelTable.h"
#include "state/player/lord.h"
#include "state/player/lordInfoCtrl.h"

namespace {
struct VipRow {
    int level = 0;
    int64_t points = 0, freeTime = 0;
    std::vector<std::pair<int64_t, int64_t>> effects;
    COLUMNS(level, points, freeTime, effects)
};
const engine::Table<VipRow> vipLevels("vip");

// Null while VIP is inactive, and also for a level without a row, so callers must check it.
const VipRow* active() {
    const Vip vip = VeskDGetCtrl<lordInfoCtrl>().getVip();
    return vip.isActivated ? vipLevels.find(vip.level) : nullptr;
}
}  // namespace

VipProgress vipProgress(int64_t points) {
    const auto [level, fraction] = reachedLevel(vipLevels.rows(), &VipRow::points, points);
    return {level, fraction};
}

int64_t pointsOfVipLevel(int level) {
    const VipRow* row = vipLevels.find(level);
    return row ? row->points : 0;
}

// At the highest level the next one has no row and begins at 0; the difference is then not
// positive, and the clamp makes it 0.
int64_t pointsToNextVipLevel() {
    const int64_t points = countOf(Realm::seen(), Realm::seen().uid(), gIDDef::VIP_POINT);
    return std::max<int64_t>(0, pointsOfVipLevel(vipLevelFor(points) + 1) - points);
}

int64_t vipLeft() { return std::max<int64_t>(0, Realm::seen().read<Lord>(Realm::seen().uid()).vipUntil - Realm::seen().now()); }

static const LevelPoints vipPoints(gIDDef::VIP_POINT, [] { return vipLevels.rows().back().points; });

// Asks vipOf for the given lord instead of calling active(), which knows the player's own VIP
// alone.
static const EffectSource activeVip([](const Realm& realm, Uid lord, EffectSum& sum) {
    const Vip vip = vipOf(realm, lord);
    if (const VipRow* row = vip.isActivated ? vipLevels.find(vip.level) : nullptr) sum.add(gBuffSource::VIP, row->effects);
});

int64_t vipFreeTime() {
    const VipRow* row = active();
    return row ? row->freeTime : 0;
}

VipGains gainsOfVipLevel(int level) {
    const VipRow* row = vipLevels.find(level);
    return row ? VipGains{row->effects, row->freeTime} : VipGains{};
}
