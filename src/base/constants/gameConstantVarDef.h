#pragma once
#include "base/constants/gameIDDef.h"

// clang-format off

// Levels that open a feature, limits and prices (in gold).

inline constexpr int COMMON_CONSTANT = 1, BATCH_USE_MIN = 2, RES_MAX_IN_LOWCASTLE = 500000;
inline constexpr int COMMON_WEEK_DAYS = 7;      // days of the daily login's week
inline constexpr int BUILDER_WORK_TIME = 2;     // days that a paid builder works
inline constexpr int TIME_LIMITED_4_HOURS = 4, TIME_LIMITED_24_HOURS = 24, TIME_LIMITED_48_HOURS = 48;

// --- Levels of the castle that open something
inline constexpr int
    CASTLE_LV2_LIMITED = 2,     CASTLE_LV3_LIMITED = 3,   CASTLE_LV4_LIMITED = 4,   CASTLE_LV5_LIMITED = 5,   CASTLE_LV6_LIMITED = 6,
    CASTLE_LV7_LIMITED = 7,     CASTLE_LV8_LIMITED = 8,   CASTLE_LV9_LIMITED = 9,   CASTLE_LV10_LIMITED = 10, CASTLE_LV12_LIMITED = 12,
    CASTLE_LV13_LIMITED = 13,   CASTLE_LV14_LIMITED = 14, CASTLE_LV15_LIMITED = 15, CASTLE_LV16_LIMITED = 16, CASTLE_LV19_LIMITED = 19,
    CASTLE_LV22_LIMITED = 22,   CASTLE_LV25_LIMITED = 25, CASTLE_LV26_LIMITED = 26, CASTLE_LV27_LIMITED = 27, CASTLE_LV30_LIMITED = 30,
    CASTLE_LV40_LIMITED = 40,   CASTLE_LV50_LIMITED = 50, CASTLE_LV60_LIMITED = 60, CASTLE_LV80_LIMITED = 80, CASTLE_LV90_LIMITED = 90,
    CASTLE_LV110_LIMITED = 110;
inline constexpr int CASTLE_STARLV56_LIMITED = 56;      // stars of the castle, for the brave statue
inline constexpr int NEBULA_WARS_BUILD_305 = 110;       // castle level for building 305

// Levels above 30 are shown as war levels: one for every ten levels from 40 on.
inline constexpr int CASTLE_MAXLV_NOWAR = 30, CASTLE_MINLV_WAR = 31, CASTLE_MAXLV_WAR = 80, CASTLE_MAXLV_NEW_WAR = 130;
inline constexpr int CASTLE_MIN_WARLV = 1, CASTLE_MAX_WARLV = 5, CASTLE_NEX_MAX_WARLV = 10;

// --- Levels of the watch tower that tell more of a march to the player
inline constexpr int
    WATCH_TOWER_SCOUT_MIN_LV = 2,
    WATCH_TOWER_VIEW_ARRIVEPOS_LV = 3,          // where it comes from
    WATCH_TOWER_VIEW_ARRIVETIME_LV = 5,
    WATCH_TOWER_VIEW_ARMYTOTALCOUNT = 7,
    WATCH_TOWER_VIEW_ARMYCLASS = 11,
    WATCH_TOWER_VIEW_LORD_LV = 13,
    WATCH_TOWER_VIEW_SCIENCE = 26,
    WATCH_TOWER_VIEW_TALENT = 29;

// --- Wall and marches
inline constexpr int WALL_ADD_DEFEND_COST_TIME = 30, WALL_FIRE_TIME = 30, WALL_DEFEND_MOVE_VALUE = 0;
inline constexpr int WALL_PUT_OUT_FIRE_GOLD = 50, DEFENDVIEW_DOWNFIRE_GOLD = 50;
inline constexpr int MAX_MARCH_TROOP = 6, VIP_MARCH_ADD = 2, SCIENCE_MARCH_ADD = 3;     // marches at once, and who adds how many

