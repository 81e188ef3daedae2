/*
 * Numbers the states, conditions and groups of the new kingdom's tasks, and names the items of two
 * award boxes. All but the boxes are plain ints, so the compiler doesn't notice when a value of
 * one set is used for another.
 */
#pragma once
#include "base/constants/edition.h"
#include "base/constants/gameIDDef.h"

// clang-format off

// Tasks for the players of a new kingdom.

namespace gKingRisesActivityStatus { inline constexpr int CLOSE = 1, PREPARE = 2, OPEN = 3, CALCULATE = 4; }
namespace gKingRisesTaskStatus {
// TIME_OUT is the highest value, so a test for "at least COMPLETE" would let in tasks that ran out
// of time.
inline constexpr int TASK_STATUS_DOING = 1, TASK_STATUS_COMPLETE = 2, TASK_STATUS_COMPLETE_DONE = 3, TASK_STATUS_TIME_OUT = 4;
}
/// What a task asks for.
namespace gKingRisesConditionTypeDef {
// Runs from 1 to 27 without a gap.
inline constexpr int
    LOGIN_DAY = 1,            BUILD_BUILDDING = 2,          BUILD_UPGRADE = 3,     ATTACK_MONSTER_LEV = 4,  ATTACK_MONSTER_TIMES = 5,
    TRAIN_SOLDIER = 6,        ALLIANCE_HELP = 7,            CITY_RESOURCE = 8,     RESEARCH_TIMES = 9,      PET_AMOUNT = 10,
    PET_FEED_TIMES = 11,      PET_LEVEL = 12,               DISCOUNT_STORE = 13,   WISH_RESOURCE = 14,      COLLECT_RESOURCE = 15,
    FIGHTING = 16,            HERO_TRIAL = 17,              ALLIANCE_DONATE = 18,  USE_SPEED_UP = 19,       EXERT_TIREDNESS = 20,
    WIN_SIEGE_BATTLE = 21,    TRAIN_UPLEV_SOLDIER = 22,     PYRAMID = 23,          ESCORT_TIMES = 24,       ESCORT_PLUNDER = 25,
    MONSTERPALACE_KILL = 26,  BUILD_UPGRADE_RESOURCE = 27;
}
/// Groups of tasks.
namespace gKingRisesFormType {
// Ids go up in steps of 100. LOGIN_DAY, TRAIN_SOLDIER and ALLIANCE_HELP are names of conditions
// too, with other numbers: TRAIN_SOLDIER is 6 there and 4105500 here.
inline constexpr int
    LOGIN_DAY = 4105100,      CASTLE_UPGRADE = 4105200,  KILL_MONSTER = 4105300,      ARMY_EQUIP_UPGRADE = 4105400,
    TRAIN_SOLDIER = 4105500,  ALLIANCE_HELP = 4105600,   RESOURCE_FIND = 4105700,     TECH_RESEARCH = 4105800,
    PET_FEED = 4105900,       TRADE_BUSINESS = 4106000,  RESOURCE_COLLECT = 4106100,  POWERFUL = 4106200,
    HELP_EACH = 4106300,      BETHEONE = 4106400,        WORLD_BATTLE = 4106500;
}
inline constexpr ItemId NEW_KING_RISES_AWARD_BOX = 706201;
// Differs by edition, while the box above has one id for both.
inline constexpr EditionValue NEW_YEAR_BBQ_AWARD_BOX{.yul = 829201, .wib = 825701};
// clang-format on
