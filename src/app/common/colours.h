#pragma once
#include "engine/object/types.h"

/// Colours with a meaning: what can be paid is yellow, what is missing is red.
namespace COLOR3 {
inline constexpr engine::Colour WHITE{255, 255, 255}, YELLOW{255, 240, 96}, RED{255, 88, 72}, GREEN{0, 255, 0};
inline constexpr engine::Colour UNPAYABLE{196, 16, 40};  // on buttons
}
