#pragma once
#include "app/records/city.h"
#include "state/ctrl.h"

/// The player's city: its buildings and resources.
class cityCtrl : public Ctrl {
public:
    int getCastleLv() const;
    int64_t getResCount(ItemId resource) const;
};
