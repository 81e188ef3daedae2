#pragma once
#include "state/alliance/territory/buildings.h"

/// The mines on an alliance's land, after a building has begun to hold some.
void countMines(Realm& realm, int64_t aid);
/// After one has ceased to: what has lost its way to a palace is taken down and waits for a new place.
void surveyLand(Realm& realm, int64_t aid);
