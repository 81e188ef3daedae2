/*
 * Gives names to the effect and the source of a buff, so that other code can match records against
 * them. Effects come in three groups: the server's low numbers, our own from 5001 on, with the
 * class effects that ofClass() works out, and those that depend on the edition. The last must be
 * read for the right edition: 305 is RUINS_WAR_SEND_ROME under yul but
 * IN_DEFENDING_SOLDIER_ATTACK_BOOST under wib. Effects and sources are numbered independently, and
 * only the namespace tells them apart: 7 is RESOURCE_OUTPUT_BOOST as an effect and ACTIVITY as a
 * source.
 */
#pragma once
#include <string_view>

#include "base/constants/edition.h"

// clang-format off

// Buffs: what they do and where they come from. Both numbers stand in the player's buff records.

namespace gBuffEffect {
// Up to 16 each boost is odd and its reduction is the next number, as with 1 and 2 for troop
// attack. That ends there: FOOD_OUTPUT_BOOST is 33 and FOOD_OUTPUT_REDUCE 37, so never derive one
// from the other. The resource blocks starting at 33, 73 and 81 share the order food, wood, iron,
// mithril; iron, the third, is 35, 75 and 83. The numbers 43, 44 and 47 to 54 have no name here.
// Other headers repeat some of these values under their own names, such as 56 in
// gAllianceEffect::RALLY_SIZE, and must change along with them.
inline constexpr int
    TROOP_ATTACK_BOOST = 1,             TROOP_ATTACK_REDUCE = 2,            TROOP_DEFENSE_BOOST = 3,
    TROOP_DEFENSE_REDUCE = 4,           MARCH_SPEED_BOOST = 5,              MARCH_SPEED_REDUCE = 6,
    RESOURCE_OUTPUT_BOOST = 7,          RESOURCE_OUTPUT_REDUCE = 8,         RESOURCE_PROTECT_BOOST = 9,
    RESOURCE_PROTECT_REDUCE = 10,       TRAIN_SPEED_BOOST = 11,             TRAIN_SPEED_REDUCE = 12,
    RESEARCH_SPEED_BOOST = 13,          STUDY_SPEED_REDUCE = 14,            FOOD_CONSUME_BOOST = 15,
    FOOD_CONSUME_REDUCE = 16,           GATHER_SPEED_BOOST = 17,            BUILD_SPEED_BOOST = 18,
    MARCH_LIMIT_BOOST = 19,             PEACE_SHIELD = 20,                  ANTI_SCOUT = 21,
    CAMOUFLAGE = 22,                    LURE_ENEMY = 23,                    RESOURCE_PROTECT = 24,
    ASSISTANCE_SPEED_BOOST = 25,        TROOP_PROTECT = 26,                 WOUNDED_SOLDIER_LIMIT_BOOST = 27,
    TROOP_HP_BOOST = 28,                INSTANT_BUILD_SPEED_BOOST = 29,     MARCH_TROOP_TOTAL_BOOST = 30,
    MARCH_MONSTER_SPEED_BOOST = 31,     STAMINA_RECOVER_SPEED_BOOST = 32,   FOOD_OUTPUT_BOOST = 33,
    WOOD_OUTPUT_BOOST = 34,             IRON_OUTPUT_BOOST = 35,             MITHRIL_OUTPUT_BOOST = 36,
    FOOD_OUTPUT_REDUCE = 37,            GATHER_ARMY_PROTECT = 38,           CASTLE_DRESS_UP = 39,
    HIGH_CASTLE_DRESS_UP = 40,          LORD_NAME_DRESS_UP = 41,            PRODUCE_MATERIAL_QUALITY = 42,
    TRANDFORM_WOUNDED = 45,             METEOR_MAGIC = 46,                  TRANDFORM_SAFE_RESOURCE_BOOST = 55,
    CLUMP_NUM_BOOST = 56,               ARP_GATHER_SPEED_BOOST = 57,        AT_DONATE_HONOR_BOOST = 58,
    AT_DONATE_BONUS_BOOST = 59,         AT_RESEARCH_SPEED_BOOST = 60,       STUDY_RESOURCE_REDUCE = 61,
    HALLOFWAR_ARMY_UP_PERCENT = 62,     REINFORCEMENTS_MAX_COUNT = 63,      SKILL_CDTIME_REDUCE = 64,
    MASSACRE = 65,                      SALVATION = 66,                     RESOURCE_PLUNDER_UP = 67,
    PROTECT_POWER_EXCHANGE_UP = 68,     ELITE_POWER_UP = 69,                MASS_ATTACK_SPEED_UP = 70,
    FREE_SECOND_BUILD_QUEUE = 71,       PRODUCE_MATERIAL_SPEED_BOOST = 72,  FOOD_GATHER_SPEED_BOOST = 73,
    WOOD_GATHER_SPEED_BOOST = 74,       IRON_GATHER_SPEED_BOOST = 75,       MITHRIL_GATHER_SPEED_BOOST = 76,
    INSTANT_RESEARCH_SPEED_BOOST = 77,  MASS_ATTACK_ATK_PLUS = 78,          SINGLE_ATTACK_MASSACRE_UP = 79,
    ARMY_DEFENCE_REDUCE = 80,           ALL_FOOD_OUTPUT_BOOST = 81,         ALL_WOOD_OUTPUT_BOOST = 82,
    ALL_IRON_OUTPUT_BOOST = 83,         ALL_MITHRIL_OUTPUT_BOOST = 84,      ELITE_POWER_MAX_ADD = 85;

// Our own numbers, clear of the server's.
inline constexpr int
    APPOINT_CURE_SOLDIER_SPEED_BOOST = 5001,        APPOINT_DAMAGE_BOOST = 5002,                    ATLANTIS_WAR_JUDGE = 5003,
    ATLANTIS_WAR_PALACE_TROOP_ATTACK_BOOST = 5004,  CRYSTAL_OUTPUT_BOOST = 5005,                    CURE_SOLDIER_SPEED_BOOST = 5006,
    DAMAGE_BOOST = 5007,                            LEV_29_INSTANT_BUILD_SPEED_BOOST = 5008,        MARCH_VALUE_LIMIT_BOOST = 5009,
    RADIANT_DECREE_AMBER_REDUCE = 5010,             RADIANT_DECREE_ASTRAL_MINE_REDUCE = 5011,       RUINS_WAR_LOCK_PLAYER_MOVE_CITY = 5012,
    RUINS_WAR_LOCK_PLAYER_SPEED_QUEUE = 5013,       RUINS_WAR_MOVE_CITY_LOCKED = 5014,              RUINS_WAR_SPEED_QUEUE_LOCKED = 5015,
    SOLDIER_LOAD_BOOST = 5016,                      UPGRADE_CASTLE_COST_RES_REDUCE_FOR_POW = 5017;

// Effects on one class of troops only: the infantry's number, which the other classes follow. See ofClass().
inline constexpr int
    INFANTRY_ATTACK_BOOST = 5201,  INFANTRY_DEFENSE_BOOST = 5211,  INFANTRY_HP_BOOST = 5221,
    INFANTRY_RESTRAINT_BOOST = 5231;        // more damage to the class that it beats
/// One of those four for another gArmyClass.
constexpr int ofClass(int infantryEffect, int armyClass) { return infantryEffect + armyClass - 1; }
// Traps have no class number, only 0, for which ofClass(INFANTRY_ATTACK_BOOST, 0) would give 5200,
// an effect that does not exist here; hence a constant of their own. The next number, 5105, is
// taken by gAllianceEffect::MEMBER_LIMIT, which is numbered in the same series, so a new effect
// must avoid it as well.
inline constexpr int TRAP_ATTACK_BOOST = 5104;

// The same effect can have another name in each edition.
inline constexpr EditionValue
    RUINS_WAR_SEND_ROME{.yul = 305, .wib = 332},
    RUINS_WAR_OCCUPY_DOUBLE_POINTS{.yul = 306, .wib = 333},
    RUINS_WAR_MARCH_VALUE_LIMIT_BOOST{.yul = 307, .wib = 334},
    IN_DEFENDING_SOLDIER_ATTACK_BOOST{.yul = 309, .wib = 305},
    IN_ATTACK_ENEMY_DEFECE_REDUCE{.yul = 310},
    IN_DEFENDING_ENEMY_WOUNDEDTRANSFORM_REDUCE{.yul = 311},
    CONSTRUCTION_SPEED_30{.yul = 312},
    UPGRADE_BUILD_COST_RES_REDUCE_LESS_30{.yul = 313},
    INFANTRY_TRAIN_BOOST_LESS_10{.yul = 314},
    CAVALRY_TRAIN_BOOST_LESS_10{.yul = 315},
    ARCHER_TRAIN_BOOST_LESS_10{.yul = 316},
    SIEGE_VEHICLES_TRAIN_BOOST_LESS_10{.yul = 317},
    INFANTRY_TRAIN_BOOST_LESS_11{.yul = 318},
    CAVALRY_TRAIN_BOOST_LESS_11{.yul = 319},
    ARCHER_TRAIN_BOOST_LESS_11{.yul = 320},
    SIEGE_VEHICLES_TRAIN_BOOST_LESS_11{.yul = 321},
    SINGLE_TRAINING_SOLDIERS_NUMBER{.yul = 322},
    CONSTRUCTION_SPEED_Z4{.yul = 323},
    UPGRADE_BUILD_COST_RES_REDUCE_LESS_Z4{.yul = 324},
    CAVALRY_ARCHER{.yul = 325},
    ARCHER_INFANTRY{.yul = 326},
    INFANTRY_CAVALRY{.yul = 327},
    INFANTRY_CRIT_PLUS{.yul = 328},
    ARCHER_IMMUNE_DF{.yul = 329},
    ENEMY_ATTACK_REDUCE_ALONE{.yul = 330},
    IN_ATTACKING_ENEMY_DEFENSE_REDUCE{.wib = 306},
    IN_DEFENDING_ENEMY_WOUNDEDTRANDFORM_REDUCE{.wib = 307},
    RESEARCH_RESOURCE_REDUCE_1{.wib = 309},
    RESEARCH_RESOURCE_REDUCE_2{.wib = 310},
    RESEARCH_RESOURCE_REDUCE_3{.wib = 311},
    DEFEND_CASTLE_ADD_HP{.wib = 313},
    SINGLE_ATTACK_ADD_ATTACK{.wib = 314},
    SINGLE_ATTACK_ADD_HP{.wib = 315},
    MASS_ATTACK_ADD_HP{.wib = 317},
    SOLDIER_TRAIN_ADD_LIMIT{.wib = 318},
    TRAIN_COST_RESOURCE_REDUCE{.wib = 319},
    ALLIANCE_TREASURE_HELP_ADD_SPEED{.wib = 321},
    ALLIANCE_TREASURE_DIG_ADD_SPEED{.wib = 322},
    FOOD_ITEM_ADD_EFFECT{.wib = 323},
    WOOD_ITEM_ADD_EFFECT{.wib = 324},
    IRON_ITEM_ADD_EFFECT{.wib = 325},
    MITHRIL_ITEM_ADD_EFFECT{.wib = 326},
    DRAWING_OUTPUT_ADD{.wib = 327},
    MASTERY_UPGRADE_COST_REDUCE{.wib = 328},
    MASTERY_UPGRADE_SPEED_ADD{.wib = 329},
    DRAWING_OUTPUT{.wib = 330},
    REINFORCEMENTS_COUNT_ADD{.wib = 331};
}

