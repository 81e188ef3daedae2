#pragma once
#include "state/ctrl.h"
#include "state/levelTable.h"

/// Meteor magic, whose experience is among the player's holdings.
class meteorMagicCtrl : public Ctrl {
public:
    ReachedLevel calcExpShow(int64_t added) const;  // the level that so much more leads to
};
