/*
 * Numbers the types, kinds and states of quests, three separate sets of plain ints.
 */
#pragma once

// clang-format off

/// What a quest asks for.
namespace gQuestType {
// Types jump from NONE to 25 and run on to 42, so they don't serve as indexes from 1. OPERATION is
// 40 here but 3 as a kind.
inline constexpr int
    NONE = 0,                 BUILD_BUILDING = 25,      UPGRADE_BUILDING = 26,    DEFENCE = 27,               ATTACK_LORD = 28,
    ATTACK_THE_MONSTER = 29,  ATTACK_MONSTER_NUM = 30,  UPGRADE_LORD = 31,        GATHER_THE_RESOURCE = 32,   RESOURCE_OUTPUT = 33,
    EXPLORE = 34,             RESEARCH_TECH_NUM = 35,   TRAIN_THE_SOLDIERS = 36,  UNLOCK_EMPTY_AREA = 37,     RESEARCH_THE_TECH = 38,
    EQUIPMENT = 39,           OPERATION = 40,           PET_TOTAL_LEVEL = 41,     UPGRADESTAR_BUILDING = 42;
}
namespace gQuestKind { inline constexpr int NORMAL = 1, RECOMMENDED = 2, OPERATION = 3; }
namespace gQuestStatus { inline constexpr int NONE = 0, NOT_BEGIN = 1, PERFORMING = 2, COMMIT = 3, FINISH = 4; }
// clang-format on
