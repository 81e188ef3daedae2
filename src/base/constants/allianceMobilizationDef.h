/*
 * Names the states, choices and limits of the mobilization: the phase of the event, whether player
 * and alliance may take part, how a task stands, what is done with it and what it asks for. All
 * are plain ints, so the compiler does not notice a number from one namespace used where another
 * is meant.
 */
#pragma once

// clang-format off
// Alliance mobilization: the members of an alliance do tasks for points.

namespace gMobilizationActivityStatus {
inline constexpr int ACTIVITY_PREPAREING = 1, ACTIVITY_OPEN = 2, ACTIVITY_CALCULATE = 3, ACTIVITY_CLOSE = 4;
}
/// Why a player may not take part; STATUS_NORMAL: he may.
namespace gMobilizationAliStatus {
// Every value is nonzero, the refusals too, so a bare truth test would let everyone in; compare
// with STATUS_NORMAL.
inline constexpr int
    STATUS_NORMAL = 1,               STATUS_NOT_CASTLE_NOTENOUGH = 2,            STATUS_ALLIANCE_UNORGANIZED = 3,
    STATUS_NOT_ORIGIN_ALLIANCE = 4,  STATUS_NOT_ORIGIN_ALLIANCE_AND_NO_ALI = 5,  STATUS_NOT_JOIN_WHEN_START = 6;
}
/// Whether his alliance takes part.
namespace gMobiCurAliStatus { inline constexpr int CUR_ALI_ACTIVE = 1, CUR_ALI_INVALID = 2; }

namespace gMobilizationTaskStatus {
// The value for no task is 6, not 0, so a field left at zero matches none of these states.
inline constexpr int
    TASK_STATUS_DOING = 1,     TASK_STATUS_COMPLETE = 2,    TASK_STATUS_COMPLETE_DONE = 3,
    TASK_STATUS_TIME_OUT = 4,  TASK_STATUS_TASK_ABORT = 5,  TASK_STATUS_TASK_NIL = 6;
}
/// The player's task, or one that nobody has taken yet.
namespace gMobilizationTaskType { inline constexpr int USER = 1, ALLIANCE = 2; }
namespace gMobilizationOperateType {
// Not to be mixed with the task's status: 2 is an abort here, but TASK_STATUS_COMPLETE there.
inline constexpr int OPERATE_ACCEPT = 1, OPERATE_ABORT = 2, OPERATE_COMMIT = 3, OPERATE_DELETE = 4, OPERATE_BUYTIMES = 5;
}
/// What a task asks for.
namespace gMobiMissionTypeDef {
// The training tasks run infantry, archer, cavalry, chariots, while gArmyClass puts cavalry before
// archers. They can't be worked out from the class: 12 + 2 - 1 for cavalry gives 13, the archers'
// task.
inline constexpr int
    COLLECT_FOOD = 1,            COLLECT_WOOD = 2,          COLLECT_IRON = 3,                COLLECT_MITHRIL = 4,
    ATTACK_MONSTER = 5,          UPGRADE_BUILD = 6,         RESEARCH_TECHNOLOGY = 7,         GIVE_FLOWER = 8,
    FORGING_EQUIP = 9,           MERGE_MATERIAL = 10,       CURE_SOLDIER = 11,               TRAIN_ARMY_INFANTRY = 12,
    TRAIN_ARMY_ARCHER = 13,      TRAIN_ARMY_CAVALRY = 14,   TRAIN_ARMY_CHARISTS = 15,        BUILD_TRAP = 16,
    LOGIN_REWARD = 17,           ALLIANCE_HELP = 18,        ARMY_HELP = 19,                  RESOURCE_HELP = 20,
    ALLIANCE_DONATE = 21,        TIME_REWARD = 22,          WISH_RESOURCE = 23,              DISCOUNT_STORE = 24,
    HERO_TRIAL = 25,             PYRAMID = 26,              BADGEEXCHANGE = 27,              FEED_PET = 28,
    COST_GOLD = 29,              COLLECT_GOLD = 30,         BUY_GIFT = 31,                   RECHARGE_GOLD = 32,
    RECRUIT_SOLDIERS = 33,       UPGRADE_BUILD_FIGHT = 34,  RESEARCH_TECHNOLOGY_FIGHT = 35,  RECRUIT_SOLDIERS_FIGHT = 36,
    ESCORT_TIMES = 37,           ESCORT_PLUNDER = 38,       MONSTERPALACE_KILL = 39,         ACTIVITY_BOX = 40,
    ALLIANCE_DONATE_SCORE = 41,  RESOURCE_HELP_NUM = 42;
}

namespace gMobilizationRankType { inline constexpr int ALLIANCE = 1, PLAYER = 2; }
namespace gMobilizationKingStatus { inline constexpr int KING_JOIN = 1, KING_OFF = 2; }
namespace gMobilizationMatchDef {
// MATCH_LEV_MAX is one above MATCH_LEV_4, so a loop up to and including it also visits 5.
inline constexpr int MATCH_LEV_1 = 1, MATCH_LEV_2 = 2, MATCH_LEV_3 = 3, MATCH_LEV_4 = 4, MATCH_LEV_MAX = 5;
}
inline constexpr int
    MOBILIZATION_CASTLE_NEED = 10,              // castle level
    MOBILIZATION_MEMBER_NEED = 25,
    MOBILIZATION_MIN_MEMBER = 1,
    MOBILIZATION_BUY_COST = 500,                // gold for more tasks
    gMobilizationMissionRegenerate = 180,       // seconds until a new task
    MOBILIZATION_UNLOCK_TIME = 6480000;
// clang-format on
