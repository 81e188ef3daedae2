#pragma once
#include "engine/object/object.h"

namespace engine {
/// As long as its owner is there, what first openings need is made ready, a little at a time and while the player moves nothing: memory
/// for textures, and the frames of res/art/ahead.csv.
void prepareOpenings(OwnerId owner);
}  // namespace engine
