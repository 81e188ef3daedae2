#pragma once
#include "engine/scene/node.h"

/// Where the list of a full screen ends early, dunes and domes stand on its footer. A screen with a picture of its own has none.
void addSkyline(engine::Node& screen);
