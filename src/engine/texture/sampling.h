#pragma once
#include <vector>

#include "engine/texture/texture.h"

namespace engine {
/// How a program reads a picture, in OpenGL's values.
struct Sampling {
    bool hasMipmap = false;     // gets smaller copies of itself, if it has none
    std::vector<int> texParam;  // filters where it is shrunk and enlarged, then what lies beyond its sides and its ends; empty: as it was
    bool texForce = false;      // also for a picture that is no square with a power of two
};
void setSampling(Texture& texture, const Sampling& sampling);
}  // namespace engine
