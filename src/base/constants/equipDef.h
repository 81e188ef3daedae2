/*
 * Names the numbers that describe equipment: forge actions, kinds, slots and properties. It also
 * keeps the choice of what is taken apart, the one thing here that changes while the program runs.
 * The properties lie in two namespaces that share one row of numbers from 1 to 96, and three
 * functions tell from the bare number which groups it belongs to.
 */
#pragma once
#include <vector>

// clang-format off

// Equipment: what the forge does, kinds, slots, properties.

namespace gEquipOperateType {
// Names repeat between these namespaces with other values: EQUIP is 4 here but 2 in
// gEquipMaterialType, so keep the namespace in front.
inline constexpr int FORGE = 1, BAPTIZE = 2, INTENSIFY = 3, EQUIP = 4, REMOVE = 5, NOEQUIP = 6, MORE = 7, SUIT = 8, ORANGE = 9;
}
/// What a list of the forge shows.
namespace gEquipMaterialType { inline constexpr int MATERIAL = 1, EQUIP = 2; }
namespace gEquipTypeDef { inline constexpr int EQUIP_NORMAL = 0, EQUIP_LEGEND = 1, EQUIP_SUIT = 2, EQUIP_NEBULA = 3; }
namespace gEquipmentPart { inline constexpr int WEAPON = 1, BODY = 2, HEAD = 3, LEG = 4, FOOT = 5, HAND = 6, RING = 7, NECKLACE = 8; }
namespace gMaterialActionType { inline constexpr int ALL_ACTION = 1, COMPONE = 2, DECOMPOSITION = 3, NONE_ACTION = 4; }

/// Which equipment is taken apart. It lasts until the program ends.
struct EquipResolveFilter {
    std::vector<int> quality;
    int minLvIndex = 0, maxLvIndex = 0;
    bool strength = false, suit = false;
};
// Being inline, this is one object for all source files that include the header: a change made in
// one place is seen in the others. It starts with no quality listed, both indexes at 0 and both
// flags off.
inline EquipResolveFilter gEquipResolveData;

