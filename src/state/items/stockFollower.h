#pragma once
#include "state/realm/realm.h"

/// Hears of every change of a lord's amounts of one gIDType that gain() and spend() make: what has a bag or a page of its own tells its
/// screens there.
struct StockFollower {
    using Hear = void (*)(Realm& realm, Uid lord, ItemId id, int64_t change);
    StockFollower(int idType, Hear hear);
};
