#pragma once
#include "base/records/tile.h"
#include "state/ctrl.h"

/// The kingdom's nebula tower, which the nebula palace can't outgrow. No war is fought over it: it rises by a level each week.
class nebulaActivityCtrl : public Ctrl {
public:
    int getTowerLv() const;
    // What the nebula war's card says.
    bool isNebulaActivityOpen() const;
    int getKingdomRegionType() const;  // NEBULA_REGION_TYPE; 0: in no region
};

int nebulaTowerLevel(const Realm& realm);
/// Where it stands in a kingdom.
inline constexpr Tile nebulaTowerTile{599, 611};

namespace nebulaTowerLvDesRead {
/// The highest monster of a kingdom whose tower has that level: so far no tower brings higher ones.
int getMonsterMaxLv(int towerLv);
}  // namespace nebulaTowerLvDesRead
