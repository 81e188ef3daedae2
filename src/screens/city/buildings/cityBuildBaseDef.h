#pragma once
#include "engine/scene/node.h"

/// The two waterfalls of the city. Each call builds new nodes.
namespace cityBuildBaseDef {
engine::Ref<engine::Node> showWaterFall();   // the falls, the great one first
engine::Ref<engine::Node> showWaterShade();  // their spray, and the mist over the great one
}  // namespace cityBuildBaseDef
