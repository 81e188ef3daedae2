/*
 * Names the codes with which requests are answered, 0 standing for no error. They come in blocks
 * by subject: general ones up to 22, building and queues from 1001, the backpack from 2001, then
 * names, alliance, arena, wars between kingdoms and the fountain with the friends' treasure from
 * 50001 to 54004, and the embedded realm from 90001. There are only numbers here, no texts for the
 * player and no logic.
 */
#pragma once
#include "base/records/ids.h"

// clang-format off

/// The server's answers to requests.
namespace gErrDef {
// The values are written out instead of counted, so entries can be moved without changing a code.
// Mind the gap: 20 is followed by 22, and 21 has no name. This block mixes the prefixes Err_ and
// ERR_, while the later ones use Err_ throughout; C++ tells upper from lower case, so a name has
// to be copied exactly, odd spellings included.
inline constexpr ErrCode
    Err_None = 0,                  Err_SERVICE_EXCEPTION = 1,  Err_RESOUCH_NOT_REACH = 2, Err_GOLD_NOT_REACH = 3,
    Err_BUY_GOOD_FAILED = 4,       Err_CMD_NOT_FOUND = 5,      Err_CLIENT_EXCEPTION = 6,  Err_ILLEGAL_PARAMS = 7,
    Err_NOT_IN_THIS_KINGDOM = 8,   ERR_LOCAL_CONFIG_ERROR = 9, Err_No_More_Data = 10,     ERR_PLAYER_ONLINE = 11,
    ERR_MODULE_SWITCH_CLOSE = 12,  ERR_REQ_FREQUENTLY = 13,    ERR_REQ_BE_SHIELDED = 14,  ERR_ITEM_INVALID = 15,
    ERR_CASTLE_LV_NOT_ENOUGH = 16, ERR_ACTIVITY_TEST = 17,     ERR_KINGDOM_NOT_MEET = 18, ERR_AWARD_HAVE_GET = 19,
    ERR_ACTIVITY_NOT_OPEN = 20,    ERR_NO_PERMISSION = 22;

// --- Building and queues
inline constexpr ErrCode
    Err_QUEUE_BUSY = 1001,                    Err_CHARGE_QUEUE_TIME_NOT_REACH = 1002,   Err_PRECOND_NOT_REACH = 1003,
    Err_MAX_BUILD = 1004,                     Err_BUILDSTATE_NOT_NORMAL = 1005,         Err_BUILD_CANNOT_DEMOLISH = 1006,
    Err_DEMOLISH_CANNOT_DEMOLISH = 1007,      Err_TOOLS_NOT_REACH = 1008,               Err_INDEX_NOT_MATCH = 1009,
    Err_QUEUE_NOT_FOUND = 1010,               Err_QUEUE_FREE_TIME_NOT_REACH = 1011,     Err_GROUND_AREA_IS_OPEN = 1012,
    Err_GROUND_AREA_TYPE = 1013,              Err_CUR_DAY_RES_MAX = 1014,               Err_RES_TOTAL_MAX = 1015,
    Err_BUILD_NOT_FOUND = 1016,               Err_RES_BUILD_IS_IN_DOUBLE_BUF = 1017,    Err_GROUND_INDEX_UNLOCK = 1018,
    Err_QUEUE_CANNOT_CANCEL = 1019,           Err_INDEX_HAVE_BUILD = 1020,              Err_UID_NOT_LEGAL = 1021,
    Err_NOT_LESS_3_LV = 1022,                 Err_BUILDING_LV_LOCK = 1023,              Err_BUILD_LEVEL_MAC = 1024,
    Err_BUILD_MASTERY_IS_UNLOCK = 1025,       Err_BUILD_MASTERY_STAR_NOT_ENOUGH = 1026, Err_BUILD_MASTERY_IS_UPGRADING = 1027,
    Err_SPEED_ITEM_TYPE_ERROR = 1028,         Err_QUEUE_CANNOT_SPEED = 1029,            Err_ITEM_CANNOT_USE_DRAWING = 1030,
    Err_CANNOT_RECEIVE_DRAWING_REWARD = 1031, Err_PER_STAR_NOT_REACH = 1032,            Err_BUILD_STAR_LEVEL_MAC = 1033;

// --- Backpack
inline constexpr ErrCode
    Err_BACKPACK_IS_FULL = 2001,            Err_ITEM_COUNT_IS_LIMIT = 2002,         Err_ITEM_IS_NOT_ENOUGH = 2003,
    Err_ITEM_USE_COUNT_IS_LIMIT = 2004,     Err_CASTLE_LEVEL_IS_NOT_REACHED = 2005, Err_LORD_LEVEL_IS_NOT_REACHED = 2006,
    Err_RESOURCE_BUFF_ALREADY_EXIST = 2007;

// Blocks from 50001 on are numbered by us.

// --- Names of players and teams
inline constexpr ErrCode
    Err_NICKNAME = 50001, Err_NICKNAME_BRACKET = 50002, Err_NICKNAME_IIIEGAL_CHARACTER = 50003, Err_NICKNAME_MIN_SIZE = 50004;

// --- Alliance
inline constexpr ErrCode
    Err_ALLIANCE_ABBR_ILLEGAL = 51001,       Err_ALLIANCE_CREATE_INPUT_IIIEGAL_CHARACTER = 51002, Err_ALLIANCE_CREATE_INPUT_LENS = 51003,
    Err_ALLIANCE_NAME_HAVE = 51004,          Err_ALLIANCE_NAME_ILLEGAL = 51005,                   Err_ALLIANCE_NAME_LENGTH = 51006,
    Err_ALLIANCE_NOT_FOUND_ALLIANCE = 51007, Err_ALLIANE_ABBR_HAVE = 51008;

// --- Arena
inline constexpr ErrCode
    Err_ARENA_CHALLENGE_TIMES_NOT_ENOUGH = 52001, Err_ARENA_DATA_CHANGED = 52002, Err_ARENA_NOT_FIND_PLAYER = 52003,
    Err_ARENA_RANK_CHANGE = 52004;

// --- Wars between kingdoms
inline constexpr ErrCode
    Err_ATLANTIS_WAR_MEMBER_CLASS_HAS_CHANGED = 53001, Err_ATLANTIS_WAR_NOT_ADMIN = 53002, Err_RUINS_WAR_HAS_MASS_QUEUE = 53003;

// --- Wishing fountain, treasure of friends
inline constexpr ErrCode
    Err_FB_TREASURE_HELPED = 54001,                  Err_FB_TREASURE_LTZDID_ERROR = 54002, Err_FB_TREASURE_STATUS_ERROR = 54003,
    Err_TREVIFOUNTAIN_CAST_GOLD_TIMES_LIMIT = 54004;
// Bound to the other constant instead of repeating 54002, so both names stay equal if that number
// ever changes. It has to stand below the block that declares it. Code cannot tell the two names
// apart, and a switch may list only one of them as a case.
inline constexpr ErrCode Err_FB_TREASURE_QAMRID_ERROR = Err_FB_TREASURE_LTZDID_ERROR;       // its other name

// --- The embedded realm
// What a request would have changed could not be saved: the disk is full, the file or its folder is protected, the disk fails.
inline constexpr ErrCode
    Err_REALM_NOT_SAVED = 90001, Err_REALM_PROTECTED = 90002, Err_REALM_DISK_FAILED = 90003;
}
// clang-format on
