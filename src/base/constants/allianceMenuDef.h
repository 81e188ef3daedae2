#pragma once

// clang-format off
// Entries of the alliance's menus. Numbered by us.

/// The main screen, in the order of its buttons.
namespace ALLIANCE_MAIN_MENU_TYPE {
inline constexpr int
    LOG = 1,      BATTLE = 2,  SCIENCE = 3,       STORE = 4,                HELP = 5,
    MESSAGE = 6,  BUILD = 7,   STRONGPOINT = 8,   STOREHOUSE = 9,           ALLIANCE_TASK = 10,
    HUNT = 11,    PET = 12,    COUNTER_SYS = 13,  ALLIANCE_WAREHOUSE = 14,  ACTIVE = 15;
}
namespace gAManage {
inline constexpr int
    BWLIST = 1,             SETTINGS = 2,       RANK_INFO = 3,        VIEW_BANNER = 4,       OTHER_ALLIANCE = 5,  ALLIANCE_WAREHOUSE = 6,
    ALLIANCE_RELATION = 7,  VIEW_ALLIANCE = 8,  DONATE_RANKINGS = 9,  UNLOCK_MESSAGES = 10,  QUIT = 11,           DISMISS = 12;
}
namespace gaSettings {
inline constexpr int SLOGAN = 1, RECRUITMENT = 2, NAME = 3, NICKNAME = 4, LANGUAGE = 5, RANK = 6, COLOR = 7;
}
// clang-format on
