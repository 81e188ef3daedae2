#include "state/heroes/meteorMagicCtrl.h"

#include "base/constants/gameIDDef.h"
#include "engine/store/table.h"
#include "state/items/possessions.h"

namespace {
struct LevelRow {
    int level = 0;
    int64_t exp = 0;
    COLUMNS(level, exp)
};
const engine::Table<LevelRow> levels("meteorLevels");

const LevelPoints experience(gIDDef::METEOR_EXP, [] { return levels.rows().back().exp; });
}  // namespace

ReachedLevel meteorMagicCtrl::calcExpShow(int64_t added) const {
    return reachedLevel(levels.rows(), &LevelRow::exp, player<Holdings>().count(gIDDef::METEOR_EXP) + added);
}
