#pragma once
#include <cstdint>

/// Rush activities of a young city, with the type of their tasks.
namespace gEventRushActivityID {
inline constexpr int64_t fullStrengthRush = 9001115, buildRush = 9001116, developmentRush = 9001117, trainRush = 9001118;
}
constexpr int gEventRushTaskType(int64_t activityID) {
    return activityID < gEventRushActivityID::fullStrengthRush || activityID > gEventRushActivityID::trainRush
               ? 0
               : static_cast<int>(activityID - gEventRushActivityID::fullStrengthRush) + 1;
}
namespace gEventRushTaskStatus { inline constexpr int TASK_STATUS_DOING = 1, TASK_STATUS_COMPLETE = 2, TASK_STATUS_COMPLETE_DONE = 3; }
/// What a sunset task asks for.
namespace gSunsetConditionType {
inline constexpr int LOGIN_DAY = 1, ATTACK_MONSTER_TIMES = 2, TRAIN_SOLDIER = 3, ATTACK_MOMSTER_PALACT = 4, USE_GOLD = 5;
}
