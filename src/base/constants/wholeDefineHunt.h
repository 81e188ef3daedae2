#pragma once
/// The alliance hunt: a shooting game against prey. Times in seconds.
inline constexpr int
    HUNTING_MAX_TIMES = 3,              // battles a day
    HUNTING_ROUND_TIME = 90,
    HUNTING_STRAFE_MODE_TIME = 6,       // full power lasts so long
    HUNTING_MAX_ARROW = 25,
    HUNTING_MAX_ENERGY = 5,             // brings full power
    HUNTING_DE_ENERGY_POINT = 3,        // so many shots without a hit at the head cost one energy
    HUNTING_MAX_KILL_POINT = 5000,      // times the heroes' rate: the most points, awards apart
    HUNTING_MIN_CASTLE = 4;

namespace HUNTING_STATE { inline constexpr int STATE_HUNTING = 1, STATE_FINISH = 2; }
/// SUPER_ATTACK: at the head.
namespace HUNTING_HIT_TYPE { inline constexpr int NORMAL_ATTACK = 1, SUPER_ATTACK = 2; }
namespace ATTACK_TYPE { inline constexpr int ATTACK_NONE = 0, ATTACK_HEAD = 1, ATTACK_BODY = 2; }
namespace HUNTING_POWER_MODE { inline constexpr int NORMAL = 1, FULL = 2; }
/// How fast the prey moves: FAST at full power.
namespace gAllianceHuntSpeedMode { inline constexpr int NORMAL = 1, FAST = 2; }
namespace HUNTING_RANK_TYPE { inline constexpr int PLAYER = 1, ROBOT = 2; }
/// The list that a row stands in.
namespace HUNTING_RANK_NODE_TYPE { inline constexpr int CHALLENGE = 1, RANK = 2; }
inline bool gAllianceHuntDebug = false;     // the developer console's switch, read when a battle opens
