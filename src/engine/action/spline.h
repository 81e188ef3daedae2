#pragma once
#include "engine/object/types.h"

namespace engine {
/// A smooth way through points, at least two, from 0 to 1. Each bend is a quarter as strong as the way between its neighbours.
Vec2 onSpline(const std::vector<Vec2>& points, float progress);
/// Where it leads there; as long as it is quick.
Vec2 alongSpline(const std::vector<Vec2>& points, float progress);
}  // namespace engine
