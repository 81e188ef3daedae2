#pragma once
#include <string>

/// The palaces over which kingdoms fight.
namespace palaceInfoRead {
inline std::string getImg(int palace) { return "map_palace_" + std::to_string(palace); }
}  // namespace palaceInfoRead