// --- Alliance
inline constexpr int ALLIANCE_NAME_MIN = 3, ALLIANCE_NAME_MAX = 20, ALLIANCE_DES_MAX = 200;
inline constexpr int ALLIANCE_CHANGE_RANK_MIN = 3, ALLIANCE_CHANGE_RANK_MAX = 10;       // length of a rank's own title
inline constexpr int ALLIANCE_MIN_RANK = 1, ALLIANCE_MAX_RANK = 5, ALLIANCE_BE_NEW_LORD_GOLD = 1000;
inline constexpr int KING_GIFT_RANK = 1, ALLIANCE_GIFT_MAX_RANK = 2, ALLIANCE_GIFT_MIN_RANK = 8;
inline constexpr int
    DEPOT_LV_ALLIANCE_TRRASURE = 6,             // level of the depot that opens the storehouse
    ALLIANCE_TREASURE_GOLD_REFRESH = 10,        // a refresh at this price asks first
    ALLIANCE_TREASURE_AWARD_MAX_COUNT = 20,     // unclaimed rewards that stop digging and helping
    ALLIANCE_HUNT_CASTLE_LV_MIN = 4,
    ALLIANCE_ACTIVE_MAX_PUBLISH_NUM = 12,
    ALLIANCE_ACTIVE_PERSON_DAILY_MAX_ACCEPT_NUM = 4,
    ALLIANCE_ACTIVE_JOINALLIANCE_TIME = 2;

// --- Quality and levels
inline constexpr int MIN_QUALITY = 1, MAX_QUALITY = 5, BG_MIN_QUALITY = 1, BG_MAX_QUALITY = 6;
inline constexpr int MAX_ARMY_LV = 11, MILITARY_MAX_LV = 13, MONSTER_MAX_LEVEL = 40, MAX_LORD_LV_NOLIMIT = 70, MAX_LORD_LV = 80;

// --- VIP. Levels above 15 are super VIP: 16 is shown as its level 1.
inline constexpr int VIP_MIN_LV = 1, VIP_MAX_LV = 26, MAX_VIP_LV = 25, VIP_SVIP_LV = 15, MAX_NORMAL_VIP_LV = 15;
inline constexpr int VIP_TO_SVIP_POINT = 3000000;
inline constexpr int
    VIP_LV4_LIMITED = 4,   VIP_LV5_LIMITED = 5,   VIP_LV6_LIMITED = 6,    VIP_LV7_LIMITED = 7, VIP_LV8_LIMITED = 8, VIP_LV9_LIMITED = 9,
    VIP_LV10_LIMITED = 10, VIP_LV13_LIMITED = 13, SVIP_LV10_LIMITED = 25;
// Levels from which the badge shines in another way.
inline constexpr int
    MIN_VIP_LV_EFFECT = 4, VIP_LV8_EFFECT = 8,   VIP_LV9_EFFECT = 9, VIP_LV10_EFFECT = 10, VIP_LV15_EFFECT = 15, SVIP_LV1_EFFECT = 16,
    SVIP_LV4_EFFECT = 19,  SVIP_LV7_EFFECT = 22;

// --- Lengths of names and inputs
inline constexpr int
    COMMON_PASSWORD_MIN_LEN = 6, MIN_NICKNAME_LEN = 3,      MAX_NICKNAME_LEN = 15, MAP_COLLECTNAME_MAX = 30, MIN_KINGDOM_NAME_LEN = 1,
    MAX_KINGDOM_NAME_LEN = 10,   MIN_FLAGTEAM_NAME_LEN = 1, SEARCH_MIN_LEN = 3;

// --- Rankings: places shown
inline constexpr int RANK_TOP_SPECIAL = 3;      // places with a badge of their own
inline constexpr int
    RANK_ALLIANCE_MAX_SHOW = 100,  RANK_MAX_SHOW = 150, RANK_MILITARY_MAX_SHOW = 200, RANKING_DISPLAY_NUM = 5, PYRAMID_SHOW_MIN_FLOOR = 5,
    PYRAMIDBATTLE_MAX_SHOW = 2000;

// --- Wishing fountain
inline constexpr int
    TREASUREHUNT_ADD_TIMES = 101, TREASUREHUNT_COST_GOLD_MAX = 100, TREASUREHUNT_MIN_GOLD_COST = 2, TREASUREHUNT_CRITICAL_MAX = 10;

