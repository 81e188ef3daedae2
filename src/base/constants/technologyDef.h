/*
 * Names and numbers by which research is told apart: the pages of its trees, what a technology
 * requires, and the effects it has. City technologies and the lord's technologies are numbered
 * separately, though many of their names are the same. All of these are plain ints or texts, so
 * the compiler won't notice a number used with the wrong set; the namespace at the point of use is
 * what keeps them apart.
 */
#pragma once
#include <string_view>

#include "base/constants/edition.h"

// clang-format off

/// Research trees of the college and the war technology, by the names of their pages.
namespace TECHNOLOGY_ATTR {
// The values are the page names themselves and are compared as text, so their spelling and case
// must stay as they are, as in cityDevelop beside the all-lower-case advancedmilitary.
inline constexpr std::string_view
    resource = "resource",            cityDevelop = "cityDevelop",  anchor = "anchor",          military = "military",
    special = "special",              soldier = "soldier",          leader = "leader",          hero = "hero",
    wartechnology = "wartechnology",  warbattle = "warbattle",      warcommand = "warcommand",  advancedmilitary = "advancedmilitary";
// Only Yul is given a name for these two. They are EditionText rather than string_view, so code
// that walks the trees has to resolve them by edition first.
inline constexpr EditionText warmilitary{.yul = "warmilitary"}, warlight{.yul = "warlight"};
}

/// Pages of the war technology, those without a tree in this edition included.
namespace WARTECHNOLOGY_ATTR {
// Here all five are plain names in both editions, unlike warmilitary and warlight in
// TECHNOLOGY_ATTR. Use this set where a page must be named even if it has no tree, and the other
// where a tree is needed. The texts are the same in both, so a page renamed in one must be renamed
// in the other.
inline constexpr std::string_view
    wartechnology = "wartechnology",  warbattle = "warbattle",  warmilitary = "warmilitary",
    warcommand = "warcommand",        warlight = "warlight";
}

namespace TECHNOLOGY_RESEARCH { inline constexpr int research = 1, instantResearch = 2; }

/// What a requirement row of a technology asks for.
namespace TECHNOLOGY_SINGLE_TYPE { inline constexpr int NONE = 0, BUILD = 1, TECHNOLOGY = 2, QUEUE = 3, RES = 4, WAR = 5, STAR = 6; }

/// Whether the resources suffice; what is missing is bought with gold.
namespace UPGRADE_CONDITION { inline constexpr int RESOURCES_ENOUGH = 1, RESOURCES_NOT_ENOUGH = 2; }

/// The technologies that unlock the warframes.
namespace WARFRAME_TECHNOLOGY_ID {
// These are ids of single technologies, not effects like the numbers in gTechnologyType. They run
// in the order infantry, cavalry, archers, chariots, the same order as the troop effects there.
inline constexpr int
    INFANTRY_ARMOR = 170046,  CAVALRY_ARMOR = 170047,  ARCHER_ARMOR = 170048,  CHARISTS_ARMOR = 170049;
}

/// Effects of city technologies.
namespace gTechnologyType {
// Numbers run from 1 to 52 without a gap. Attack, defense and health each take four in a row, by
// troop: infantry, cavalry, archers, chariots. Cavalry defense is thus 33 + 1 = 34, and cavalry
// health 37 + 1 = 38.
inline constexpr int
    WOOD_PRODUCTIVITY = 1,          FOOD_PRODUCTIVITY = 2,          IRON_PRODUCTIVITY = 3,           MITHRIL_PRODUCTIVITY = 4,
    WOOD_COLLECTION = 5,            FOOD_COLLECTION = 6,            IRON_COLLECTION = 7,             MITHRIL_COLLECTION = 8,
    GOLD_COLLECTION = 9,            WAREHOUSE_PROTECTION = 10,      FORCE_LOAD = 11,                 KILL_MARCH_SPEED = 12,
    PHYSICAL_REPLY = 13,            CONSTRUCTION_SPEED = 14,        WOUNDED_QUANTITY = 15,           WOUNDED_REPLY = 16,
    FRCES_CONSUMPTION = 17,         DEFENSE_ADD = 18,               DEFENDERS_ATTACK = 19,           DEFENDERS_DEFENSE = 20,
    TRAP_ATTACK = 21,               TRAP_CAP = 22,                  CONSTRUCTION_SPEED_TRAP = 23,    ROCKETS_CAVALRY_INJURY = 24,
    ROCKFALL_DAMAGE_INFANTRY = 25,  BOWLS_ARCHER_INJURY = 26,       EXPEDITION_LOSS = 27,            SOLDIERS_TRAIN_SPEED = 28,
    INFANTRY_ATTACK = 29,           CAVALRY_ATTACK = 30,            ARCHER_ATTACK = 31,              CHARIOTS_ATTACK = 32,
    INFANTRY_DEFENSE = 33,          CAVALRY_DEFENSE = 34,           ARCHER_DEFENSE = 35,             CHARIOTS_DEFENSE = 36,
    INFANTRY_HEALTH = 37,           CAVALRY_HEALTH = 38,            ARCHER_HEALTH = 39,              CHARIOTS_HEALTH = 40,
    MARCH_SPEED = 41,               EXPEDITION_TROOPS = 42,         SINGLE_TROOP_STRENGTH = 43,      JUNIOR_COLLECT_PLUNDER = 44,
    JUNIOR_COLLECT_KO = 45,         JUNIOR_COLLECT_TREATMENT = 46,  JUNIOR_COLLECT_MAKEUP = 47,      CURE_FOOTSOLDIER_SPEED_BOOST = 48,
    CURE_CAVALRY_SPEED_BOOST = 49,  CURE_ARCHER_SPEED_BOOST = 50,   CURE_CHARIOTS_SPEED_BOOST = 51,  TRAIN_FOOTSOLDIER_SPEED_BOOST = 52;

// Our own number, clear of the server's.
inline constexpr int RADIANCE_WAR_RADIANCE_STRENGTHEN_COST_REDUCE = 5001;   // lowers what stars cost
}

