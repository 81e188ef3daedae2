#pragma once

/// How the city is layered, from the ground up. Within the buildings what stands further down the screen hides what stands behind it.
namespace mainCityDefine {
inline constexpr float groundWidth = 2700, groundHeight = 1840, horizon = 1530;  // above it is sky
namespace layer {
inline constexpr float ground = 0, sites = 1, buildings = 2, signs = 3, air = 4, marks = 5, names = 6;
}
constexpr float depthAt(float y) { return groundHeight - y; }
inline constexpr float minScale = 0.62f, maxScale = 1.6f;
namespace CITY_TARGET_ZORDER {
inline constexpr float drill = 1;  // of a hall among the pieces of its building: before them
}
}  // namespace mainCityDefine
