#pragma once
#include <string>

#include "base/records/itemStack.h"
#include "base/records/tile.h"
#include "engine/store/columns.h"
#include "state/ctrl.h"

/// The boxes of the ancient treasure: res/tables/ancientBoxes.csv.
namespace ancientTreasureRead {
struct Box {
    int index = 0;  // from 1
    std::string box;
    std::vector<ItemStack> rewards;  // one of them is drawn
    COLUMNS(index, box, rewards)
};
const Box& getBoxInfoByIndex(int index);
int getBoxCount();
}  // namespace ancientTreasureRead

/// The search for an ancient treasure. It lies on one place of the map; from the event's second hour on each lord may open one box.
class ancientTreasureCtrl : public Ctrl {
public:
    bool isTreasureStageOpen() const;      // its boxes can be had
    bool hasExplored() const;              // he has had his
    std::optional<Tile> getPlace() const;  // none while the event is closed
    /// What his alliance knows of one of its buildings; there is only the first.
    std::optional<Tile> getBuildInfoInAlliance(int64_t buildID) const;
    /// MESSAGE_SERVER_ANCIENT_TREASURE_UPDATE, which also follows every change.
    void sendReqInitDataMsg();
};
