#pragma once
// clang-format off

namespace gWarGemColor { inline constexpr int WHITE = 0, RED = 1, YELLOW = 2, BLUE = 3, GREEN = 4, PURPLE = 5, ORANGE = 6; }
/// What the list of gems shows.
namespace gWarGemFilerType { inline constexpr int WARGEM = 1, ENCHANTED = 2; }
/// How the gems changed.
namespace gWarGemMsgType {
inline constexpr int
    ADD_TO_BAG = 1,    DEL_FROM_BAG = 2,        ADD_TO_PANEL = 3,                 DEL_FROM_PANEL = 4,
    OPEN_GEM_BOX = 5,  RESET_WAR_GEM_DATA = 6,  UPDATE_STRONG_ESSENCE_COUNT = 7;
}
/// Cells of the gem bag: at most, always shown, gems in one.
inline constexpr int WAR_GEM_BAG_CELL_MAX = 500, WAR_GEM_BAG_CELL_MAX_SHOW = 64, WAR_GEM_BAG_CELL_OVERLAP_MAX = 9999;
// clang-format on
