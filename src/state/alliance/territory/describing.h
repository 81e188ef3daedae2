#pragma once
#include "base/records/territory.h"
#include "state/alliance/territory/buildings.h"

/// An alliance's building as screens show it. Links lead one tile before a flag's `pos`, so that is a tile further on.
AllianceBuilding describeBuilding(const Realm& realm, const LandBuilding& building);
/// Also one that doesn't stand, or was destroyed.
AllianceBuilding describeMainBuilding(const Realm& realm, int64_t aid, int64_t kind);
