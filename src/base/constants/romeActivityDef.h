#pragma once
#include "base/constants/edition.h"

// The Rome activity: an alliance holds its cities against Roman troops.

namespace gRomeActivityState { inline constexpr int CLOSE = 1, OPEN = 2; }
/// The alliance's own run.
namespace gAllianceRomeActivityState { inline constexpr int NOT_OPEN = 1, RUNNING = 2, FINISH = 3; }
namespace gRomeActivityRankType { inline constexpr int MEMBER_RANK = 1, ALLIANCE_RANK = 2; }
/// The player's part in it.
namespace gRomeActivityFlag { inline constexpr int NO_JOIN = 1, JOIN_ING = 2, JOIN_ED = 3, TO_GET_REWARD = 4; }
namespace gRomeActivityGiftLevel { inline constexpr int JUNIOR = 1, MIDDLE = 2, SENIOR = 3, SUPPER = 4, PERFECT = 5; }
inline constexpr int
    ROME_ACTIVITY_MAX_LEVEL = 10,
    ROME_ACTIVITY_TOTAL_TIMES = 16,             // attacks,
    ROME_ACTIVITY_TIMES_ATKTIME = 240,          // so many seconds apart
    ROME_ACTIVITY_LORD_FAILED_MAX = 2;          // lost ones, and the player is out
inline constexpr double ROME_ACTIVITY_ARMY_RATE = 0.7;
inline constexpr TextValue ROME_ACTIVITY_ATTACK_KEY = "ROME_ACTIVITY_ATTACK_KEY";
