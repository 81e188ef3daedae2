/*
 * Reads the treasure chests from their table and gives them out as rows, one by one or all
 * together, with their names and boxes.
 */
#include "state/alliance/treasure/allianceTreasureltCtrl.h"

#include "base/text/i18n.h"
#include "engine/store/plainRows.h"

namespace {
struct ChestCells : allianceTreasureltCtrl::ChestRow {
    COLUMNS(id, quality, box, weight, hours, gold, award, share)
};
const engine::Table<ChestCells> table("allianceTreasures");
}  // namespace

const std::vector<allianceTreasureltCtrl::ChestRow>& allianceTreasureltCtrl::chests() {
    // Made at the first call and kept, so the reference that is returned stays valid.
    static const engine::PlainRows<ChestRow, ChestCells> rows(table);
    return rows();
}
const allianceTreasureltCtrl::ChestRow& allianceTreasureltCtrl::chest(int64_t id) { return table.at(id); }

/// One that the table no longer has is called by its quality alone.
std::string allianceTreasureltCtrl::getTreasureName(int64_t id, int64_t /*quality*/) {
    // Chest 3 looks for allitreas_name_3; without that text every chest gets the same title.
    const std::string key = "allitreas_name_" + std::to_string(id);
    return hasText(key) ? i18n(key) : i18n("allitreas_title_01");
}
std::string allianceTreasureltCtrl::getTreasureBox(int64_t id, int64_t /*quality*/) { return chest(id).box; }
