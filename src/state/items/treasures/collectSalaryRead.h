#pragma once
#include <string>
#include <vector>

#include "base/records/itemStack.h"
#include "engine/store/table.h"

/// The treasure maps that are made from fragments: res/tables/treasureMaps.csv.
namespace collectSalaryRead {
struct TreasureMap {
    struct Prize {
        ItemId id = 0;
        int64_t count = 0;
        bool rare = false;  // not in every treasure
    };
    ItemId treasureMapID = 0;      // the composed map
    std::string name;              // a text's key
    std::vector<ItemId> fragment;  // four or five, in their order
    std::vector<Prize> reward;
    int64_t limitTime = 0;                   // s in which its search has to begin
    int64_t excavateTime = 0, wishTime = 0;  // s for the search; so many for wishGold
    int64_t wishGold = 0;
    int64_t digTime = 0;  // s that the digging takes
    void read(const engine::Cells& cells);
};
const std::vector<TreasureMap>& getTreasureMapInfo();
/// From 1, of the map that an item is or belongs to; 0: none.
int getTreasureMapIndexById(ItemId id);
const TreasureMap* find(ItemId id);  // the same map; null: none
int getFragmentNumsByID(ItemId mapID);
}  // namespace collectSalaryRead
