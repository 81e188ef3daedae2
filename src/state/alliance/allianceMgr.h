#pragma once
#include "app/constdef/buildDef.h"
#include "state/city/city.h"
#include "state/ctrl.h"

/// The player's alliance. The kingdom has one, and takes in every lord who has built an embassy.
class allianceMgr : public Ctrl {
public:
    bool hasJoinAlliance(bool = true) const { return player<City>().levelOf(BUILDID::EMBASSY) > 0; }
};
