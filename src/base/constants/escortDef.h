#pragma once

// clang-format off
// Carts that players escort across the world map, with help from their alliance, while others rob them. Times in seconds.

/// What one player may do, and from which castle level on.
struct EscortLimits {
    int ESCORT_CITYLEVEL_MIN = 12, ESCORT_DAY_MAX = 2, ESCORT_ASSIST_DAY_MAX = 3, ESCORT_ROB_DAY_MAX = 4, ESCORT_ALLOW_ROBBED_ONCE_MAX = 3;
    bool operator==(const EscortLimits&) const = default;
};
/// Testers lift the limits with the setting GAME_BACK_DOOR, but only in a developer build.
constexpr EscortLimits escortLimits(bool developerBuild, bool backDoor) {
    return developerBuild && backDoor ? EscortLimits{3, 200, 300, 400, 300} : EscortLimits{};
}
const EscortLimits& gEscortLimits();

inline constexpr int
    ESCORT_CART_REFRESH_FREE_TIMES = 0,
    ESCORT_APPOINT_CART_COST_GOLD = 2500,               // to choose a cart
    ESCORT_ASSIST_INVITE_MSG_TIMEOUT = 30,              // for an answer
    ESCORT_ASSIST_ACCEPT_WAIT_ESCORT_TIMEOUT = 60,      // from there to the start
    ESCORT_ROB_RECOMMEND_NUM = 10;
inline constexpr double ESCORT_BEROBBED_RETRUN_TROOP_RATE_MAX = 0.3, ESCORT_BEROBBED_REWARD_RATE = 0.25;

namespace gEscortInviteStatus { inline constexpr int WAIT = 1, ACCEPT = 2, REJECT = 3; }
/// What the server reports: of help, of limits that start anew.
namespace gEscortAssistNotifyType {
inline constexpr int
    INVITE_RECEIVED = 1,                        INVITE_ACCEPTED = 2,                        INVITE_ACCEPTED_AND_SEND_TROOP = 3,
    INVITE_REJECTED = 4,                        INVITE_SEND_TIMEOUT = 5,                    INVITE_RECV_TIMEOUT = 6,
    INVITE_SEND_WAIT_SELF_ESCORT_TIMEOUT = 7,   INVITE_RECV_WAIT_OTHER_ESCORT_TIMEOUT = 8,  INVITE_RECV_INVALID_OTHER_ESCORT_ALREADY = 9,
    INVITE_SEND_DEL_FOR_SELF_ESCORT = 10,       INVITE_RECV_DEL_FOR_SELF_ASSIST = 11,       INVITE_RECV_REJECT = 12,
    INVITE_SEND_WAIT_SELF_ESCORT_INVALID = 13;
}
namespace gEscortNotifyType {
inline constexpr int RESET_CLOSEST_BUILD = 1, RESET_ESCORT_COUNT = 2, RESET_ASSIST_COUNT = 3, RESET_ROB_COUNT = 4;
}
/// What an invitation waits for.
namespace gEscortAssistTimerType {
inline constexpr int SEND_WAIT = 1, RECV_WAIT = 2, SEND_WAIT_SELF_ESCORT = 3, RECV_WAIT_OTHER_ESCORT = 4;
}

/// News of escorts, in the chat of the kingdom and of the alliance.
namespace gEscortIntelChannel { inline constexpr int KINGDOM = 1, ALLIANCE = 2; }
namespace gEscortIntelType { inline constexpr int ESCORT_WITH_MAX_LEVEL_CART = 1, OPEN_ALLIANCE_GAIN_PLUS = 2, ESCORT_ROB = 3; }
namespace gEscortIntel { inline constexpr int MSG_MAX = 300, MSG_TIMEOUT = 172800; }
// clang-format on
