/*
 * Collects the numbers, limits and column names that code for pets shares: ways to feed, advance
 * and exchange, the attributes that skills act on, and the keys of two configuration tables.
 * Several sets number similar things differently, so a value has meaning only together with the
 * set it comes from.
 */
#pragma once
#include "base/constants/edition.h"
#include "base/constants/gameIDDef.h"

// clang-format off

// Pets: feeding, advancing, exchange.

namespace gPetFeedType { inline constexpr int FREE = 1, GOLD = 2, TWENTY = 3, TOOL = 4; }
namespace gPetAdvanceType { inline constexpr int NORMAL = 1, ONEKEY = 2; }
namespace gPetHandbookStatus { inline constexpr int INVISIBLE = 0, VISIBLE = 1; }
namespace gPetAttrGroup { inline constexpr int TALENT = 1, SPECIAL_ADD = 2, SPECIAL_SEND = 3; }
/// What a box of choices of the pets' screens is for.
namespace gSoldierBoxType {
// The two ways to pay for an eagle are 3 and 4 here, but 1 and 2 in gPetExchangeEagleType, so one
// can't stand in for the other.
inline constexpr int
    PET_FEED = 1,  PET_RECLAIM = 2,  PET_EXCHANGE_BY_SCORE_EAGLE = 3,  PET_EXCHANGE_BY_GOLD_EAGLE = 4,  PET_EXCHANGE_BY_SCORE = 5;
}
// The first three are a numbering of their own, apart from gPetFeedType: gold is 1 here and 2
// there, so FEED_BY_ITEM has the same value as gPetFeedType::GOLD. The sharing pause of 21600
// seconds is 6 hours.
inline constexpr int
    FEED_BY_GOLD = 1, FEED_BY_ITEM = 2, ADVANCE_BY_GOLD = 3,
    PET_FEED_FREE_TIMES_LIMIT = 2,
    PET_FEED_GOLD_TIMES_LIMIT = 2000,
    PET_FEED_TOOL_EXP_LIMIT = 30000000,
    PET_FEED_FREE_ADD_LEVEL_EXP = 500,
    PET_SHARE_GOLD = 50,
    PET_SHARE_CDTIME = 21600;       // seconds

/// How an eagle is paid.
namespace gPetExchangeEagleType { inline constexpr int POINT = 1, GOLD = 2; }
inline constexpr ItemId PET_EXCHANGE_DEBRIS = 804501;
inline constexpr int PET_EXCHANGE_DISCOUNT = 800;

/// What a pet's skills raise.
namespace gPetAttributeType {
// Runs from 11 to 47 without a gap and goes on at 85 to 88, so a loop or an array over the whole
// range has to allow for the hole. The names ending in REDUCE stand among the boosts with nothing
// in the number to mark them.
inline constexpr int
    GATHER_SPEED_BOOST = 11,                  SOLDIER_LOAD_BOOST = 12,                TRAIN_SPEED_BOOST = 13,
    TROOP_ATTACK_BOOST = 14,                  MARCH_MONSTER_SPEED_BOOST = 15,         STUDY_RESOURCE_REDUCE = 16,
    CLUMP_NUM_BOOST = 17,                     MARCH_VALUE_LIMIT_BOOST = 18,           REINFORCEMENTS_MAX_COUNT = 19,
    SKILL_CDTIME_REDUCE = 20,                 PET_RESOURCE_PROTECT_BOOST = 21,        PET_RESOURCE_OUTPUT_BOOST = 22,
    PET_TROOP_DEFENSE_BOOST = 23,             PET_FOOD_CONSUME_REDUCE = 24,           PET_RESOURCE_PLUNDER_UP = 25,
    PET_CURE_SOLDIER_SPEED_BOOST = 26,        PET_TROOP_HP_BOOST = 27,                PET_WOUNDED_SOLDIER_LIMIT_BOOST = 28,
    PET_MASS_ATTACK_SPEED_UP = 29,            PET_PROTECT_POWER_EXCHANGE_UP = 30,     PET_ELITE_POWER_UP = 31,
    PET_ARMY_DEFENCE_REDUCE = 32,             PET_MASS_ATTACK_ATK_PLUS = 33,          PET_SINGLE_ATTACK_MASSACRE_UP = 34,
    PET_INSTANT_BUILD_SPEED_BOOST = 35,       PET_INSTANT_RESEARCH_SPEED_BOOST = 36,  ENEMY_ATTACK_REDUCE = 37,
    IN_DEFENDING_SOLDIER_DEFENSE_BOOST = 38,  DAMAGE_REDUCE = 39,                     BUILD_SPEED_BOST = 40,
    MARCH_SPEED_BOOST = 41,                   DAMAGE_BOOST = 42,                      LEGEND_DEF_UP = 43,
    LEGEND_ATTACK_UP = 44,                    LEGEND_HALLOFWAR_ARMY_UP_PERCENT = 45,  EXPEDITION_LOSS = 46,
    RUINS_WAR_MARCH_VALUE_LIMIT_BOOST = 47,   SOLDIER_BASE_ATTACK = 85,               SOLDIER_BASE_HP = 86,
    RADIANCE_MARCH_SPEED_BOOST = 87,          SIEGE_ATTACK_SHIELD = 88;
}

/// Columns of the tables of pets: one row for each level, one for each rank.
namespace gPetLevelConfKey {
// These constants are spelt exactly like their columns, hence the lower case. A row is found by
// petid and lv together.
inline constexpr TextValue petid = "petid", lv = "lv", exp = "exp", talent_skill = "talent_skill", power = "power";
}
namespace gPetRankConfKey {
// Here petid goes with rank instead. The columns petid, exp and power occur in both tables, so the
// key alone doesn't tell which table a value came from.
inline constexpr TextValue
    petid = "petid",                          rank = "rank",                              exp = "exp",      maxlv = "maxlv",
    special_skill_add = "special_skill_add",  special_skill_send = "special_skill_send",  power = "power",
    special_skill_send_time = "special_skill_send_time";
}
// clang-format on
