/*
 * Numbers the properties that an achievement can raise, from 1 to 30 without gaps or repeats.
 */
#pragma once

// clang-format off
/// What an achievement raises.
namespace gAchieveProperty {
// These are plain ints, so they can be compared with numbers from data without a cast, but the
// compiler won't notice a number given twice or one meant for another list. `inline` lets many
// sources include the header and share one definition of each.
inline constexpr int
    SOLDIER_ATTACK = 1,                         SOLDIER_DEFENSE = 2,                   SOLDIER_TRAIN_SPEED = 3,
    MARCH_SPEED = 4,                            BUILD_BUILDING_SPEED = 5,              RESOURCE_OUTPUT = 6,
    MARCH_MONSTER_SPEED = 7,                    WOUNDED_SOLDIER_LIMIT = 8,             FORGE_EQUIPMENT_SPEED = 9,
    SOLDIER_HP = 10,                            RESOURCE_PROTECT_BOOST = 11,           SOLDIER_LOAD = 12,
    CURE_SOLDIER_SPEED = 13,                    MARCH_LIMIT_BOOST = 14,                WISH_RESOURCE_BOOST = 15,
    LORD_NAME_DRESS_UP = 16,                    MARCH_EFFECT = 17,                     HERO_UPGRADE_SPEED = 18,
    EXECUTE_WAITING_TIME = 19,                  HERO_CAPTURE_PRO = 20,                 HERO_NOT_CAPTURED_PRO = 21,
    REINFORCEMENTS_MAX_COUNT = 22,              TRANDFORM_WOUNDED = 23,                BRIGHT_STRENGTHEN_TIME_REDUCE = 24,
    BEACON_TOWER_OCCUPY_NEED_TIME_REDUCE = 25,  CHECKPOINT_LIST_AMBER_EXTRA_GET = 26,  PALACE_LIST_AMBER_EXTRA_GET = 27,
    EXPLOITS_CALCULATION_RATE_ADD = 28,         RADIANCE_WAR_STAR_SHINE_YIELD = 29,    RADIANCE_WAR_AMBER_YIELD = 30;
}
// clang-format on
