#pragma once

// clang-format off
// Titles of the legend and hegemon wars.

/// Pages of the legend king's screen.
namespace gLegendOpType {
inline constexpr int
    OP_REWARD = 1,    OP_KINGDOM = 2,  OP_WORLD = 3,  OP_GIFT = 4,  OP_HISTORY = 5,
    OP_WAR_RANK = 6,  OP_MANAGE = 7,   OP_ARMY = 8,   OP_LAND = 9;
}
namespace gLegendOfficialId { inline constexpr int KING = 1; }
namespace gHegemonOfficialId { inline constexpr int HEGEMON = 1; }
/// Whose title is meant: a kingdom's or a player's.
namespace gLegendBuffType { inline constexpr int KINGDOM = 1, PLAYER = 2; }
namespace gLegendOfficialType { inline constexpr int BAD = 0, GOOD = 1; }
namespace gLegendStageRewardType { inline constexpr int PERSONAL = 1, ALLIANCE = 2; }
namespace gLegendStageType { inline constexpr int NONE = 0, KING = 1, HEGEMON = 2, KING_STAR = 3; }
inline constexpr int gLegendBuildID = 501;

/// What the war gives. The first ten are shares.
namespace LEGEND_WAR_BUFF {
inline constexpr double
    INFANTRY_KING = 0.1,     CAVALRY_KING = 0.1,     ARCHER_KING = 0.1,     CHARISTS_KING = 0.1,
    INFANTRY_NEMESIS = 0.1,  CAVALRY_NEMESIS = 0.1,  ARCHER_NEMESIS = 0.1,  CHARISTS_NEMESIS = 0.1,
    ALLIANCE_ARMY_ATK_ADD = 0.1,
    ALLIANCE_ARMY_SPEED = 0.2;
inline constexpr int HALLOF_WAR_CAPACITY = 600000, EMBASSY_REINFORCEMENTS = 360000, ARMY_PEOPLE_COUNT = 120;
}
// clang-format on
