#pragma once
#include <string_view>
#include <vector>

#include "engine/object/types.h"

namespace engine {
/// Around what a frame shows without its shadow: boxes one above the other, in points from its foot. Null while a model is still being
/// measured, on another thread.
const std::vector<Rect>* frameBody(std::string_view name);
}  // namespace engine
