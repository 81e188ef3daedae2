#pragma once
#include "engine/object/types.h"

namespace engine {
class Node;
}

/// What is left between all that says takesRoom="yes" in its layout: it stands over city and map, along the screen's edges.
engine::Rect freeArea();
/// The upper edge of the highest of that which stands below a node in its column. 0: none does.
float footBelow(const engine::Node& node);
