#pragma once
#include "state/ctrl.h"
#include "state/worldMap/worldMapDefine.h"

/// The buildings for which legend lords fight.
namespace hegemonRead {
inline constexpr int64_t legendLordBuilding = 1;
inline bool isLegendLordBuilding(int64_t bid) { return bid == legendLordBuilding; }
}  // namespace hegemonRead

/// The war of the legend lords. None is held; who stands on its map stands before the palace.
class legendLordWarCtrl : public Ctrl {
public:
    /// For which the war on that map is fought; 0: none.
    int64_t getOpenBuildID(int64_t mapId) const {
        return mapId == worldMapDefine::LEGENDLORD_KINGDOM_ID ? hegemonRead::legendLordBuilding : 0;
    }
};
