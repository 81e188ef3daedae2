#pragma once
#include <string_view>
#include <vector>

#include "state/city/factionCtrl.h"

class cityBuildBaseEntity;

/// A building whose last work has ended counts as idle, also before it has heard of it.
int ringStateOf(cityBuildBaseEntity& building);  // BUILD_STATE
/// What a tap on the building offers now, from left to right.
std::vector<const factionCtrl::Button*> ringOperations(cityBuildBaseEntity& building);
/// The same for a place without a building.
std::vector<const factionCtrl::Button*> ringOperations(int64_t bid);
