#pragma once
#include "app/records/city.h"
#include "state/ctrl.h"

/// The player's city: its buildings and resources.
class cityCtrl : public Ctrl {
public:
    int getCastleLv() const;
    int64_t getResCount(ItemId resource) const;
    /// The building of that kind; `iid` tells several apart.
    std::optional<BuildCell> getBuildCell(int64_t bid, int64_t iid = 0) const;
};
