#include "state/items/treasures/collectSalaryRead.h"

#include <algorithm>

#include "state/items/backpackltCtrl.h"

namespace collectSalaryRead {
static const engine::Table<TreasureMap> maps("treasureMaps");

void TreasureMap::read(const engine::Cells& cells) {
    std::vector<ItemStack> rewards;
    std::vector<int64_t> rare;
    cells(NAMED(rewards, rare, wishTime, wishGold, digTime));
    cells("id", treasureMapID), cells("fragments", fragment), cells("searchTime", excavateTime);
    for (const auto& [id, count] : rewards) reward.push_back({id, count, std::ranges::count(rare, id) > 0});
    name = "item_name_" + std::to_string(treasureMapID);
    limitTime = backpackltCtrl::getLifetime(treasureMapID);
}

const std::vector<TreasureMap>& getTreasureMapInfo() { return maps.rows(); }

int getTreasureMapIndexById(ItemId id) {
    const auto belongs = [=](const TreasureMap& map) { return map.treasureMapID == id || std::ranges::count(map.fragment, id); };
    const auto found = std::ranges::find_if(maps.rows(), belongs);
    return found == maps.rows().end() ? 0 : int(found - maps.rows().begin()) + 1;
}

const TreasureMap* find(ItemId id) {
    const int index = getTreasureMapIndexById(id);
    return index ? &maps.rows()[size_t(index) - 1] : nullptr;
}

int getFragmentNumsByID(ItemId mapID) { return find(mapID) ? int(find(mapID)->fragment.size()) : 0; }
}  // namespace collectSalaryRead
