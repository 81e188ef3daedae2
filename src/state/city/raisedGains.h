#pragma once
#include "state/realm/realm.h"

/// What a lord's research and boosts make of what his buildings give of a gain together: beds, soldiers in a march, protected stock.
int64_t raisedGain(const Realm& realm, Uid lord, int gain, int64_t given);
