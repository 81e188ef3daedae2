#pragma once
#include "state/activities/features.h"
#include "state/ctrl.h"

/// The Romans' attack on the alliance.
class romeActivityCtrl : public Ctrl {
public:
    bool isOpenAllianceRomeActivity() const { return player<Features>().of("romeActivityCtrl").value("isOpenAllianceRomeActivity", false); }
};