/// Whether a buff helps or harms.
namespace gBuffType { inline constexpr std::string_view BOOST = "BUFF", REDUCE = "DEBUFF"; }

namespace gBuffSource {
// The numbers 17 to 21 are left out on purpose of this list, as their meaning depends on the
// edition; they follow below. The statue variants of the radiant decrees are not at a fixed
// distance from the plain ones: RES_REDUCE and BOOST go up by 4, from 101 to 105 and from 102 to
// 106, but 311001 goes from 103 to 108 and 311101 from 104 to 107. Use the names, not an offset.
inline constexpr int
    CITY = 1,                            OFFICIAL = 2,                            SKILL = 3,
    VIP = 4,                             EQUIPMENT = 5,                           ACHIEVEMENT = 6,
    ACTIVITY = 7,                        MILITARY = 8,                            CONQUESTWAR = 9,
    PET = 10,                            RECHARGE_MONTH_CARD = 11,                RECHARGE_WEEK_CARD = 12,
    KINGDOM_LEVEL = 13,                  WAR_GEM = 14,                            LEGEND_TITLE = 15,
    ALLIANCE_OFFICIAL = 16,              GOD_ARMS = 22,                           GUARD_ACTIVITY = 24,
    PARLIAMENT = 25,                     TECHNOLOGY = 26,                         BUILD_STAR = 27,
    GLORIOUS_SHINE_ACTIVITY = 29,        NEWBIE = 30,                             ALLIANCE_PROSPERITY = 31,
    HERO_BIOGRAPHY = 32,                 ANN20_CAMPFIRE = 33,                     TOVREL_BACK = 34,
    TOVREL_BACK_REBATE = 35,             PRINCE_GIFT_ACTIVITY = 36,               MILITARY_FORTESS = 37,
    KINGDOM_CHRONICLES = 38,             PRINCE_GIFT_NEW = 39,                    ATLANTIS_PRIVILEGE = 40,
    ATLANTIS_SKILL = 41,                 ALLIANCE_STRONGHOLD = 42,                FOREIGN_PAVILION = 43,
    ATLANTIS_WIN_SEASON = 44,            NEW_START_BUFF = 45,                     NEBULA_WAR_FINISH_OCCUPY = 46,
    METEOR_MAGIC = 47,                   NEBULA_TOWER = 48,                       NEBULA_PRIVILEGE = 49,
    GOD_ARMS_RUNE = 50,                  PALACE_OF_WISDOM_ACTIVITY = 99,          HALLOWEEN = 100,
    RADIANT_DECREE_RES_REDUCE = 101,     RADIANT_DECREE_BOOST = 102,              RADIANT_DECREE_311001 = 103,
    RADIANT_DECREE_311101 = 104,         RADIANT_DECREE_RES_REDUCE_STATUE = 105,  RADIANT_DECREE_BOOST_STATUE = 106,
    RADIANT_DECREE_311101_STATUE = 107,  RADIANT_DECREE_311001_STATUE = 108,      TEST = 998,
    GLOBAL = 999;

// Both editions fill 17 to 21, but in another order: 18 is HERO_SYSTEM under yul and HERO_CENOTAPH
// under wib. A bare number from a record therefore says nothing until the edition is known.
// MIRACULOUS_WEAPON and BUILD_MASTERY share 21, each named for one edition only. A new source for
// either edition needs a number outside this range, and one that the list above does not use.
inline constexpr EditionValue
    HERO_CENOTAPH{.yul = 17, .wib = 18},    HERO_SYSTEM{.yul = 18, .wib = 19},    HEGEMON_TITLE{.yul = 19, .wib = 20},
    ABEAST_BLESSING{.yul = 20, .wib = 17},  MIRACULOUS_WEAPON{.yul = 21},         BUILD_MASTERY{.wib = 21};
}
// clang-format on
