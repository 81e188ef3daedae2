#pragma once

// clang-format off
/// What earns a kingdom experience.
namespace gKingdomLevelExpSource {
inline constexpr int
    COLLECT_RES = 1,          USE_GOLD = 2,  KILL_MONSTER = 3,         TRAIN_NORMAL_SOLDIER = 4,
    TRAIN_ELITE_SOLDIER = 5,  BUILD = 6,     RESEARCH_TECHNOLOGY = 7,  BUILD_STAR = 9;
}
namespace gKingdomLevelLogType { inline constexpr int LOG_EVENTS = 1, LOG_HISTORY = 2; }
// clang-format on
