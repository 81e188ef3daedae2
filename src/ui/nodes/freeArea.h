#pragma once
#include <vector>

#include "engine/object/types.h"

namespace engine {
class Node;
}

/// What is left between all that says takesRoom="yes" in its layout: it stands over city and map, along the screen's edges.
engine::Rect freeArea();
/// What he reads or taps there all the same: buttons that find room only in a second column, with their captions, and the plates and
/// buttons of what says staysInSight="yes", as a menu.
std::vector<engine::Rect> standingInFreeArea();
/// The upper edge of the highest of that which stands below a node in its column. 0: none does.
float footBelow(const engine::Node& node);
