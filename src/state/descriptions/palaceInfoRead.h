#pragma once
#include <string>

/// The palaces over which kingdoms fight.
namespace palaceInfoRead {
inline constexpr int championsPalace = 13;  // of the kingdom that won the seasonal war
inline std::string getImg(int palace) { return "map_palace_" + std::to_string(palace); }
}  // namespace palaceInfoRead
