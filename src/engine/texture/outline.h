#pragma once
#include <string>
#include <vector>

#include "engine/object/types.h"

namespace engine {
/// How much of each pixel a shape covers; rows from the lowest up, the lower left pixel at (x, y).
struct Coverage {
    int x = 0, y = 0, width = 0, height = 0;
    std::vector<uint8_t> grey;
};
struct Rows {
    int from, end;
};
/// A path as in vector pictures (M, L, H, V, C, Q, Z, absolute, y down), 0 to 100 across `box`. With `line` its edge, that wide on either
/// side; below 0 only on the inner one. Only what lies in `rows` is worked out.
Coverage fillPath(const std::string& path, Rect box, float line, Rows rows);
/// Latin letters and digits in the bold face, as large as the box allows and in its middle.
Coverage fillLetters(const std::string& letters, Rect box, float line, Rows rows);
}  // namespace engine