/// Properties of equipment.
namespace gEquipmentProperty {
// A number must stay unique across this list and gEquipmentSuitExtraProperty, since the tests
// below see nothing but the number. 67 to 70 and 75 to 77 are missing here because the other list
// has them; 7 to 10, 52 to 59, 71 and 72 have no name in either. A new property also needs a place
// in the ranges of those tests: 97, for example, would fail all three.
inline constexpr int
    SOLDIER_ATTACK = 1,                          SOLDIER_DEFENSE = 2,                             SOLDIER_TRAIN_SPEED = 3,
    SOLDIER_HP = 4,                              MARCH_SPEED = 5,                                 BUILD_BUILDING_SPEED = 6,
    RESOURCE_OUTPUT = 11,                        MARCH_MONSTER_SPEED = 12,                        TRAP_ATTACK = 13,
    MAKE_TRAP_SPEED = 14,                        WOUNDED_SOLDIER_LIMIT = 15,                      CURE_SOLDIER_SPEED = 16,
    RESEARCH_SPEED = 17,                         FORGE_EQUIPMENT_SPEED = 18,                      KILL_MONSTER_EXP = 19,
    INFANTRY_ATTACK = 20,                        CAVALRY_ATTACK = 21,                             ARCHER_ATTACK = 22,
    SIEGE_VEHICLES_ATTACK = 23,                  INFANTRY_DEFENSE = 24,                           CAVALRY_DEFENSE = 25,
    ARCHER_DEFENSE = 26,                         SIEGE_VEHICLES_DEFENSE = 27,                     INFANTRY_HP = 28,
    CAVALRY_HP = 29,                             ARCHER_HP = 30,                                  SIEGE_VEHICLES_HP = 31,
    SOLDIER_LOAD = 32,                           RESOURCE_PROTECT = 33,                           WISH_RESOURCE = 34,
    ALL_WOOD_OUTPUT = 35,                        ALL_FOOD_OUTPUT = 36,                            ALL_IRON_OUTPUT = 37,
    ALL_MITHRIL_OUTPUT = 38,                     IRON_GATHER_SPEED = 39,                          WOOD_GATHER_SPEED = 40,
    FOOD_GATHER_SPEED = 41,                      INSTANT_BUILD_SPEED = 42,                        UPGRADE_BUILD_COST_RES_REDUCE = 43,
    GOLD_COLLECTION = 44,                        JUNIOR_COLLECT_KO = 45,                          INSTANT_RESEARCH_SPEED = 46,
    STUDY_RESOURCE_REDUCE = 47,                  STAMINA_RECOVER_SPEED = 48,                      NPCWAR_WOUNDED_RESTORE = 49,
    FOOD_CONSUME_REDUCE = 50,                    TREATMENT_WOUNDED_RESOURCE = 51,                 CONSTRUCTION_SPEED_30 = 60,
    UPGRADE_BUILD_COST_RES_REDUCE_LESS_30 = 61,  INFANTRY_TRAIN_BOOST_LESS_10 = 62,               CAVALRY_TRAIN_BOOST_LESS_10 = 63,
    ARCHER_TRAIN_BOOST_LESS_10 = 64,             SIEGE_VEHICLES_TRAIN_BOOST_LESS_10 = 65,         ALL_CRYSTAL_OUTPUT_BOOST = 66,
    MITHRIL_GATHER_SPEED_BOOST = 73,             SINGLE_TRAINING_SOLDIERS_NUMBER = 74,            MARCH_VALUE_LIMIT_BOOST = 78,
    CLUMP_NUM_BOOST = 79,                        RADIANCE_WAR_BADGE_YIELD = 80,                   RADIANCE_WAR_SENIOR_BADGE_YIELD = 81,
    RADIANCE_WAR_STAR_SHINE_YIELD = 82,          RADIANCE_WAR_AMBER_YIELD = 83,                   SOLDIER_BASE_ATTACK = 84,
    SOLDIER_BASE_DEFENSE = 85,                   SOLDIER_BASE_HP = 86,                            HALLOFWAR_ARMY_UP_PERCENT = 87,
    SUIT_ARMY_TRAIN_RESOURCE_REDUCE = 88,        SUIT_INFANTRY_TRAIN_RESOURCE_REDUCE = 89,        SUIT_CAVALRY_TRAIN_RESOURCE_REDUCE = 90,
    SUIT_ARCHER_TRAIN_RESOURCE_REDUCE = 91,      SUIT_SIEGE_VEHICLES_TRAIN_RESOURCE_REDUCE = 92,  INFANTRY_TRAIN_BOOST = 93,
    CAVALRY_TRAIN_BOOST = 94,                    ARCHER_TRAIN_BOOST = 95,                         SIEGE_VEHICLES_TRAIN_BOOST = 96;
}
/// Only sets give these.
namespace gEquipmentSuitExtraProperty {
// All seven pass isSuitProperty and fail the other two tests. The training boosts keep the order
// infantry, cavalry, archers, siege vehicles, as 62 to 65 and 93 to 96 do above.
inline constexpr int
    INFANTRY_TRAIN_BOOST_LESS_11 = 67,           CAVALRY_TRAIN_BOOST_LESS_11 = 68,  ARCHER_TRAIN_BOOST_LESS_11 = 69,
    SIEGE_VEHICLES_TRAIN_BOOST_LESS_11 = 70,     GATHER_SPEED_BOOST = 75,           CONSTRUCTION_SPEED_Z4 = 76,
    UPGRADE_BUILD_COST_RES_REDUCE_LESS_Z4 = 77;
}

/// Which of them an item has by its kind, which ones forging adds, and which ones a whole set.
bool gEquipmentBaseProperty(int property);
// One unbroken range, 11 to 51. It shares 32 and 35 to 51 with the base properties, so passing
// here does not rule out the other test.
bool gEquipmentExtraProperty(int property);
// Wider than gEquipmentSuitExtraProperty: it also accepts numbers that items have by themselves,
// such as 3. Ask each test on its own rather than in an else branch, because a number can belong
// to several groups.
bool isSuitProperty(int property);
// clang-format on
