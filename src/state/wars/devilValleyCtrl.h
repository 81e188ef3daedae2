#pragma once
#include "state/activities/features.h"
#include "state/ctrl.h"

/// The teams of the Devil's Valley.
class devilValleyCtrl : public Ctrl {
public:
    bool hasTeams() const { return player<Features>().of("devilValleyCtrl").value("hasTeams", false); }  // the player is in one
};
