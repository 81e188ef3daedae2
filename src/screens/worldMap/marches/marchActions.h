#pragma once
#include "screens/worldMap/worldMapButton.h"

struct MarchRecord;

/// What the player can do with a march now: speed it up, recall it, set up the rally that he leads.
std::vector<MapAction> actionsFor(const MarchRecord& march);
/// Shows the map on which his city stands, and goes on there.
void onOwnMap(engine::Fn<> then);
