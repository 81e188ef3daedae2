#pragma once
#include <string>

#include "state/kingdom/deeds.h"

/// A deed for which tables of tasks ask. A task of any feature advances by what its listener hears and this counts.
struct DeedGoal {
    std::string deed;    // its name in gDeed
    int64_t about = 0;   // of the deed; 0: anything
    std::string troops;  // only of that class, or "trap"
    bool counts(const DoneDeed& done) const;
    bool isLeftFor(const Realm& realm, Uid lord) const;  // false when he has built or researched all that there is
};
