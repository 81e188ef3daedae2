/*
 * Names the numbers for the war's states, matching, results, scoring and rewards, together with
 * its durations and limits. It holds constants only and no logic. The two receive statuses start
 * at 0 and the other groups at 1, so a zeroed value means not received in the former and matches
 * no name in the latter.
 */
#pragma once
// The conquest war between two kingdoms. Times in seconds.

namespace gConquestWarState { inline constexpr int LOCK = 1, WAITING = 2, NOT_MATCH = 3, PREPARE = 4, OPENING = 5; }
namespace gConquestWarMatchState { inline constexpr int SUCCESS = 1, FAILED = 2; }
namespace gConquestWarMatchGroup { inline constexpr int GROUP1 = 1, GROUP2 = 2; }
/// Matched by the server, or as somebody set it.
namespace gConquestWarMatchType { inline constexpr int AUTO = 1, CONF = 2; }
namespace gConquestWarKingdomBattleState { inline constexpr int NOT_BATTLE_IN = 1, BATTLE_IN = 2; }
namespace gConquestWarIsFinish { inline constexpr int NOT_FINISH = 1, FINISH = 2; }
namespace gConquestWarResult { inline constexpr int WIN = 1, LOSE = 2; }
/// What earns points.
namespace gConquestWarScoreEventTp {
inline constexpr int KILL_ENEMY = 1, COLLECT_RESOURCE = 2, KILL_MONSTER = 3, OCCUPY_PALACE = 4, HELP_PALACE = 5;
}
namespace gConquestWarStageRewardType { inline constexpr int PERSON = 1, ALLIANCE = 2; }
namespace gPersonReceiveStatus { inline constexpr int NO_RECEIVE = 0, HAVE_RECEIVED = 1; }
namespace gAllianceReceiveStatus {
// Non-zero does not mean received here, unlike in the person's status: 1 is CANNOT_RECEIVE.
inline constexpr int NO_RECEIVE = 0, CANNOT_RECEIVE = 1, RECEIVE_IN_NOW_ALLIANCE = 2, RECEIVE_IN_BEFORE_ALLIANCE = 3;
}

// In days the three times are 120, 1 and 2.
inline constexpr int
    CONQUESTWAR_LOCK_TIME = 10368000,
    CONQUESTWAR_OPENING_TIME = 86400,
    CONQUESTWAR_WIN_BUFF_LASTTIME = 172800,     // the winning kingdom's buff
    CONQUESTWAR_PERSIONAL_SCORE_RANK_START = 0,
    CONQUESTWAR_PERSIONAL_SCORE_RANK_END = 99,  // 100 places
    CONQUESTWAR_MATCH_RECORD_MAXCOUNT = 5;
// Kept out of the int group above, where both values would be cut to 0.
inline constexpr double CONQUESTWAR_HOSTPITAL_MAX_CAPACITY_ADD_VALUE = 0.5, CONQUESTWAR_PALACE_OCCUPIED_KINGDOMSCORE_RATE = 0.3;
