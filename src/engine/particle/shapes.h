#pragma once
#include "engine/texture/texture.h"

namespace engine {
/// White pictures that glows, smoke and films are made of: dot, puff, spark, star, ring, ray, flake, drop, petal, paper, shard.
/// Null for any other name.
const Picture* softShape(std::string_view name);
void forgetShapes();  // between two frames: those that are still shown are painted anew
}  // namespace engine
