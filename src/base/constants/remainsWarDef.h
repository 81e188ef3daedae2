#pragma once
#include <span>

#include "base/constants/edition.h"
#include "base/records/tile.h"

// clang-format off

// The remains war: teams of up to eight fight in two camps. Times in seconds.

namespace RUINS_WAR_STATE { inline constexpr int NONE = 0, PREPARE = 1, MATCH1 = 2, MATCH2 = 3, MATCH3 = 4, BATTLE = 5, FINISH = 6; }
namespace RUINS_WAR_TEAM_STATE { inline constexpr int NONE = 0, MATCHING = 1, BATTLE = 2, REST = 3; }
inline constexpr int TEAM_MEMBER_MIN = 1, TEAM_MEMBER_MAX = 8;
/// Asked to join, or invited.
inline constexpr int TEAM_APPROVAL_TYPE_ADD = 1, TEAM_APPROVAL_TYPE_INVITED = 2;
inline constexpr int REMAIS_WAR_HISTORY_SHARE_GOLD = 50, REMAIS_WAR_HISTORY_SHARE_CDTIME = 21600, REMAIS_WAR_TEAM_SHARE_CDTIME = 60;
namespace RW_SHOP_CONDITION { inline constexpr int CITYLV = 27; }

/// What the server keys by camp is keyed by a text.
namespace RW_CAMP {
inline constexpr int SOUTH = 1, NORTH = 2;
inline constexpr TextValue SOUTH_KEY = "1", NORTH_KEY = "2";
}
/// Where the cities of a camp stand, by place in the team, and where its troops come back to life.
std::span<const Tile> RW_PLAYER_CAMP_POS(int camp);
constexpr Tile RW_WAR_REVIVAL_POS(int camp) { return camp == RW_CAMP::SOUTH ? Tile{4, 63} : Tile{63, 4}; }

/// What the server reports.
namespace RW_MSG_TYPE {
inline constexpr int
    WAR_DATA = 1,            CAMP_POINTS = 2,         ADD_TEAM_BUFF = 3,           REMOVE_TEAM_BUFF = 4,       UPDATE_TEAM_BUFF = 5,
    ADD_PLAYER_BUFF = 6,     REMOVE_PLAYER_BUFF = 7,  OCCUPY_ALLIANCE_CHANGE = 8,  MOVE_CITY_CD_END_TIME = 9,  PLAYER_ATK_CITY_WIN = 10,
    BOSS_REFRESH_TIME = 11,  KILL_BOSS = 12,          BOSS_COME_OUT = 13,          ADD_PLAYER_CITY = 14,       REMOVE_PLAYER_CITY = 15,
    FOCUS_POS = 16,          ADD_PLAYER_DEBUFF = 17;
}
/// What earned a team its buff.
namespace RW_BUFF_SRC {
inline constexpr int KILL_MY_BOSS = 1, KILL_ZJSSG_BOSS = 2, KILL_RED_NPC = 3, KILL_BLUE_NPC = 4, KILL_BXMS_BOSS = 5, KILL_MMJX_BOSS = 6;
}
namespace RUINS_WAR_SEGMENT {
inline constexpr int
    RUINS_WAR_SEGMENT_1 = 1,  RUINS_WAR_SEGMENT_2 = 2,  RUINS_WAR_SEGMENT_3 = 3,  RUINS_WAR_SEGMENT_4 = 4,
    RUINS_WAR_SEGMENT_5 = 5,  RUINS_WAR_SEGMENT_6 = 6,  RUINS_WAR_SEGMENT_7 = 7,  RUINS_WAR_SEGMENT_8 = 8;
}
namespace RW_WIN_REASON { inline constexpr int END_TIME = 1, POINTS_DIFF = 2, TEAM_ALL_QUIT = 3; }
namespace RUINS_TITLE_TYPE { inline constexpr int KILL_ARMY_FC = 1, ATK_CIYT_WIN = 2, KILL_NPC = 3, MARCH_SPEED_UP = 4, MOVE_CITY = 5; }
/// What holds there for everyone.
namespace RUINS_BUFF { inline constexpr int HALLOF_WAR_CAPACITY = 400000, EMBASSY_REINFORCEMENTS = 360000, ARMY_PEOPLE_COUNT = 8; }
// clang-format on
