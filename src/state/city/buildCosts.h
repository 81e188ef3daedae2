#pragma once
#include <functional>

#include "base/constants/edition.h"
#include "base/records/city.h"

inline constexpr ItemId starStoneID = 311101;

enum class BuildWork { Build, Upgrade, Star, Mastery };

/// What makes the builders' work cheaper now. Per mille, the technology a share.
struct BuildOffers {
    double technology = 0;         // of resources
    int blessing = 0;              // of resources, for upgrades
    int resources = 0;             // of resources, on top of the blessing
    int amber = 0, starStone = 0;  // of stars
    int64_t freeTime = 0;          // seconds: no longer work is done at once free
    bool operator==(const BuildOffers&) const = default;
};

/// The same needs at that price: what the offers leave of each amount, whether it is covered, and the gold that stands in for what is
/// missing or finishes the work at once. Rows, buttons and the realm all go by it.
Requirement priced(Requirement needs, BuildWork work, const BuildOffers& offers, Edition edition,
                   const std::function<int64_t(ItemId)>& held);

/// The offers that hold now for that work; stars of the brave statue have their own.
BuildOffers offersFor(BuildWork work, bool isStatue = false);
