#pragma once
#include "state/activities/features.h"
#include "state/ctrl.h"

/// The player's alliance in the Pyramid League.
class pyramidWarCtrl : public Ctrl {
public:
    bool hasApplyGroup() const { return player<Features>().of("pyramidWarCtrl").value("hasApplyGroup", false); }  // it has signed up
};
