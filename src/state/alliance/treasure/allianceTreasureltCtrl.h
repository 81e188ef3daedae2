#pragma once
#include <string>
#include <vector>

#include "base/records/itemStack.h"

/// The chests of an alliance's treasure, as the table has them.
namespace allianceTreasureltCtrl {
struct ChestRow {
    int64_t id = 0;
    int quality = 0;  // gQualityDef
    std::string box;
    int64_t weight = 0;                   // how often it is offered
    int64_t hours = 0;                    // that it takes to open
    int64_t gold = 0;                     // to open it at once
    std::vector<ItemStack> award, share;  // of who digs it up, of who helps him
};
const std::vector<ChestRow>& chests();
const ChestRow& chest(int64_t id);

std::string getTreasureName(int64_t id, int64_t quality);
std::string getTreasureBox(int64_t id, int64_t quality);
}  // namespace allianceTreasureltCtrl
