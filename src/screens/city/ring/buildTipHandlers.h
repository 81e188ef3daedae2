#pragma once
#include "screens/city/buildings/cityBuildBaseEntity.h"

/// The building that the ring of operations stands over.
struct RingTarget {
    int64_t bid = 0, iid = 0, index = 0;
    cityBuildBaseEntity* building = nullptr;  // none at a place that only looks like one
};

/// The bag holds something for the pet exchange.
bool holdsPetPoints();

/// Does what a button of the ring says, or tells why not. True: the ring closes.
bool runOperation(std::string_view operation, const RingTarget& at);
