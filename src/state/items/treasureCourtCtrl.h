#pragma once
#include "base/constants/gameIDDef.h"
#include "state/ctrl.h"
#include "state/items/possessions.h"

/// The treasure court, which is paid in jade stones.
class treasureCourtCtrl : public Ctrl {
public:
    bool isEnoughStone(int64_t amount) const { return countOf(realm(), realm().uid(), gIDDef::JADE_STONE) >= amount; }
};