// --- Stamina: added, spent, or needed at least
inline constexpr int
    HP_SKILL_ADD = 30, HP_MONSTER = -5, HP_BOSS = -20, HP_MIN_MONSTER_CHEST = 5, HP_MIN_CHRISTMAS_TREE = 10, HP_MIN_BOSS = 20;

// --- Red packets: gold in one, and in how many shares
inline constexpr int REDBAG_GOLD_MIN = 50, REDBAG_GOLD_MAX = 5000, REDBAG_GOLD_SEND_MIN = 10, REDBAG_GOLD_SEND_MAX = 50;

// --- Rewards and recharge
inline constexpr int
    GROWUPFUND_AWARD_GOLD = 52000,  VALUE_REBATE_AWARD_GOLD = 78993,      RECHARGE_ACCOUNT_FIRST_GOLD = 6000,
    RECHARGE_DAY_FIRST_GOLD = 2700, TOTAL_ACTIVITY_MAX_POINTS = 10000000, LUCKY_TREASURE = 50,
    LUCKYDAY_TOTAL_TIMES = 3,       LUCKYDAY_EACHTIME = 60;

// --- Heroes
inline constexpr int
    HEROTRIAL_COST_POINTS = 1,  HEROTRIAL_TOTAL_COUNT = 6, HEROTRIAL_VIP8_GET_POINTS = 2, HEROBOSS_SINGLE_SCORE = 10,
    HEROBOSS_GROUP_SCORE = 100, LORD_SKILL_QIANRU = 13032, MULTI_AWAKE_MIN = 2,           MULTI_AWAKE_MAX = 5;

// --- Items
inline constexpr ItemId
    LEGEND_WASHFACE_STONE = 220006,        NEBULA_WASHFACE_STONE = 203701,   NEBULA_ORANGE_BLUEPRINT = 203801,
    ITEM_BATTLEEXCLUSIVE_SPEEDUP = 310001, ITEM_REMAINSWAR_SPEEDUP = 310701, ITEM_ATLANTISWAR_SPEEDUP = 311501,
    HERO_FESTIVAL_TICKET = 820301;
inline constexpr int BAG_GROUP_ITEM_MAXCOUNT = 999, BAG_ONE_ITEM_MAX_COUNT = 6000000;

// --- Arena
inline constexpr int ARENA_DRILL_LEVELLIMIT = 16, ARENA_GROUPCHANGE_LOCAL_COUNTS = 20, ARENA_GROUPCHANGE_GLOBAL_COUNTS = 5;
inline constexpr int ARENA_DAY_SEND_COUNTS = 5;     // fights a day

// --- Other
inline constexpr int
    MERCHANTE_REFRESH_MIN_GOLD = 5, PET_FEED_COUNT_ONCE = 20, MAIL_WARMING_MAX_COUNT = 80, MAX_COLLECT_NUM = 100,
    MIN_CAR_LV = 1,                 MAX_CAR_LV = 5,           GOLD_CAR_COST = 2500,        MEDAL_MIN_STAR_SHOW = 3,
    MEDAL_MAX_STAR_SHOW = 5,        MEDAL_TOTAL_STAR = 371,   MAX_PIGEON_SEND = 10,        RECOVER_ONE_EXPLORE_POINT_TIME = 180,
    AREA_BORDER_LEN = 5,            SWEEP_COST_ACTION = 24,   EPIC_WAR_MAX_ACTION = 240,   EPIC_MAX_BUY_COUNT = 10,
    EXPOSTULATION_INTERVAL = 20;

// --- Answers that the player gave in boxes with a check box. They last until the program ends.
inline bool
    IS_FIRST_TIME_COST_GOLD_BUILDING = true,        // finishing a building for gold asks first
    IS_SELECT_LOGIN_NOTICE = true,                  // that question's check box
    IS_LEVEL_4_WASH_FACE_USED_CONFIRM = false,      // refining equipment
    IS_TEN_WASH_FACE_USED_CONFIRM = false,          // refining it ten times
    IS_COMPOUND_ORANGE_MATERIALS = false,           // merging orange materials
    IS_BLOCK_USERS_CHAT = true,                     // blocking a player when the list is full warns first
    IS_BIG_DINNER_POP_REWARD = true;
// clang-format on
