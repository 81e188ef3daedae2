#include "state/items/treasures/treasureCrystalRead.h"

#include <algorithm>

#include "base/lists.h"
#include "engine/store/table.h"

namespace {
struct CrystalRow : treasureCrystalRead::Config {
    ItemId id = 0;
    COLUMNS(id, lv, quality, next)
};
const engine::Table<CrystalRow> crystals("treasureCrystals");
}  // namespace

treasureCrystalRead::Config treasureCrystalRead::getCrystalConfig(ItemId id) {
    const CrystalRow* row = crystals.find(id);
    return row ? Config(*row) : Config{};
}

ItemId treasureCrystalRead::firstOf(int quality) {
    const auto* found = findIf(crystals.rows(), [=](const CrystalRow& row) { return row.lv == 1 && row.quality == quality; });
    return found ? found->id : 0;
}