/// The lord's technologies.
namespace gLordTechnologyType {
// Grouped the other way round from gTechnologyType: each troop has four numbers in a row, with
// attack, defense and life first, so cavalry defense is 5 + 1 = 6 here and 34 there. FORCE_LOAD
// likewise is 17 here and 11 there. The numbers 37 to 40 are not used, so a loop from 1 to 59 has
// to allow for a gap.
inline constexpr int
    INFANTRY_ATTACK = 1,                   INFANTRY_DEFENSE = 2,            INFANTRY_LIFE = 3,
    INFANTRY_REDUCE_INJURY = 4,            CAVALRY_ATTACK = 5,              CAVALRY_DEFENSE = 6,
    CAVALRY_LIFE = 7,                      CAVALRY_CHARGE = 8,              ARCHER_ATTACK = 9,
    ARCHER_DEFENSE = 10,                   ARCHER_LIFE = 11,                ARCHER_PLUS_INJURY = 12,
    CHARIOTS_ATTACK = 13,                  CHARIOTS_DEFENSE = 14,           CHARIOTS_LIFE = 15,
    CHARIOTS_SIEGE_DAMAGE = 16,            FORCE_LOAD = 17,                 RETURN_IMMEDIATELY = 18,
    HELP = 19,                             GENERAL_MIBILIZATION = 20,       FOOD_PRODUCTION = 21,
    FOOD_COLLECTION = 22,                  WOOD_PRODUCTION = 23,            WOOD_ACQUISITION = 24,
    IRON_ORE_PRODUCTION = 25,              IRON_ORE_ACQUISITION = 26,       MITHRIL_YIELD = 27,
    MITHRIL_COLLECTION = 28,               GOLD_COLLECTION = 29,            ACCELERATE_CONSTRUCTION = 30,
    ACCELERATED = 31,                      STOREHOUSE = 32,                 BUMPER = 33,
    RESOURCE_PROTECTION = 34,              CRAZY_GATHER = 35,               GATHER_PROTECT = 36,
    ATTACKING_MONSTER_MARCH_SPEED = 41,    FORCE_OFF_MARCH_SPEED = 42,      STAMINA_RECOVERY_RATE = 43,
    SINGLE_TRAINING_SOLDIERS_NUMBER = 44,  SOLDIERS_TRAINING_SPEED = 45,    MANUFACTURING_SPEED_TRAPS = 46,
    ATK_TRAP = 47,                         MAXIMUM_CAPACITY_HOSPITAL = 48,  HOSPITAL_WOUNDED_SPEED = 49,
    TREATMENT_WOUNDED_RESOURCE = 50,       TOWER_ATTACK = 51,               TOWER_ATTACK_SPEED = 52,
    ALLIANCE_MARCH = 53,                   SKILLFUL_CRAFTSMAN = 54,         PHYSICAL_ABUNDANT = 55,
    SUPER_MASS_NUM_UP = 56,                CRYSTAL_PRODUCTION = 57,         RESOURCE_PRODUCTION = 58,
    SNEAK_INTO = 59;
}
// clang-format on
