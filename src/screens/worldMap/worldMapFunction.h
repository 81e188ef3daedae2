#pragma once
#include "base/records/marches.h"

namespace worldMapFunction {
/// Lets the player choose troops for it, for a rally after its terms; resources leave at once. What can't be done is told instead.
void gotoDispatch(const DispatchOrder& order, bool = false);
/// To the alliance's altar on the map, and there to the terms of a rally against its beast.
void GotoTrialMass(Tile point, int64_t instanceID);
}  // namespace worldMapFunction
