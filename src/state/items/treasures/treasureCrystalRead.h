#pragma once
#include "base/records/ids.h"

/// The treasure crystals: res/tables/treasureCrystals.csv.
namespace treasureCrystalRead {
struct Config {
    int lv = 0;       // the stage of its task, from 1 to 5; 0: it is no crystal
    int quality = 1;  // 1 or 2
    ItemId next = 0;  // what its task brings: the next stage's crystal, or the treasure box
};
Config getCrystalConfig(ItemId id);
ItemId firstOf(int quality);
}  // namespace treasureCrystalRead
