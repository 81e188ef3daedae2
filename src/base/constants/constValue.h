#pragma once
#include <cstdint>
#include <string_view>

#include "base/constants/edition.h"

struct LengthLimit {
    int min, max;
};

/// Rules of the economy, the alliances and the connection. Times in seconds, prices in gold.
namespace gConstValue {
inline constexpr bool IS_DEBUG_SERVER = false;

// --- Building, army, resources
inline constexpr int
    MAX_ARMY = 1000000000,                      // soldiers of one kind; no training beyond it
    OPEN_BUILD_CHARGE_QUEUE_GOLD = 250,         // price of one paid builder
    OPEN_BUILD_CHARGE_QUEUE_TIME = 172800,      // how long he works: BUILDER_WORK_TIME days
    BUILD_FREE_SPEEDUP_TIME = 300,              // so little left is finished for free
    LORD_RESET_SKILL_POINT = 1000,              // price of a skill reset without the item
    INITIATIVE_SKILL_TRAP_ADD_COUNT = 100,
    INITIATIVE_SKILL_RES_ADD_HOURE = 1,
    DEFAULT_EXP_ARMY_COUNT = 1000,
    DEFAULT_EXP_ARMY_QUEUE = 1,
    RES_MAX_EVERYDAY = 500000000,
    RES_MAX_TOTAL = 1500000000,
    MAX_GOLD_COUNT = 99999999,
    TIME_SYNC_INTERVAL = 60,
    ARMY_COST_FOOD_INTERVAL = 5;
inline constexpr int64_t RES_MAX_TOTAL_IN_LEGEND = 5000000000;
inline constexpr double                         // shares of what something cost or took
    BUILD_DEMOLISH_TIME_COEFFICIENT = 0.5,
    UNIT_ARMY_CURE_TIME = 0.05,
    UNIT_ARMY_CURE_COSTRES = 0.5,
    CANCEL_ARMYTRAIN_BACKRES_RATE = 0.5,
    CANCEL_BUILD_UPGRADE_BACKRES_RATE = 0.5,
    CANCEL_ARMY_CURE_BACKRES_RATE = 0.5;

// --- Alliance
inline constexpr int
    ALLIANCE_CREATE_ALLIANCE_GOLD = 200,        // price below castle level CASTLE_LV6_LIMITED
    ALLIANCE_INIT_MEMBER_LIMIT = 50,
    ALLIANCE_APPLY_LIMIT = 200,
    ALLIANCE_INVITE_LIMIT = 200,
    ALLIANCE_NOTICEINVITEGOLD = 200,
    ALLIANCE_FIRST_JOIN_SEND_GOLD = 200,
    ALLIANCE_LEADER_LOGOUT_DAY_TO_SECOND = 604800,      // a leader away for longer (7 days) can be replaced
    ALLIANCE_REPLACE_LEADER_GOLD = 1000,
    ALLIANCE_MODIFY_ALLIANCE_FLAG_GOLD = 1000,
    ALLIANCE_MODIFY_FLAG_COST_GOLD = 1000,
    ALLIANCE_MODIFY_ALLIANCE_NAME_GOLD = 500,
    ALLIANCE_MODIFY_ALLIANCE_ABBT_GOLD = 200,
    ALLIANCE_ARMY_PEOPLE_COUNT = 3,
    ALLIANCE_LOG_MAX_COUNT = 100,
    ALLIANCE_BATTLE_RECORD_COUNT = 200,
    ALLIANCE_BATTLE_RECORD_GET_COUNT = 20,
    ALLINCE_MESSAGE_MAX_COUNT = 200,
    ALLIACNE_MSG_GET_COUNT = 20,
    ALLIANE_STORE_RECORD_MAXSIZE = 20;
inline constexpr LengthLimit
    ALLIANCE_MANIFESTO_LENGTH{1, 200}, ALLIANCE_ANNOUNCEMENT_LENGTH{1, 200}, ALLIANCE_MESSAGE_LENGTH{1, 200},
    ALLIANCE_NAME_LENGTH{3, 20},       ALLIANCE_ABBR_LENGTH{3, 3},           ALLIANCE_RANK_NAME_LENGTH{3, 10};

// Donations: members of less than four hours may not donate to science, the beast or prosperity.
inline constexpr int
    ALLIANCE_DONATE_NEE_JOIN_ALLIANCE_TIME = 14400,
    ALLIANCE_PROSPERITY_DONATE_NEE_JOIN_ALLIANCE_TIME = 14400,
    ALLIANCE_DONATE_CD_TIME = 14400,
    ALLIANCE_DONATE_CD_TIME_EVERYTIME = 720;
inline constexpr double ALLIANCE_MIDDLE_DONATE_OPEN_RATE = 0.35, ALLIANCE_SENIOR_DONATE_OPEN_RATE = 0.1;

// --- Plunder activity
inline constexpr int SNATCH_CALCULATE_TIME = 1800, SNATCH_MAX_ROUNDINDEX = 4;
inline constexpr TextValue SNATCH_PLAYER_BUYCOUNT_RECORD = "SNATCH_PLAYER_BUYCOUNT_RECORD_%d";

// --- Connection
inline constexpr int
    HEARTBEAT_INV = 20,                         // a sign of life so often; the connection is lost when
    HEARTBEAT_TIMEOUT_TIMES = 3,                // so many in a row stay unanswered
    HEARTBEAT_LOG_TIME = 30,
    HEARTBEAT_SEND_LOG_MAX_OFFSET = 50,
    SWITCH_CHECK_TIME = 2;
inline constexpr EditionValue GAME_LOGIN_TIME_OUT{.yul = 60, .wib = 30};
/// Host that shows whether there is a network at all (environment GAME_NETWORK_TEST_HOST).
std::string_view network_test_host();
}
