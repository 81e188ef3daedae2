#pragma once
#include "engine/object/types.h"

/// Colours with a meaning: what can be paid is yellow, what is missing is red.
namespace COLOR3 {
inline constexpr engine::Colour WHITE{255, 255, 255}, YELLOW{255, 240, 96}, RED{255, 88, 72}, GREEN{0, 255, 0}, BLUE{0, 0, 255},
    ORANGE{255, 127, 0}, MAGENTA{255, 0, 255}, GREE{166, 166, 166}, BLACK{0, 0, 0};  // GREE is a grey
inline constexpr engine::Colour UNPAYABLE{196, 16, 40};                              // on buttons
}  // namespace COLOR3
