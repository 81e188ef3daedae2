/*
 * Numbers for the spice feast's states, its tasks and what they ask for, and the item that is its
 * spice. The groups of tasks are an alias of those in newKingRisesDef.h, so a change there changes
 * the feast too.
 */
#pragma once
#include "base/constants/edition.h"
#include "base/constants/newKingRisesDef.h"

// clang-format off

// The spice feast: tasks that earn spice.

namespace gSpiceFeastActivityStatus { inline constexpr int CLOSE = 1, PREPARE = 2, OPEN = 3, CALCULATE = 4; }
namespace gSpiceFeastTaskStatus {
inline constexpr int TASK_STATUS_DOING = 1, TASK_STATUS_COMPLETE = 2, TASK_STATUS_COMPLETE_DONE = 3, TASK_STATUS_TIME_OUT = 4;
}
/// What a task asks for.
namespace gSpiceFeastConditionTypeDef {
// A task's condition is told by number alone, so a new one takes the next free number, 22.
inline constexpr int
    LOGIN_DAY = 1,                  COLLECT_RESOURCE_TIMES = 2,  COLLECT_RESOURCE = 3,         EXERT_TIREDNESS = 4,
    USE_ADVANCE_MARCH_SPEEDUP = 5,  ATTACK_MONSTER_TIMES = 6,    ESCORT_TIMES = 7,             ESCORT_ROB_TIMES = 8,
    MONSTERPALACE_KILL = 9,         PYRAMID = 10,                PYRAMID_MAX = 11,             USE_GOLD = 12,
    USE_SPEED_UP = 13,              DISCOUNT_STORE = 14,         TRAIN_SOLDIER = 15,           ALLIANCE_HELP = 16,
    OPEN_ALLIANCE_TREASURE = 17,    WISH_RESOURCE = 18,          EPIC_WAR_EXPLORE_POINT = 19,  ALLIANCE_HUNTING_SCORE = 20,
    INNER_COLLECT_RESOURCE = 21;
}
/// Groups of tasks.
namespace gSpiceFeastFormType = gKingRisesFormType;
// The item's id differs between the editions, so it must be resolved by edition and not compared
// with one fixed number.
inline constexpr EditionValue SPICE_ITEM{.yul = 816301, .wib = 813701};
// clang-format on
